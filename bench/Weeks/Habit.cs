namespace Quillfern.Weeks;

/// <summary>When a player comes each day, and how long they stay at a table.</summary>
/// <param name="Hours">The hours at which they come.</param>
/// <param name="Stay">Quarters of an hour at the tables, each time.</param>
internal sealed record Habit(string Name, double[] Hours, int Stay)
{
    public static Habit HalfAnHour { get; } = new("half an hour", [20], 2);
    public static Habit TwoHours { get; } = new("two hours", [12.5, 19.5], 4);
    public static Habit Collector { get; } = new("collects", [8, 12, 16, 20], 0);

    public static IReadOnlyList<Habit> All { get; } = [HalfAnHour, TwoHours, Collector];
}
