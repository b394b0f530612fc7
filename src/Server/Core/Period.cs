namespace Quillfern.Server.Core;

/// <summary>
/// A number of days in a row. Days and weeks are numbered from 1 January 1970. This applies to the days of the village, which change for
/// everybody at midnight UTC, and to the days of each player (<see cref="PlayerDays"/>).
/// </summary>
/// <param name="End">The first day after the period.</param>
public readonly record struct Period(int First, int End)
{
    /// <summary>The number of days from Monday to Thursday, since 1 January 1970 was a Thursday.</summary>
    private const int THURSDAY = 3;

    private static readonly int m_FirstDay = new DateOnly(1970, 1, 1).DayNumber;

    public static Period Ever { get; } = new(0, int.MaxValue / SecondsIn.DAY);

    public long Begins => (long)First * SecondsIn.DAY;
    public long Ends => (long)End * SecondsIn.DAY;

    public static int DayAt(long seconds) => (int)(seconds / SecondsIn.DAY);

    public static long WeekOf(long day) => (day + THURSDAY) / 7;

    /// <summary>Returns the Monday of a week.</summary>
    public static long FirstOf(long week) => 7 * week - THURSDAY;

    /// <summary>Returns the week of a day, from Monday to Sunday.</summary>
    public static Period Week(int day)
    {
        var monday = (int)FirstOf(WeekOf(day));
        return new(monday, monday + 7);
    }

    public static Period Month(int day)
    {
        var date = DateOnly.FromDayNumber(m_FirstDay + day);
        var first = new DateOnly(date.Year, date.Month, 1);
        return new(first.DayNumber - m_FirstDay, first.AddMonths(1).DayNumber - m_FirstDay);
    }
}
