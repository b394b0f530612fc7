namespace Quillfern.Server.Core;

/// <summary>The days for which a board counts, numbered from the first of January 1970. They change for everybody at once, at midnight in Greenwich.</summary>
/// <param name="End">The first day after it.</param>
public readonly record struct Period(int First, int End)
{

    private static readonly int m_FirstDay = new DateOnly(1970, 1, 1).DayNumber;

    public static Period Ever { get; } = new(0, int.MaxValue / SecondsIn.DAY);

    public long Begins => (long)First * SecondsIn.DAY;
    public long Ends => (long)End * SecondsIn.DAY;

    public static int DayAt(long seconds) => (int)(seconds / SecondsIn.DAY);

    /// <summary>From Monday to Sunday.</summary>
    public static Period Week(int day)
    {
        var week = PlayerDays.WeekOf(day);
        return new((int)PlayerDays.FirstOf(week), (int)PlayerDays.FirstOf(week + 1));
    }

    public static Period Month(int day)
    {
        var date = DateOnly.FromDayNumber(m_FirstDay + day);
        var first = new DateOnly(date.Year, date.Month, 1);
        return new(first.DayNumber - m_FirstDay, first.AddMonths(1).DayNumber - m_FirstDay);
    }
}
