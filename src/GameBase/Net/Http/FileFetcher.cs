using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Net.Http.Cache;

namespace Quillfern.GameBase.Net.Http;

/// <summary>
/// Reads files from the cache, or downloads them if they aren't there. Unlike commands, downloads don't wait for each other.
/// </summary>
internal sealed class FileFetcher(BaseConfig config, ApiClient client, DiskCache cache, TimeProvider time) : IDisposable
{
    private readonly string m_OwnHost = new Uri(config.ApiUrl).Host;

    /// <summary>
    /// Downloads files from other servers. It doesn't trust the certificate of a local server, which is only meant for that server.
    /// </summary>
    private readonly ApiClient m_Outside = new(new BaseConfig(), time);

    /// <summary>
    /// Returns null if the file can't be downloaded or read, which is logged, or if the download is cancelled. Only files that could be
    /// read are cached.
    /// </summary>
    /// <param name="mayChange">
    /// Whether the file may have changed since it was cached. The cache is then only used if the download fails.
    /// </param>
    public async Task<T?> Fetch<T>(
        string address, int mostBytes, TimeSpan limit, Func<byte[], T> read, CancellationToken cancelled, bool mayChange = false)
        where T : class
    {
        if (!mayChange && ReadCache() is { } known) return known;
        var answer = await ClientOf(address).Get(address, limit, cancelled, mostBytes).ConfigureAwait(false);
        if (answer is not { State: AttemptState.Finished, Status: 200 })
        {
            if (answer.State != AttemptState.Aborted) Log.Warning($"{address} can't be downloaded: {answer.Note}.");
            return mayChange ? ReadCache() : null;
        }
        var found = Read(address, answer.Body, read);
        if (found is not null) cache.Write(address, answer.Body);
        return found;

        T? ReadCache() => cache.Read(address) is { } kept ? Read(address, kept, read) : null;
    }

    public void Dispose() => m_Outside.Dispose();

    private ApiClient ClientOf(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Host == m_OwnHost ? client : m_Outside;

    private static T? Read<T>(string address, byte[] content, Func<byte[], T> read) where T : class
    {
        try
        {
            return read(content);
        }
        catch (Exception fault) when (fault is FormatException or JsonException)
        {
            Log.Warning($"{address} can't be read: {fault.Message}");
            return null;
        }
    }
}
