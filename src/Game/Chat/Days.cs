using System.Globalization;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Chat;

/// <summary>How conversations write when something was said, by the player's own days.</summary>
internal static class Days
{
    private const int NAMED = 7;

    public static string Time(long unixSeconds) => PlayerDays.ClockAt(unixSeconds).ToString("HH:mm", CultureInfo.InvariantCulture);

    /// <summary>The whole date.</summary>
    public static Text Written(long unixSeconds) => Times.ConvertedDateTime(PlayerDays.Of(unixSeconds), "D");

    /// <summary>Over the lines of a day.</summary>
    public static Text Heading(DateTime day) => (PlayerDays.Today - day).Days switch
    {
        0 => Text.Key("TODAY"),
        1 => Text.Key("YESTERDAY"),
        < NAMED => Times.ConvertedDateTime(day, "dddd"),
        _ => Times.ConvertedDateTime(day, "m"),
    };

    /// <summary>On a letter: the time, the day, or the date.</summary>
    public static Text Short(long unixSeconds) => PlayerDays.Since(unixSeconds) switch
    {
        0 => Time(unixSeconds),
        1 => Text.Key("YESTERDAY"),
        < NAMED => Times.ConvertedDateTime(PlayerDays.Of(unixSeconds), "dddd"),
        _ => Times.ShortDate(PlayerDays.Of(unixSeconds)),
    };
}
