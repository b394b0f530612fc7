/*
 * Checks that setting the clock back neither ends a wait early nor prolongs it, and that the loop
 * of a stopped server can be garbage collected.
 */
using System.Net;
using System.Runtime.CompilerServices;
using Quillfern.Server.Core;

namespace Quillfern.Server.Tests.Core;

public sealed class ServerClockTests
{
    [Fact]
    public async Task Waits_end_on_time_though_the_clock_was_set_back_by_a_year()
    {
        var clock = new ServerClock(TimeProvider.System);
        var wait = clock.Wait(TimeSpan.FromHours(1));
        clock.Advance(TimeSpan.FromDays(-365));
        await Task.Delay(100);
        Assert.False(wait.IsCompleted);
        // Once the lost year is made up, the clock is two hours ahead, past the wait of one hour.
        clock.Advance(TimeSpan.FromDays(365) + TimeSpan.FromHours(2));
        await wait.WaitAsync(TimeSpan.FromMinutes(1));
    }

    [Fact]
    public async Task A_stopped_server_is_not_kept_in_memory_by_its_waits()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-server-");
        using var log = new FileLog(Path.Combine(folder.FullName, "server.log"));
        var host = new ServerHost(new ServerOptions(IPAddress.Parse(OwnAddress.New()), folder.FullName, IsWithGame: false, IsTest: true), log);
        var loop = await Play(host);
        for (var i = 0; i < 50 && loop.IsAlive; i++)
        {
            await Task.Delay(100);
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Assert.False(loop.IsAlive);
        // The host stays reachable up to here, so the loop must be collectable although its host
        // is not.
        GC.KeepAlive(host);
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// Kept out of line so that no reference to the loop lingers in the caller's frame and keeps it
    /// alive.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static async Task<WeakReference> Play(ServerHost host)
    {
        await host.Start();
        var loop = new WeakReference(host.Server.Loop);
        await host.DisposeAsync();
        return loop;
    }
}
