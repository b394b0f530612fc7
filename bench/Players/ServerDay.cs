using System.Globalization;

namespace Quillfern.Players;

/// <summary>
/// The day on which the servers of tests begin: today, unless <c>QUILLFERN_DAY</c> names another day ("2028-02-29") or moment ("2026-12-27
/// 23:59:30") for the whole run. Servers with a process of their own always begin now.
/// </summary>
public static class ServerDay
{
    private static readonly string? m_Chosen = Environment.GetEnvironmentVariable("QUILLFERN_DAY");

    /// <summary>Returns the moment at which a test begins.</summary>
    public static DateTimeOffset Start(Type test)
    {
        var now = DateTimeOffset.UtcNow;
        var chosen = string.IsNullOrEmpty(m_Chosen) ? now : DateTimeOffset.Parse(m_Chosen, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal);
        return m_Chosen?.Contains(':') == true ? chosen : Early(chosen.Date + now.TimeOfDay);
    }

    /// <summary>
    /// Returns the seconds until noon on this weekday, in 7 to 13 days. A test that begins at noon ends before the day and the week do.
    /// </summary>
    public static long SecondsTo(DayOfWeek day, DateTimeOffset now) =>
        (long)(now.UtcDateTime.Date.AddDays(((int)day - (int)now.DayOfWeek + 7) % 7 + 7).AddHours(12) - now.UtcDateTime).TotalSeconds;

    /// <summary>
    /// Returns the given time, unless it is in the last hour before midnight, in UTC or in this machine's time zone. Then an hour or more
    /// is added, so that no day ends during a test.
    /// </summary>
    private static DateTimeOffset Early(DateTime utc)
    {
        var time = new DateTimeOffset(utc, TimeSpan.Zero);
        while (time.Hour == 23 || time.ToLocalTime().Hour == 23) time = time.AddHours(1);
        return time;
    }
}
