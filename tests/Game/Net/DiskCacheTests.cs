using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http.Cache;

namespace Quillfern.Game.Tests.Net;

public sealed class DiskCacheTests : StageTest
{
    private static DiskCache Cache => CacheManager.Instance.Cache;

    [Fact]
    public void Maintenance_drops_what_is_old_and_then_the_oldest()
    {
        foreach (var name in (string[])["a", "b", "c", "d"]) Cache.Write(name, new byte[100]);
        Age("a", days: 20);
        Age("b", days: 10);
        Age("c", days: 5);
        Cache.Maintain(TimeSpan.FromDays(14), 200);
        Assert.Equal([false, false, true, true], ((string[])["a", "b", "c", "d"]).Select(name => Cache.Read(name) is not null));
    }

    [Fact]
    public void The_cache_is_cleared_at_the_first_start_and_when_two_weeks_are_over()
    {
        Assert.Equal(0, CountAfterStart());
        Assert.Equal(1, CountAfterStart());
        SaveAndLoadProxy.Instance.Plain.Set("refresh_cache_timestamp", (double)Clock.GetUtcNow().ToUnixTimeSeconds());
        Assert.Equal(0, CountAfterStart());
        CacheManager.ClearAtNextStart();
        Assert.Equal(0, CountAfterStart());
    }

    private int CountAfterStart()
    {
        Cache.Write("a", new byte[10]);
        var done = CacheManager.Instance.StartMaintenance();
        Until(() => done.IsCompleted);
        return CacheManager.Instance.CacheEntityCount;
    }

    private void Age(string address, int days)
    {
        var folder = new DirectoryInfo(Path.Combine(Host.DataFolder, "cache", "http"));
        var name = Convert.ToHexStringLower(System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(address)));
        File.SetLastWriteTimeUtc(Path.Combine(folder.FullName, name), Clock.GetUtcNow().UtcDateTime.AddDays(-days));
    }
}
