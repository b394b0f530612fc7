using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Localisation;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// Countdowns and ages as texts: clocks (01:02:03), timers (2D 3H 4M) and "5 hours ago". Timers have the same letters in all languages.
/// </summary>
public static partial class Times
{
    /// <summary>Writes hours:minutes:seconds. A day counts as 24 hours.</summary>
    public static string FormatTimeSeconds(double seconds)
    {
        var left = WholeSeconds(Math.Max(seconds, 0));
        return $"{(int)left.TotalHours:00}:{left.Minutes:00}:{left.Seconds:00}";
    }

    /// <summary>Writes days, hours and minutes, or hours:minutes:seconds if less than a day is left.</summary>
    public static string FormatTimeDays(double seconds) =>
        seconds < TimeManager.TIME_ONE_DAY_IN_SECONDS ? FormatTimeSeconds(seconds) : ShortFormatTimeForTimers(seconds).TrimEnd();

    /// <summary>Writes minutes:seconds. Whole hours are left out.</summary>
    public static string ShortFormatTimeMinutes(double seconds)
    {
        var left = WholeSeconds(seconds);
        return $"{left.Minutes:00}:{left.Seconds:00}";
    }

    /// <summary>Writes minutes:seconds, or hours:minutes:seconds from one hour on. Whole days are left out.</summary>
    public static string PrintTimeSpan(double seconds)
    {
        var left = Span(seconds);
        return left.TotalHours < 1 ? $"{left.Minutes:00}:{left.Seconds:00}" : $"{left.Hours:00}:{left.Minutes:00}:{left.Seconds:00}";
    }

    /// <summary>Writes the local time of day for a moment in seconds since 1970.</summary>
    public static string FormatTimeMinutes(double unixSeconds) =>
        (DateTimeOffset.UnixEpoch + Span(unixSeconds)).ToLocalTime().ToString("HH:mm", CultureInfo.InvariantCulture);

    /// <summary>Writes days, hours and minutes with a space after each, or "&lt;1M" for less than a minute.</summary>
    public static string ShortFormatTimeForTimers(double seconds)
    {
        var left = Span(seconds);
        var text = Begin(left);
        if (left is { Days: 0, Hours: 0, Minutes: 0 }) text.Append("<1M");
        return text.ToString();
    }

    /// <summary>Writes days, hours, minutes and seconds with a space after each. Empty if no time is left.</summary>
    public static string ShortFormatTimeForTimersWithSeconds(double seconds)
    {
        var left = Span(seconds);
        var text = Begin(left);
        if (left.Seconds > 0 || left.Minutes > 0) Add(text, left.Seconds, 'S');
        return text.ToString();
    }

    /// <summary>Writes the time that is left in a race. On the last day the text includes the seconds.</summary>
    public static string ShortFormatTimeUntilEnd(double seconds) =>
        (seconds >= TimeSpan.SecondsPerDay ? ShortFormatTimeForTimers(seconds) : ShortFormatTimeForTimersWithSeconds(seconds)).TrimEnd();

    /// <summary>Writes hours, minutes and seconds with a space after each. The seconds are written even if they are 0.</summary>
    public static string ShortFormatTimeForTimersWithSecondsWithoutDays(double seconds)
    {
        var left = Span(Math.Max(seconds, 0));
        var hours = (int)left.TotalHours;
        var text = new StringBuilder();
        if (hours > 0) Add(text, hours, 'H');
        if (hours > 0 || left.Minutes > 0) Add(text, left.Minutes, 'M');
        Add(text, left.Seconds, 'S');
        return text.ToString();
    }

    /// <summary>
    /// Writes how long ago something happened, in days, hours or minutes, rounded up. Less than ten minutes ago is "just now".
    /// <paramref name="time"/> is in milliseconds of the server's clock.
    /// </summary>
    public static Text GetTimeAgoText(double time)
    {
        var age = TimeSpan.FromMilliseconds(Math.Round(TimeManager.Instance.ServerTime - time));
        return age switch
        {
            { TotalDays: 1 } => Text.Key("A_DAY_AGO"),
            { TotalDays: > 1 } => Ago("X_DAYS_AGO", age.TotalDays),
            { TotalHours: 1 } => Text.Key("AN_HOUR_AGO"),
            { TotalHours: > 1 } => Ago("X_HOURS_AGO", age.TotalHours),
            { TotalMinutes: >= 10 } => Ago("X_MINUTES_AGO", age.TotalMinutes),
            _ => Text.Key("JUST_NOW"),
        };

        static Text Ago(string key, double amount) => Text.Key(key, ("AMOUNT", Math.Ceiling(amount).ToString(CultureInfo.InvariantCulture)));
    }

    /// <summary>Writes a date in the given format, which has no time of day, with the month names of the chosen language.</summary>
    public static Text ConvertedDateTime(DateTime date, string format) => Text.By(() => Write(date, format, LanguageManager.Instance.CurrentCulture));

    /// <summary>Writes a date with the order, words and punctuation of the chosen language.</summary>
    public static Text Date(DateTime date) => Written(date, static form => form.LongDatePattern.Replace("dddd", "", StringComparison.Ordinal).Trim(' ', ','));

    /// <summary>Writes a date and the time of day.</summary>
    public static Text Moment(DateTime time) => Text.By(() => $"{Date(time).Value}, {Clock(time).Value}");

    /// <summary>Writes the time of day as usual in the chosen language, such as 3:05 PM or 15:05.</summary>
    public static Text Clock(DateTime time) => Text.By(() =>
        // Fonts may lack the narrow space that English has before PM.
        time.ToString("t", LanguageManager.Instance.CurrentCulture).Replace('\u202F', '\u00A0'));

    public static Text ShortDate(DateTime date) => Written(date, static form => form.MonthDayPattern.Replace("MMMM", "MMM", StringComparison.Ordinal));

    private static Text Written(DateTime date, Func<DateTimeFormatInfo, string> patternOf) => Text.By(() =>
    {
        const string YEAR = "yyyy";
        var culture = LanguageManager.Instance.CurrentCulture;
        var pattern = patternOf(culture.DateTimeFormat);
        // Russian patterns end in "г." after the year. At the end of a sentence there would be two full stops.
        var end = pattern.IndexOf(YEAR, StringComparison.Ordinal);
        return Write(date, end < 0 ? pattern : pattern[..(end + YEAR.Length)], culture);
    });

    /// <summary>Writes a date. Some languages write the first day of a month as "1er" or "1º", which .NET's cultures don't.</summary>
    private static string Write(DateTime date, string format, CultureInfo culture)
    {
        var written = date.ToString(format, culture);
        return date.Day == 1 ? LoneOne().Replace(written, Text.Key("PAGE_FIRST_DAY").Value, 1) : written;
    }

    [GeneratedRegex(@"\b1\b")]
    private static partial Regex LoneOne();

    private static StringBuilder Begin(TimeSpan left)
    {
        var text = new StringBuilder();
        if (left.Days > 0) Add(text, left.Days, 'D');
        if (left.Days > 0 || left.Hours > 0) Add(text, left.Hours, 'H');
        if (left.Minutes > 0 || left.Hours > 0) Add(text, left.Minutes, 'M');
        return text;
    }

    private static void Add(StringBuilder text, int amount, char unit) => text.Append(CultureInfo.InvariantCulture, $"{amount}{unit} ");

    private static TimeSpan WholeSeconds(double seconds) => TimeSpan.FromSeconds((long)(int)seconds);

    private static TimeSpan Span(double seconds) =>
        TimeSpan.FromMilliseconds(Math.Round(seconds * 1000, MidpointRounding.AwayFromZero));
}
