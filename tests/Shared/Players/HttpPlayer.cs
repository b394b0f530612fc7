using System.Net;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Shop;

namespace Quillfern.Shared.Players;

/// <summary>A simulated player, who sends commands as a game does and trusts only the server's own certificate.</summary>
public sealed class HttpPlayer : IDisposable
{
    private readonly HttpClient m_Http;
    // Sent with each command as the time at which it was queued. Differs for each client, so that the server doesn't take a new client's
    // first requests for repeats of earlier ones.
    private readonly string m_Time = $"812.{Random.Shared.NextInt64()}";
    private long m_LastCommand;

    public HttpPlayer(string address, string certificateFile)
    {
        var trusted = X509CertificateLoader.LoadCertificateFromFile(certificateFile);
        var handler = new SocketsHttpHandler { AutomaticDecompression = DecompressionMethods.All };
        handler.SslOptions.CertificateChainPolicy = new()
        {
            TrustMode = X509ChainTrustMode.CustomRootTrust,
            CustomTrustStore = { trusted },
            RevocationMode = X509RevocationMode.NoCheck,
        };
        m_Http = new(handler) { BaseAddress = new($"https://{address}:8443/"), Timeout = TimeSpan.FromSeconds(60) };
    }

    public HttpClient Http => m_Http;

    /// <summary>Measures how long the server is silent.</summary>
    public TimeProvider Time { get; init; } = TimeProvider.System;

    public string Secret { get; init; } = Guid.NewGuid().ToString("n");

    /// <summary>The name by which the server tells devices apart.</summary>
    public string Device { get; set; } = "desk 1";

    /// <summary>Minutes by which the player's clock is ahead of UTC. Counts from the next log-in on.</summary>
    public int UtcOffset { get; set; }

    public int Id { get; private set; }

    public string Token { get; private set; } = "";

    public Task<JsonElement> LogIn() => LogIn("microsoft_store", Secret);

    /// <param name="isWritten">Whether the player has just typed the password.</param>
    public async Task<JsonElement> LogIn(string provider, string proof, bool isWritten = false)
    {
        var answer = await Ask("user/do-account-authentication", new()
        { ["providerToken"] = proof, ["provider"] = provider, ["isWritten"] = isWritten, ["utcOffset"] = UtcOffset });
        (Id, Token) = (answer.Int("userId"), answer.Text("token"));
        return answer;
    }

    /// <summary>Sends a command and returns its result; empty if there is none.</summary>
    public async Task<JsonElement> Ask(string path, JsonObject? own = null) => await Post(path, Write(own ?? []));

    /// <summary>Sends a command that the protocol defines as a record, and returns its result.</summary>
    public async Task<T> Ask<T>(HttpRequest<T> request) where T : HttpResult, new()
    {
        var answer = await Ask(request.Path, request.ToJson());
        return answer.Text("cmd") == new T().Name ? HttpRecord.Read<T>(answer) : throw new InvalidOperationException($"{request.Path} brought {answer}.");
    }

    /// <summary>Sends a request to the store. Returns null if it is refused.</summary>
    public async Task<T?> Ask<T>(StoreRequest<T> request) where T : HttpRecord, new()
    {
        request.Token = Token;
        using var form = new FormUrlEncodedContent([new("data", JsonText.Print(request.ToJson()))]);
        using var answer = await m_Http.PostAsync(AppStore.PATH + request.Path, form);
        return answer.IsSuccessStatusCode ? HttpRecord.Read<T>(JsonText.Parse(await answer.Content.ReadAsStringAsync())) : null;
    }

    /// <summary>Writes a request with a new number. If its text is posted twice, the server treats the second one as a repeat.</summary>
    public string Write(JsonObject own)
    {
        own["cmdId"] = ++m_LastCommand;
        own["addToQueueTime"] = m_Time;
        own["deviceId"] = Device;
        if (Token.Length > 0) (own["userId"], own["token"]) = (Id, Token);
        return Checksum.Seal(JsonText.Print(own));
    }

    /// <summary>Posts a request, and returns all results in the answer.</summary>
    public async Task<JsonElement[]> PostForAll(string path, string request)
    {
        using var answer = await Send($"api/v1.0/{path}.json?uid={Id}&cmdId={m_LastCommand}", request);
        answer.EnsureSuccessStatusCode();
        return [.. JsonText.Parse(await answer.Content.ReadAsStringAsync()).Member("data").Objects("responseList")];
    }

    public async Task<JsonElement> Post(string path, string request)
    {
        var results = await PostForAll(path, request);
        // The answer may begin with the player's new inventory. The next result is the command's own.
        return results.FirstOrDefault(static result => result.Text("cmd") != "ItemsChanged");
    }

    public void Dispose() => m_Http.Dispose();

    /// <summary>
    /// Sends a request. If the connection ends without an answer, which happens on a busy machine, the request is repeated, as every client
    /// does.
    /// </summary>
    private async Task<HttpResponseMessage> Send(string address, string request, bool isRepeat = false)
    {
        try
        {
            using var form = new FormUrlEncodedContent([new("data", request)]);
            return await m_Http.PostAsync(address, form);
        }
        catch (HttpRequestException fault) when (!isRepeat && fault.InnerException is IOException)
        {
            return await Send(address, request, isRepeat: true);
        }
    }
}
