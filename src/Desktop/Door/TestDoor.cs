using System.Collections.Specialized;
using System.Globalization;
using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Desktop.Window;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Door;

/// <summary>
/// Lets a script play the game and look at it by HTTP requests from this machine. Each request needs the key that is printed at the start.
/// Exists only if the game was started with --test. Scripts can press and type only what a player at the window could, too.
/// </summary>
internal sealed class TestDoor : IDisposable
{
    private static readonly JsonSerializerOptions m_Readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly HttpListener m_Listener;
    private readonly string m_Key = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
    private readonly FrameQueue m_Frames = new();

    /// <summary>Takes the pictures, when a frame is ready to be drawn.</summary>
    private readonly FrameQueue m_Pictures = new();
    private readonly FrameWatch m_Watch = new();
    private readonly GameWindow m_Window;
    private readonly Stage m_Stage;
    private readonly DoorHand m_Hand;
    private readonly IReadOnlyList<string> m_Addresses;

    public TestDoor(GameWindow window, Stage stage, IReadOnlyList<string> addresses)
    {
        (m_Window, m_Stage, m_Addresses) = (window, stage, addresses);
        m_Hand = new DoorHand(stage, m_Frames);
        window.FrameEnded += EndFrame;
        window.View.FrameReady += m_Pictures.Run;
        m_Listener = Open(out var address);
        Console.WriteLine($"test {address} {m_Key}");
        _ = Task.Run(Listen);
    }

    public void Dispose()
    {
        m_Window.FrameEnded -= EndFrame;
        m_Window.View.FrameReady -= m_Pictures.Run;
        m_Listener.Close();
        m_Watch.Dispose();
    }

    private static HttpListener Open(out string address)
    {
        for (var triesLeft = 10; ; triesLeft--)
        {
            using (var probe = new TcpListener(IPAddress.Loopback, 0))
            {
                probe.Start();
                address = $"http://{probe.LocalEndpoint}/";
            }
            var listener = new HttpListener { Prefixes = { address } };
            try
            {
                listener.Start();
                return listener;
            }
            catch (HttpListenerException) when (triesLeft > 0)
            {
                // Another program has taken the free port first.
                listener.Close();
            }
        }
    }

    private void EndFrame()
    {
        m_Watch.Add(m_Window.View);
        m_Frames.Run();
    }

    private async Task Listen()
    {
        while (m_Listener.IsListening)
        {
            try
            {
                var context = await m_Listener.GetContextAsync();
                _ = Task.Run(() => Answer(context));
            }
            catch (Exception fault) when (fault is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
        }
    }

    private async Task Answer(HttpListenerContext context)
    {
        var (status, type, body) = (200, "application/json", Array.Empty<byte>());
        try
        {
            if (context.Request.Headers["X-Test-Key"] != m_Key) throw new DoorRefusal(403, "The key is missing or wrong.");
            if (context.Request is { HttpMethod: "GET", Url.AbsolutePath: "/picture" })
                (type, body) = ("image/png", await m_Pictures.Do(TakePicture));
            else if (context.Request is { HttpMethod: "GET", Url.AbsolutePath: "/film" })
                (type, body) = ("application/zip", await m_Pictures.Do(() => TakeFilm(context.Request.QueryString)));
            else body = Encoding.UTF8.GetBytes((await Carry(context.Request)).ToJsonString(m_Readable));
        }
        catch (DoorRefusal refusal)
        {
            (status, body) = (refusal.Status, Say("error", refusal.Message));
        }
        catch (Exception fault) when (fault is JsonException or KeyNotFoundException or InvalidOperationException or FormatException)
        {
            (status, body) = (400, Say("error", $"The request can't be understood: {fault.Message}"));
        }
        catch (Exception fault)
        {
            Log.Error("A script's request has failed.", fault);
            (status, body) = (500, Say("error", fault.Message));
        }
        await Send(context.Response, status, type, body);
    }

    private async Task<JsonNode> Carry(HttpListenerRequest request)
    {
        var what = $"{request.HttpMethod} {request.Url?.AbsolutePath}";
        using var body = request.HasEntityBody ? await JsonDocument.ParseAsync(request.InputStream) : JsonDocument.Parse("{}");
        var said = body.RootElement;
        return what switch
        {
            "GET /tree" => await Now(() => SeenNode.Look(m_Stage).Print(request.QueryString["all"] == "1")),
            "GET /health" => await Now(() => m_Watch.Collect(m_Stage.Scenes.Current)),
            "GET /addresses" => await Now(() => new JsonArray([.. m_Addresses.Select(static address => JsonValue.Create(address))])),
            "POST /click" => await Do("clicked", () => m_Hand.Click(said)),
            "POST /drag" => await Do("dragged", () => m_Hand.Drag(said)),
            "POST /wheel" => await Do("turned", () => m_Hand.Turn(said)),
            "POST /type" => await Do("typed", () => m_Hand.Type(said.GetProperty("text").GetString() ?? "")),
            "POST /key" => await Do("pressed", () => m_Hand.Press(said)),
            "POST /wait" => await Do("seen", () => m_Hand.Wait(said)),
            "POST /quit" => await Do("quits", Quit),
            _ => throw new DoorRefusal(404, $"There is no {what}."),
        };
    }

    private Task<JsonNode> Now(Func<JsonNode> look) => m_Frames.Do(() => Task.FromResult(look()));

    private async Task<JsonNode> Do(string done, Func<Task<string>> work) => new JsonObject { [done] = await m_Frames.Do(work) };

    private Task<byte[]> TakePicture()
    {
        using var picture = new MemoryStream();
        m_Window.View.TakePicture(m_Stage, picture);
        return Task.FromResult(picture.ToArray());
    }

    /// <summary>
    /// Films the game: takes a picture of each frame. While it does so, each frame advances the game's time by the same step, however long
    /// the frame takes.
    /// </summary>
    private async Task<byte[]> TakeFilm(NameValueCollection wanted)
    {
        var (pictures, perSecond) = (Number("pictures", 60), Number("perSecond", 30));
        using var film = new MemoryStream();
        using (var pack = new ZipArchive(film, ZipArchiveMode.Create, leaveOpen: true))
        {
            m_Window.Step = 1f / perSecond;
            try
            {
                for (var index = 0; index < pictures; index++)
                {
                    using (var picture = pack.CreateEntry($"{index:000}.png", CompressionLevel.NoCompression).Open())
                        m_Window.View.TakePicture(m_Stage, picture);
                    await m_Pictures.NextFrame();
                }
            }
            finally
            {
                m_Window.Step = null;
            }
        }
        return film.ToArray();

        int Number(string name, int usual) => wanted[name] is { } said ? Math.Clamp(int.Parse(said, CultureInfo.InvariantCulture), 1, 600) : usual;
    }

    private Task<string> Quit()
    {
        // The game ends only after this method has returned, so that the script gets its answer.
        m_Stage.Thread.Post(m_Stage.Quit);
        return Task.FromResult("now");
    }

    private static byte[] Say(string name, string text) => Encoding.UTF8.GetBytes(new JsonObject { [name] = text }.ToJsonString(m_Readable));

    private static async Task Send(HttpListenerResponse response, int status, string type, byte[] body)
    {
        try
        {
            response.StatusCode = status;
            response.ContentType = type;
            response.ContentLength64 = body.Length;
            await response.OutputStream.WriteAsync(body);
            response.Close();
        }
        catch (Exception fault) when (fault is HttpListenerException or IOException or ObjectDisposedException)
        {
            Log.Info($"The script did not wait for its answer: {fault.Message}");
        }
    }
}
