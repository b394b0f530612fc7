namespace Quillfern.Server.Core;

/// <summary>One occurrence of an event that repeats.</summary>
/// <param name="Number">The number of the day, week, month or year. Features use it to choose what is different each time.</param>
/// <param name="Start">The first server second of the occasion.</param>
/// <param name="End">The first server second after the occasion.</param>
public sealed record Occasion(long Number, long Start, long End);

/// <summary>Decides when an event repeats. Returns its occasions shortly before and after a server second, the earliest first.</summary>
public delegate IEnumerable<Occasion> Rhythm(long second);

/// <summary>Rhythms of events that all players share, in UTC.</summary>
public static class Rhythms
{
    /// <summary>Added to a number, these give the previous day, week, month or year, the current one and the next.</summary>
    private static readonly int[] m_Near = [-1, 0, 1];

    public static Rhythm Daily { get; } = static second =>
        from near in m_Near
        let day = Period.DayAt(second) + near
        select new Occasion(day, day * SecondsIn.DAY, (day + 1) * SecondsIn.DAY);

    /// <summary>Repeats each week, from the beginning of one day to the end of another. Weeks begin on Monday.</summary>
    /// <param name="hour">The hour in UTC at which the event begins on the first day.</param>
    public static Rhythm Weekly(DayOfWeek first, DayOfWeek last, int hour = 0) => second =>
        from near in m_Near
        let week = Period.WeekOf(Period.DayAt(second)) + near
        select new Occasion(week, At(week, first) + hour * SecondsIn.HOUR, At(week, last) + SecondsIn.DAY);

    public static Rhythm Weekly(DayOfWeek day) => Weekly(day, day);

    /// <summary>Repeats each month, for a number of days from a day of the month on.</summary>
    public static Rhythm Monthly(int days, int day = 1) => second =>
        from near in m_Near
        let now = DateTimeOffset.FromUnixTimeSeconds(second)
        let first = new DateTime(now.Year, now.Month, day).AddMonths(near)
        select From(12 * first.Year + first.Month, first, days);

    /// <summary>Repeats each year, for a number of days from a date on.</summary>
    public static Rhythm Yearly(int month, int day, int days) => second =>
        from near in m_Near
        let first = new DateTime(DateTimeOffset.FromUnixTimeSeconds(second).Year + near, month, day)
        select From(100 * first.Year + month, first, days);

    private static long At(long week, DayOfWeek day) => (Period.FirstOf(week) + ((int)day + 6) % 7) * SecondsIn.DAY;

    private static Occasion From(long number, DateTime first, int days)
    {
        var start = new DateTimeOffset(first, TimeSpan.Zero).ToUnixTimeSeconds();
        return new(number, start, start + days * SecondsIn.DAY);
    }
}
