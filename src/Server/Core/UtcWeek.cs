namespace Quillfern.Server.Core;

/// <summary>A week of what all players share: from Monday on, by UTC. Those of a single player are in <see cref="PlayerDays"/>.</summary>
/// <param name="Number">Counted from 1970 on.</param>
public readonly record struct UtcWeek(long Number)
{
    private const long DAY = 24 * 60 * 60;

    public UtcWeek Next => new(Number + 1);

    /// <summary>Server seconds.</summary>
    public long Start => PlayerDays.FirstOf(Number) * DAY;

    /// <summary>The first second that is no longer in it.</summary>
    public long End => Next.Start;

    public static UtcWeek Of(long second) => new(PlayerDays.WeekOf(second / DAY));

    /// <summary>The second at which one of its days begins.</summary>
    public long At(DayOfWeek day) => day == DayOfWeek.Sunday ? End - DAY : Start + (day - DayOfWeek.Monday) * DAY;
}
