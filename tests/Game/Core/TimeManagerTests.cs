using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.Game.Tests.Core;

public sealed class TimeManagerTests : StageTest
{
    private int m_Ticks;

    public TimeManagerTests()
    {
        TimeManager.Instance.Init();
        TimeEvents.OnSecondPassed.Add(Count);
    }

    [Fact]
    public void Countdowns_stand_at_time_scale_0_and_go_on_without_a_burst_while_the_server_clock_runs()
    {
        TimeManager.Instance.ServerTime = 500;
        Wait(3.5f);
        Assert.Equal(3, m_Ticks);
        Stage.Time.Scale = 0;
        Wait(10);
        Assert.Equal(3, m_Ticks);
        Stage.Time.Scale = 1;
        Wait(1);
        Assert.InRange(m_Ticks, 4, 5);
        Assert.Equal(15000, TimeManager.Instance.ServerTime, 50.0);
    }

    [Theory]
    [InlineData(86_400_000, true, 86_400_000)]
    [InlineData(600, true, 500)]
    [InlineData(-86_400_000, true, 500)]
    [InlineData(86_400_000, false, 500)]
    public void The_game_follows_the_tables_clock_only_if_it_is_the_servers_own_and_far_ahead(double told, bool isSame, double expected)
    {
        UserManager.Instance.Server = new() { HasOneClock = isSame };
        TimeManager.Instance.ServerTime = 500;
        TimeManager.Instance.SfServerTime = told;
        Assert.Equal(expected, TimeManager.Instance.ServerTime);
    }

    [Fact]
    public void A_failing_listener_for_seconds_does_not_stop_the_others()
    {
        TimeEvents.OnSecondPassed.Remove(Count);
        TimeEvents.OnSecondPassed.Add(Fail);
        TimeEvents.OnSecondPassed.Add(Count);
        Wait(2.1f);
        TimeEvents.OnSecondPassed.Remove(Fail);
        Assert.Equal(2, m_Ticks);
        Expect(errors: 2);

        static void Fail() => throw new InvalidOperationException("a fault");
    }

    [Fact]
    public void A_second_lasts_until_the_next_one_begins()
    {
        TimeManager.Instance.ServerTime = 2999.9;
        Assert.Equal(2, TimeManager.Instance.GetLongServerTimeSeconds());
        Assert.True(TimeManager.Instance.IsServerTimeWithinTimeRange(2, 3));
        Assert.False(TimeManager.Instance.IsServerTimeWithinTimeRange(1, 2));
    }

    public override void Dispose()
    {
        TimeEvents.OnSecondPassed.Remove(Count);
        base.Dispose();
    }

    private void Count() => m_Ticks++;
}
