using System.Globalization;
using System.Text;

namespace Quillfern.Shared;

/// <summary>
/// The moment at which a test begins. It follows from the test's name, so that all kinds of days are tested, and each test always has the same
/// one. <c>QUILLFERN_DAY</c> names another day ("2028-02-29") or moment ("2026-12-27 23:59:30") for the whole run. Servers with a process of
/// their own always begin now.
/// </summary>
public static class ServerDay
{
    private const int DAYS = 4 * 365;

    private static readonly DateTimeOffset m_First = new(2027, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Ends of weeks, months and years, and the days on which clocks are changed in Europe and America. A third of the tests begin there.</summary>
    private static readonly DateTimeOffset[] m_Borders =
    [
        .. new[] { "2027-01-01", "2027-01-31", "2027-02-28", "2027-03-14", "2027-03-28", "2027-10-31", "2027-11-07", "2027-12-31", "2028-02-29", "2028-12-31" }
            .Select(static day => DateTimeOffset.Parse(day, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal)),
    ];

    private static readonly string? m_Chosen = Environment.GetEnvironmentVariable("QUILLFERN_DAY");

    /// <summary>The name of the running test, or of its class while that makes what all its tests share.</summary>
    private static string Name => TestContext.Current.Test?.TestDisplayName ?? TestContext.Current.TestClass?.TestClassName ?? "";

    public static DateTimeOffset Start
    {
        get
        {
            if (m_Chosen?.Contains(':') == true) return Parse(m_Chosen);
            var number = Encoding.UTF8.GetBytes(Name).Aggregate(0, static (sum, letter) => (sum * 31 + letter) % 1_000_003);
            var day = !string.IsNullOrEmpty(m_Chosen) ? Parse(m_Chosen)
                : number % 3 == 0 ? m_Borders[number / 3 % m_Borders.Length]
                : m_First.AddDays(number % DAYS);
            // No day ends during a test, neither in UTC nor on this machine.
            return day.AddHours(3 + number % 17).AddMinutes(number % 60);
        }
    }

    /// <summary>
    /// Returns the seconds until noon on this weekday, in 7 to 13 days. A test that begins at noon ends before the day and the week do.
    /// </summary>
    public static long SecondsTo(DayOfWeek day, DateTimeOffset now) =>
        (long)(now.UtcDateTime.Date.AddDays(((int)day - (int)now.DayOfWeek + 7) % 7 + 7).AddHours(12) - now.UtcDateTime).TotalSeconds;

    private static DateTimeOffset Parse(string moment) => DateTimeOffset.Parse(moment, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal);
}
