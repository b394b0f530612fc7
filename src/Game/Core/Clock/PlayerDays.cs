namespace Quillfern.Game.Core.Clock;

/// <summary>The player's own days: they end at midnight where he is, by the servers' clock. The server counts them in the same way.</summary>
public static class PlayerDays
{
    /// <summary>The first moment of the player's present day.</summary>
    public static DateTime Today => Of(TimeManager.Instance.GetLongServerTimeSeconds());

    /// <summary>What clocks where the player is show at a moment in server seconds.</summary>
    public static DateTime ClockAt(long seconds) => DateTimeOffset.FromUnixTimeSeconds(seconds).LocalDateTime;

    public static DateTime Of(long seconds) => ClockAt(seconds).Date;

    /// <summary>How many days have begun since that second: 0 on the same day.</summary>
    public static int Since(long seconds) => (Today - Of(seconds)).Days;
}
