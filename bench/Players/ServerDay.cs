using System.Globalization;

namespace Quillfern.Players;

/// <summary>
/// The day on which the servers of tests begin: today, unless <c>QUILLFERN_DAY</c> names another day ("2028-02-29") or moment ("2026-12-27
/// 23:59:30") for the whole run.
/// </summary>
public static class ServerDay
{
    private static readonly string? m_Chosen = Environment.GetEnvironmentVariable("QUILLFERN_DAY");

    /// <summary>How far the clock of a server that starts now has to be moved.</summary>
    public static TimeSpan Ahead
    {
        get
        {
            var now = DateTimeOffset.UtcNow;
            var chosen = string.IsNullOrEmpty(m_Chosen) ? now : DateTimeOffset.Parse(m_Chosen, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal);
            return (m_Chosen?.Contains(':') == true ? chosen : Early(chosen.Date + now.TimeOfDay)) - now;
        }
    }

    /// <summary>Returns the seconds to noon of such a day in the next week, so that neither the day nor the week ends during a test.</summary>
    public static long SecondsTo(DayOfWeek day, DateTimeOffset now) =>
        (long)(now.UtcDateTime.Date.AddDays(((int)day - (int)now.DayOfWeek + 7) % 7 + 7).AddHours(12) - now.UtcDateTime).TotalSeconds;

    /// <summary>
    /// Returns a time at which neither the server's day nor that of this machine's players ends during a test. In the last hour before
    /// midnight, this is tomorrow.
    /// </summary>
    private static DateTimeOffset Early(DateTime utc)
    {
        var time = new DateTimeOffset(utc, TimeSpan.Zero);
        while (time.Hour == 23 || time.ToLocalTime().Hour == 23) time = time.AddHours(1);
        return time;
    }
}
