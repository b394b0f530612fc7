using System.Net;
using System.Security.Cryptography.X509Certificates;
using Quillfern.GameBase.Core.Configuration;

namespace Quillfern.GameBase.Net.Http;

public enum AttemptState
{
    Finished,
    Error,
    TimedOut,
    Aborted,
}

public readonly record struct Attempt(AttemptState State, int Status, byte[] Body, string Note)
{
    /// <summary>Whether the server has answered that it can't serve requests now. Such a request isn't repeated.</summary>
    public bool IsServiceError => State == AttemptState.Finished && Status is >= 500 and <= 503;

    /// <summary>Whether the server has answered that it has nothing at this address.</summary>
    public bool IsUnknownAddress => State == AttemptState.Finished && Status == 404;
}

/// <summary>
/// Posts texts and downloads files. If the configuration names a certificate, only servers with that certificate are trusted. Otherwise,
/// the operating system decides which servers to trust.
/// </summary>
public sealed class ApiClient : IDisposable
{
    private const int MOST_BYTES = 64 * 1024 * 1024;

    private readonly HttpClient m_Client;
    private readonly TimeProvider m_Time;

    /// <param name="time">Measures the limits of requests.</param>
    public ApiClient(BaseConfig config, TimeProvider time)
    {
        m_Time = time;
        var handler = new SocketsHttpHandler
        {
            Proxy = new OutsideProxy(),
            ConnectTimeout = TimeSpan.FromSeconds(20),
            AutomaticDecompression = DecompressionMethods.GZip,
            // Connections that are idle are closed soon, so that none outlives a restart of the server for long.
            PooledConnectionIdleTimeout = TimeSpan.FromSeconds(15),
        };
        if (config.ServerCertificate is { } file)
        {
            handler.SslOptions.CertificateChainPolicy = new X509ChainPolicy
            {
                TrustMode = X509ChainTrustMode.CustomRootTrust,
                RevocationMode = X509RevocationMode.NoCheck,
                CustomTrustStore = { X509CertificateLoader.LoadCertificateFromFile(file) },
            };
        }
        m_Client = new HttpClient(handler) { Timeout = Timeout.InfiniteTimeSpan, MaxResponseContentBufferSize = MOST_BYTES };
        m_Client.DefaultRequestHeaders.UserAgent.ParseAdd($"Quillfern/{config.BuildVersion} (QF {config.BuildVersion}; {config.BuildPlatformText})");
    }

    /// <summary>Posts a text. Never throws: the attempt says how it ended.</summary>
    public Task<Attempt> Post(string address, string data, TimeSpan limit, CancellationToken cancelled) => Guard(
        async token =>
        {
            using var form = new FormUrlEncodedContent([new KeyValuePair<string, string>("data", data)]);
            using var response = await m_Client.PostAsync(address, form, token).ConfigureAwait(false);
            return await Read(response, token).ConfigureAwait(false);
        },
        limit, cancelled);

    /// <summary>Downloads a file. Never throws. A file larger than <paramref name="mostBytes"/> counts as an error.</summary>
    public Task<Attempt> Get(string address, TimeSpan limit, CancellationToken cancelled, int mostBytes = MOST_BYTES) => Guard(
        async token =>
        {
            using var response = await m_Client.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, token).ConfigureAwait(false);
            await response.Content.LoadIntoBufferAsync(mostBytes, token).ConfigureAwait(false);
            return await Read(response, token).ConfigureAwait(false);
        },
        limit, cancelled);

    public void Dispose() => m_Client.Dispose();

    private static async Task<Attempt> Read(HttpResponseMessage response, CancellationToken token)
    {
        var body = await response.Content.ReadAsByteArrayAsync(token).ConfigureAwait(false);
        return new Attempt(AttemptState.Finished, (int)response.StatusCode, body, $"status {(int)response.StatusCode}");
    }

    private async Task<Attempt> Guard(Func<CancellationToken, Task<Attempt>> work, TimeSpan limit, CancellationToken cancelled)
    {
        using var late = new CancellationTokenSource(limit, m_Time);
        using var timed = CancellationTokenSource.CreateLinkedTokenSource(cancelled, late.Token);
        try
        {
            return await Task.Run(() => work(timed.Token), timed.Token).ConfigureAwait(false);
        }
        catch (OperationCanceledException)
        {
            return cancelled.IsCancellationRequested
                ? new Attempt(AttemptState.Aborted, 0, [], "aborted")
                : new Attempt(AttemptState.TimedOut, 0, [], "timed out");
        }
        catch (Exception fault)
        {
            // Every exception ends the attempt. Otherwise, the command would never end, and all later commands would wait for it.
            return new Attempt(AttemptState.Error, 0, [], fault.InnerException?.Message ?? fault.Message);
        }
    }
}
