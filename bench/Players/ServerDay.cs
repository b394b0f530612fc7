using System.Globalization;

namespace Quillfern.Players;

/// <summary>
/// The day on which the servers of tests begin: today, unless <c>QUILLFERN_DAY</c> names another one ("2028-02-29") or a moment
/// ("2026-12-27 23:59:30") for the whole run.
/// </summary>
public static class ServerDay
{
    private static readonly string? m_Chosen = Environment.GetEnvironmentVariable("QUILLFERN_DAY");

    /// <summary>How far the clock of a server that starts now has to be moved.</summary>
    public static TimeSpan Ahead
    {
        get
        {
            if (string.IsNullOrEmpty(m_Chosen)) return TimeSpan.Zero;
            var (day, now) = (DateTimeOffset.Parse(m_Chosen, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal), DateTimeOffset.UtcNow);
            return day - now + (m_Chosen.Contains(':') ? TimeSpan.Zero : now.TimeOfDay);
        }
    }
}
