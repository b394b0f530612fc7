using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quillfern.Shared.Play;

/// <summary>The real game in a process of its own, without a display, played through its test door.</summary>
public sealed class PlayedGame : IDisposable
{
    private static readonly TimeSpan m_LongestStart = TimeSpan.FromSeconds(60);

    private readonly HttpClient m_Door = new() { Timeout = TimeSpan.FromSeconds(60) };
    private readonly ConcurrentQueue<string> m_Said = [];
    private readonly TaskCompletionSource<string> m_Open = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly Process m_Process;

    /// <summary>Starts the game. A data folder that has been used before brings back its player.</summary>
    public PlayedGame(string dataFolder, params IEnumerable<string> options) : this([], dataFolder, options) { }

    /// <param name="computer">Environment variables of the system, such as <c>https_proxy=…</c>.</param>
    public PlayedGame(IEnumerable<string> computer, string dataFolder, params IEnumerable<string> options)
    {
        Folder = dataFolder;
        m_Process = new Process
        {
            StartInfo = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Quillfern.Desktop"))
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            },
        };
        foreach (var option in (IEnumerable<string>)["--test", "--offscreen", "--data", dataFolder, .. options])
            m_Process.StartInfo.ArgumentList.Add(option);
        foreach (var word in computer.Select(static word => word.Split('=', 2))) m_Process.StartInfo.Environment[word[0]] = word[1];
        m_Process.OutputDataReceived += (_, line) => Hear(line.Data);
        m_Process.ErrorDataReceived += (_, line) => Hear(line.Data);
        m_Process.Start();
        // The game must not outlive the test process.
        AppDomain.CurrentDomain.ProcessExit += Kill;
        m_Process.BeginOutputReadLine();
        m_Process.BeginErrorReadLine();
    }

    public int ProcessId => m_Process.Id;
    public bool HasEnded => m_Process.HasExited;

    /// <summary>The player's data folder.</summary>
    public string Folder { get; }

    /// <summary>Everything that the program has printed.</summary>
    public string Said => string.Join('\n', m_Said);

    /// <summary>Deletes a player's folder. After the game was killed, its server needs a moment to release it.</summary>
    public static void DeleteFolder(string folder)
    {
        for (var left = 50; ; left--)
        {
            try
            {
                Directory.Delete(folder, recursive: true);
                return;
            }
            catch (IOException) when (left > 0)
            {
                Thread.Sleep(100);
            }
        }
    }

    public async Task<Answer> Ask(HttpMethod method, string path, JsonObject? body = null)
    {
        var words = (await m_Open.Task.WaitAsync(m_LongestStart)).Split(' ');
        using var request = new HttpRequestMessage(method, words[1] + path) { Headers = { { "X-Test-Key", words[2] } } };
        if (body is not null) request.Content = JsonContent.Create(body);
        using var response = await m_Door.SendAsync(request);
        return new Answer(response.StatusCode, JsonNode.Parse(await response.Content.ReadAsStringAsync())!);
    }

    /// <summary>Uses one of the switches of the game's own server.</summary>
    public async Task Switch(string order)
    {
        var words = m_Said.Last(static line => line.StartsWith("server-test ", StringComparison.Ordinal)).Split(' ');
        using var request = new HttpRequestMessage(HttpMethod.Post, words[1]) { Headers = { { "X-Test-Key", words[2] } }, Content = new StringContent(order) };
        using var response = await m_Door.SendAsync(request);
        if (!response.IsSuccessStatusCode) throw new ArgumentException(await response.Content.ReadAsStringAsync());
    }

    /// <summary>Returns what the player sees, as the test door describes it.</summary>
    public async Task<JsonNode> Look() => (await Ask(HttpMethod.Get, "tree")).Body;

    /// <summary>Returns a node and everything below it.</summary>
    public static IEnumerable<JsonNode> All(JsonNode node) => [node, .. node["children"]?.AsArray().OfType<JsonNode>().SelectMany(All) ?? []];

    public async Task<JsonNode> Health() => (await Ask(HttpMethod.Get, "health")).Body;

    /// <summary>Returns every error that was logged since the start.</summary>
    public async Task<string[]> Errors() => (await Health())["errors"].Deserialize<string[]>()!;

    public Task<Answer> Click(string name) => Ask(HttpMethod.Post, "click", new JsonObject { ["name"] = name });
    public Task<Answer> Click(double x, double y) => Ask(HttpMethod.Post, "click", new JsonObject { ["x"] = x, ["y"] = y });
    public Task<Answer> Press(string key) => Ask(HttpMethod.Post, "key", new JsonObject { ["key"] = key });

    public async Task<bool> Sees(string name, double seconds) =>
        (await Ask(HttpMethod.Post, "wait", new JsonObject { ["name"] = name, ["seconds"] = seconds })).IsDone;

    /// <summary>Presses buttons one after the other, each as soon as it can be pressed. Explanations and the daily wheel are closed on the way.</summary>
    public async Task PressAll(params IEnumerable<string> buttons)
    {
        foreach (var button in buttons)
        {
            await Expect(button);
            for (var latest = DateTime.UtcNow + m_LongestStart; (await Click(button)).Status == HttpStatusCode.Conflict;)
            {
                if (DateTime.UtcNow > latest) throw new TimeoutException($"{button} stays covered.\n{Said}");
                if (await Sees("TipPopup", 0)) await Press("Space");
                else if (await Sees("SpinningWheelPopup", 0)) await Press("Escape");
                await Task.Delay(50);
            }
        }
    }

    /// <summary>Waits until something is visible, and throws if it doesn't appear.</summary>
    public async Task Expect(string name, double seconds = 30)
    {
        if (!await Sees(name, seconds)) throw new TimeoutException($"{name} has not come within {seconds} seconds.\n{Said}");
    }

    /// <summary>Takes a new player from the first screen to the lobby, and closes the daily wheel, which opens there by itself.</summary>
    public async Task SignIn()
    {
        await PressAll("GDPR_ACCEPT_ALL", "PlayAsGuestButton");
        await Expect("SpinningWheelPopup");
        while (await Sees("SpinningWheelPopup", 0)) await Press("Escape");
    }

    public async Task SitDown()
    {
        await PressAll("PlayButton", "SelectButton", "PlayButton");
        await Expect("PokerView");
    }

    public void Dispose()
    {
        AppDomain.CurrentDomain.ProcessExit -= Kill;
        Kill(null, EventArgs.Empty);
        m_Process.WaitForExit();
        m_Process.Dispose();
        m_Door.Dispose();
    }

    private void Kill(object? sender, EventArgs ending)
    {
        if (!m_Process.HasExited) m_Process.Kill();
    }

    private void Hear(string? line)
    {
        if (line is null) return;
        m_Said.Enqueue(line);
        if (line.StartsWith("test ", StringComparison.Ordinal)) m_Open.TrySetResult(line);
    }
}

/// <summary>An answer of the test door.</summary>
public readonly record struct Answer(HttpStatusCode Status, JsonNode Body)
{
    public bool IsDone => Status == HttpStatusCode.OK;
}
