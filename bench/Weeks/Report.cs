/*
 * Sums up finished lives, first as a table of days for each habit, then as aims that are met or
 * missed. Both group the lives by habit through Of and take the middle one of the runs, so one
 * lucky run doesn't decide the result. Each habit needs at least one life, and all lives the same
 * number of days. Program asks for the aims only from 42 days on, as their limits are meant for
 * that length.
 */
namespace Quillfern.Weeks;

/// <summary>Prints the medians of several players' results, and compares them with what they should be.</summary>
internal sealed class Report(IReadOnlyList<Life> lives)
{
    /// <summary>
    /// Counted from 1; days beyond those lived are left out of the table.
    /// </summary>
    private static readonly int[] m_Told = [1, 2, 3, 5, 7, 10, 14, 21, 28, 35, 42];

    public void PrintDays()
    {
        foreach (var habit in Habit.All)
        {
            Console.WriteLine($"\n{habit.Name,-14}{"chips",10}{"",24}{"level",6}{"league",8}{"board",8}{"table",7}{"gifts",9}{"moved",9}");
            foreach (var day in m_Told.Where(day => day <= lives[0].Days.Count))
            {
                // Sorted by chips alone, so level, league, board and the rest of the row belong to
                // the life with the middle chips and are not medians of their own.
                Day[] all = [.. Of(habit).Select(life => life.Days[day - 1]).OrderBy(static day => day.Chips)];
                var middle = all[all.Length / 2];
                // Table 1 is printed as A and 5 as E; a day without a table stays blank.
                Console.WriteLine($"day {day,-10}{Short(middle.Chips),10}{$"({Short(all[0].Chips)} to {Short(all[^1].Chips)})",24}"
                    + $"{middle.Level,6}{middle.League,8}{middle.Board,8}{(middle.Table == 0 ? "" : $"{(char)('A' + middle.Table - 1)}"),7}"
                        + $"{Short(middle.Gifts),9}{Short(middle.Moved),9}");
            }
        }
    }

    /// <returns>Whether all aims are met.</returns>
    public bool PrintAims()
    {
        var (half, two, collector) = (Habit.HalfAnHour, Habit.TwoHours, Habit.Collector);
        Console.WriteLine();
        // The array is complete before All looks at it, so every aim is printed even after one is
        // missed.
        return new[]
        {
            Aim("half an hour: first day at the dearest table", Middle(half, static life => FirstDay(life, static day => day.Table == 5)), 15, 35),
            Aim("half an hour: level in the end", Middle(half, static life => life.Days[^1].Level), 20, 25),
            Aim("two hours: day of level 30", Middle(two, static life => FirstDay(life, static day => day.Level == 30)), 22, 42),
            Aim("who only collects: percent of half an hour's chips", 100 * Chips(collector) / Chips(half), 0, 50),
            Aim("half an hour: days that end with less than half", Middle(half, Falls), 0, 1),
            Aim("two hours: days that end with less than half", Middle(two, Falls), 0, 3),
            Aim("half an hour: percent of the gifts that an evening moves", MovedShare(half), 100, long.MaxValue),
            Aim("two hours: percent of the gifts that an evening moves", MovedShare(two), 100, long.MaxValue),
        }.All(static isMet => isMet);
    }

    /// <summary>
    /// Both limits count as met. A most of long.MaxValue means no upper limit and is printed as "at
    /// least".
    /// </summary>
    private static bool Aim(string name, long value, long least, long most)
    {
        var isMet = value >= least && value <= most;
        Console.WriteLine($"{(isMet ? "good  " : "MISSED")} {name}: {value} ({(most == long.MaxValue ? $"at least {least}" : $"{least} to {most}")})");
        return isMet;
    }

    private long Chips(Habit habit) => Middle(habit, static life => life.Days[^1].Chips);

    /// <summary>The median of the chips won or lost per day from the tenth day on, in percent of the median of a day's gifts.</summary>
    private long MovedShare(Habit habit) => Middle(habit, static life =>
        100 * Middle(life.Days.Skip(9).Select(static day => day.Moved)) / Math.Max(1, Middle(life.Days.Skip(9).Select(static day => day.Gifts))));

    /// <summary>
    /// Compares each day with the one before: 100k, 49k, 30k is one fall, since 49k is below 50k
    /// but 30k is not below 24k.
    /// </summary>
    private static long Falls(Life life) => life.Days.Zip(life.Days.Skip(1)).Count(static pair => pair.Second.Chips < pair.First.Chips / 2);

    /// <summary>
    /// Days count from 1. A life in which it never happens gives 99, above the upper limits of the
    /// aims that use it, so they are missed.
    /// </summary>
    private static long FirstDay(Life life, Predicate<Day> fits) => life.Days.FindIndex(fits) is >= 0 and var index ? index + 1 : 99;

    private long Middle(Habit habit, Func<Life, long> value) => Middle(Of(habit).Select(value));

    /// <summary>
    /// An even count takes the upper of the middle two: 1, 2, 3, 4 gives 3. There must be at least
    /// one value.
    /// </summary>
    private static long Middle(IEnumerable<long> values) => values.Order().ToArray() is var all ? all[all.Length / 2] : 0;

    private IEnumerable<Life> Of(Habit habit) => lives.Where(life => life.Habit == habit);

    /// <summary>
    /// The larger limit must be tested first. 12,340,000 gives "12M", 2,340,000 "2.3M" and 400
    /// "0k".
    /// </summary>
    private static string Short(long chips) => chips switch
    {
        >= 10_000_000 => $"{chips / 1e6:0}M",
        >= 1_000_000 => $"{chips / 1e6:0.0}M",
        _ => $"{chips / 1e3:0}k",
    };
}
