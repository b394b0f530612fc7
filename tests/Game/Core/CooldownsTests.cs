/*
 * Checks the two limits in Cooldowns, a waiting time in seconds and a list of what was taken
 * today, both kept under a key in SaveAndLoadProxy. The tests set the clock with TurnTo and write
 * stored values directly to reach states such as a start in the future.
 */
using System.Globalization;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.Game.Tests.Core;

public sealed class CooldownsTests : StageTest
{
    private const string KEY = "seldom";

    private static readonly DateTime m_Evening = new(2028, 2, 28, 23, 0, 0, DateTimeKind.Local);

    public CooldownsTests() => TurnTo(m_Evening);

    [Fact]
    public void A_cooldown_ends_after_its_time_even_if_the_clock_was_ahead_at_its_start()
    {
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        Assert.True(Cooldowns.IsDue(KEY, 100));
        // Nothing is stored yet, so "since" counts as the start. Exactly 100 seconds are not
        // enough; the 101 stored next are, and they win over "since".
        Assert.False(Cooldowns.IsDue(KEY, 100, since: now - 100));
        SaveAndLoadProxy.Instance.SaveLong(KEY, now - 101);
        Assert.True(Cooldowns.IsDue(KEY, 100, since: now));
        Cooldowns.Record(KEY);
        Assert.False(Cooldowns.IsDue(KEY, 100));
        // A start in the future counts as due, or the player would wait for over a million
        // seconds.
        SaveAndLoadProxy.Instance.SaveLong(KEY, now + 1_000_000);
        Assert.True(Cooldowns.IsDue(KEY, 100));
    }

    [Fact]
    public void A_daily_limit_starts_again_at_the_players_midnight()
    {
        var day = DateOnly.FromDateTime(m_Evening).DayNumber.ToString(CultureInfo.InvariantCulture);
        SaveAndLoadProxy.Instance.Save(KEY, day + " 7 package3");
        Assert.False(Cooldowns.TryTakeToday(KEY, "7"));
        Assert.True(Cooldowns.TryTakeToday(KEY, "8"));
        Assert.True(Cooldowns.HasTakenToday(KEY, "package3"));

        // 23:00 plus 61 minutes is 00:01 on the next local day, so the stored list no longer
        // counts.
        TurnTo(m_Evening.AddMinutes(61));
        Assert.False(Cooldowns.HasTakenToday(KEY, "package3"));
        Assert.True(Cooldowns.TryTakeToday(KEY, "7"));
        Assert.False(Cooldowns.TryTakeToday(KEY, "7"));
    }

    private static void TurnTo(DateTime time) => TimeManager.Instance.ServerTime = new DateTimeOffset(time).ToUnixTimeMilliseconds();
}
