namespace Quillfern.GameBase.Core.Clock;

/// <summary>
/// The days of the player, which end at midnight in the player's time zone, by the servers' clock. The server counts days in the same way.
/// </summary>
public static class PlayerDays
{
    /// <summary>The beginning of the player's current day.</summary>
    public static DateTime Today => Of(TimeManager.Instance.GetLongServerTimeSeconds());

    /// <summary>Converts server seconds to the local time of the player.</summary>
    public static DateTime ClockAt(long seconds) => DateTimeOffset.FromUnixTimeSeconds(seconds).LocalDateTime;

    public static DateTime Of(long seconds) => ClockAt(seconds).Date;

    /// <summary>Returns how many days have begun since the given server second: 0 on the same day.</summary>
    public static int Since(long seconds) => (Today - Of(seconds)).Days;
}
