using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Chat;

/// <summary>Writes the times and dates of messages, in the player's time zone.</summary>
internal static class Days
{
    private const int NAMED = 7;

    public static Text Time(long unixSeconds) => Times.Clock(PlayerDays.ClockAt(unixSeconds));

    /// <summary>Writes the whole date.</summary>
    public static Text Written(long unixSeconds) => Times.ConvertedDateTime(PlayerDays.Of(unixSeconds), "D");

    /// <summary>Writes the heading above the messages of a day.</summary>
    public static Text Heading(DateTime day) => (PlayerDays.Today - day).Days switch
    {
        0 => Text.Key("TODAY"),
        1 => Text.Key("YESTERDAY"),
        _ => Times.ConvertedDateTime(day, "D"),
    };

    /// <summary>
    /// Writes when a letter was sent: the time if it was today, "yesterday" or the weekday if it was in the last days, and otherwise the
    /// date.
    /// </summary>
    public static Text Short(long unixSeconds) => PlayerDays.Since(unixSeconds) switch
    {
        0 => Time(unixSeconds),
        1 => Text.Key("YESTERDAY"),
        < NAMED => Times.ConvertedDateTime(PlayerDays.Of(unixSeconds), "dddd"),
        _ => Times.ShortDate(PlayerDays.Of(unixSeconds)),
    };
}
