using Quillfern.Engine;
using Quillfern.Engine.Storage;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.GameBase.Net.Http.Cache;

/// <summary>Limits the size of the cache of downloaded files, once at each start, before the game requests its configuration.</summary>
public sealed class CacheManager : Singleton<CacheManager>
{
    private const int CACHE_LIFETIME_DAYS = 14;
    private const long CACHE_MAX_SIZE = 100 * 1024 * 1024;
    private const string SAVE_KEY_FORCE_CLEAR = "force_clear_cache";
    private const string SAVE_KEY_REFRESH_CACHE_TIMESTAMP = "refresh_cache_timestamp";

    private static readonly TimeSpan m_Lifetime = TimeSpan.FromDays(CACHE_LIFETIME_DAYS);

    public DiskCache Cache { get; } = new(Path.Combine(Stage.Current.Host.DataFolder, "cache", "http"), Stage.Current.Host.Time);

    /// <summary>Number of files in the cache after the maintenance.</summary>
    public int CacheEntityCount { get; private set; }

    /// <summary>Whether the saved data show that the game has run on this device before.</summary>
    public static bool HasStartedBefore => SaveAndLoadProxy.Instance.Plain.Has(SAVE_KEY_FORCE_CLEAR);

    public static void ClearAtNextStart() => SaveAndLoadProxy.Instance.Plain.Set(SAVE_KEY_FORCE_CLEAR, 1);

    /// <summary>Cleans up the cache. The task ends when the cache is in order, and never fails.</summary>
    public async Task StartMaintenance()
    {
        var work = ChooseWork(SaveAndLoadProxy.Instance.Plain);
        CacheEntityCount = await Task.Run(() =>
        {
            work(Cache);
            return Cache.Count;
        });
    }

    private static Action<DiskCache> ChooseWork(StoredPreferences store)
    {
        var now = Stage.Current.Host.Time.GetUtcNow().ToUnixTimeSeconds();
        if (store.Get(SAVE_KEY_REFRESH_CACHE_TIMESTAMP, 0.0) > now && store.Get(SAVE_KEY_FORCE_CLEAR, 1) == 0)
            return static cache =>
            {
                if (cache.Bytes >= CACHE_MAX_SIZE) cache.Maintain(m_Lifetime, CACHE_MAX_SIZE);
            };
        store.Set(SAVE_KEY_FORCE_CLEAR, 0);
        store.Set(SAVE_KEY_REFRESH_CACHE_TIMESTAMP, now + m_Lifetime.TotalSeconds);
        return static cache => cache.Clear();
    }
}
