using System.Globalization;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Chat;

/// <summary>How conversations write when something was said, by the clock on the player's wall.</summary>
internal static class Days
{
    private const int NAMED = 7;

    public static DateTime Of(long unixSeconds) => DateTimeOffset.FromUnixTimeSeconds(unixSeconds).LocalDateTime.Date;

    public static string Time(long unixSeconds) => DateTimeOffset.FromUnixTimeSeconds(unixSeconds).LocalDateTime.ToString("HH:mm", CultureInfo.InvariantCulture);

    /// <summary>The whole date.</summary>
    public static Text Written(long unixSeconds) => Times.ConvertedDateTime(Of(unixSeconds), "D");

    /// <summary>Over the lines of a day.</summary>
    public static Text Heading(DateTime day) => (DateTime.Now.Date - day).Days switch
    {
        0 => Text.Key("TODAY"),
        1 => Text.Key("YESTERDAY"),
        < NAMED => Times.ConvertedDateTime(day, "dddd"),
        _ => Times.ConvertedDateTime(day, "m"),
    };

    /// <summary>On a letter: the time, the day, or the date.</summary>
    public static Text Short(long unixSeconds) => (DateTime.Now.Date - Of(unixSeconds)).Days switch
    {
        0 => Time(unixSeconds),
        1 => Text.Key("YESTERDAY"),
        < NAMED => Times.ConvertedDateTime(Of(unixSeconds), "dddd"),
        _ => Times.ShortDate(Of(unixSeconds)),
    };
}
