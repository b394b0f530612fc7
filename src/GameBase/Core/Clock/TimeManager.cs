using Quillfern.Engine;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.GameBase.Core.Clock;

/// <summary>
/// The servers' clock, and the one-second tick for countdowns. The servers' replies set the clock, and each frame advances it. The clock
/// goes on while the game's time is paused; the tick doesn't.
/// </summary>
public sealed class TimeManager : Singleton<TimeManager>, IUpdate
{
    public const int TIME_ONE_DAY_IN_SECONDS = 24 * 60 * 60;
    public const int TIME_TWO_DAYS_IN_SECONDS = 2 * TIME_ONE_DAY_IN_SECONDS;
    public const int TIME_ONE_WEEK_IN_SECONDS = 7 * TIME_ONE_DAY_IN_SECONDS;

    /// <summary>
    /// If the HTTP server's clock is behind the table servers' clock by more than these milliseconds, it is corrected, provided that both are
    /// the same clock. A smaller difference can come from a slow answer.
    /// </summary>
    private const double MOST_BEHIND = 30_000;

    private float m_UntilTick = float.PositiveInfinity;
    private double m_SfServerTime;

    /// <summary>Milliseconds since 1970 by the clock of the HTTP server.</summary>
    public double ServerTime { get; set; }

    /// <summary>
    /// Milliseconds since 1970 by the clock of the table servers, which send the time even while nothing is requested over HTTP. If they
    /// send a time far ahead of <see cref="ServerTime"/>, for example after the computer has slept, both are set to the new time.
    /// </summary>
    public double SfServerTime
    {
        get => m_SfServerTime;
        set
        {
            m_SfServerTime = value;
            if (value - ServerTime > MOST_BEHIND && UserManager.Instance.Server.HasOneClock) ServerTime = value;
        }
    }

    public double GetServerTimeSeconds() => Math.Round(ServerTime, MidpointRounding.AwayFromZero) / 1000;

    /// <summary>
    /// Returns the present second, which lasts until the next one begins. Rounded up, it would end countdowns before the server has anything
    /// new.
    /// </summary>
    public long GetLongServerTimeSeconds() => (long)Math.Floor(ServerTime / 1000);

    /// <summary>Returns how many seconds are left until a moment of the server's clock; 0 if it has passed.</summary>
    public long SecondsUntil(long time) => Math.Max(0, time - GetLongServerTimeSeconds());

    /// <summary>Whether the server's clock is within the range. The start belongs to the range, the end doesn't.</summary>
    public bool IsServerTimeWithinTimeRange(long startTime, long endTime) =>
        GetLongServerTimeSeconds() is var now && startTime <= now && now < endTime;

    /// <summary>Starts the one-second tick.</summary>
    public void Init() => m_UntilTick = 1;

    public void Update()
    {
        var passed = Stage.Current.Time.RealDelta * 1000.0;
        ServerTime += passed;
        m_SfServerTime += passed;
        m_UntilTick -= Stage.Current.Time.Delta;
        if (m_UntilTick > 0) return;
        m_UntilTick = 1;
        TimeEvents.OnSecondPassed.Raise();
    }
}
