using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Promotions;

/// <summary>Decides how fast the number of packages falls in a promotion that sells only a limited number of them.</summary>
public sealed class LimitedTimeSchedule : HttpRecord
{
    private const int DAY = 24 * 60 * 60;

    private static readonly TimeZoneInfo m_CentralEurope = FindCentralEurope();

    public int Id;

    /// <summary>How many packages there are at the start and at the end of the promotion.</summary>
    public int StartingCount, MinimalCount;

    /// <summary>
    /// The beginning and end of a slow and a fast period of each day. They are sent as server seconds, of which only the time of day in
    /// Central Europe counts.
    /// </summary>
    public long SlowPeriodFrom, SlowPeriodTo, FastPeriodFrom, FastPeriodTo;

    /// <summary>How much faster or slower the number falls in these periods. The factor of the other hours is 1.</summary>
    public double SlowPeriodMultiplier = 1, FastPeriodMultiplier = 1;

    /// <summary>
    /// Returns how many packages are left at the time <paramref name="now"/>. All times are in server seconds. A schedule whose number can't
    /// fall sells nothing, and neither does a promotion without a start.
    /// </summary>
    public int CountAt(long start, long end, long now)
    {
        if (start <= 0 || StartingCount <= MinimalCount) return 0;
        if (now <= start) return StartingCount;
        if (now >= end) return MinimalCount;
        var progress = Weigh(start, now) / Math.Max(1d, Weigh(start, end));
        return Math.Max(MinimalCount, StartingCount - (int)(Math.Min(1, progress) * (StartingCount - MinimalCount)));
    }

    private static TimeZoneInfo FindCentralEurope()
    {
        foreach (var name in (ReadOnlySpan<string>)["Europe/Amsterdam", "Central European Standard Time"])
            if (TimeZoneInfo.TryFindSystemTimeZoneById(name, out var zone)) return zone;
        return TimeZoneInfo.CreateCustomTimeZone("CET", TimeSpan.FromHours(1), "Central European Time", "Central European Standard Time");
    }

    private static long TimeOfDay(long second) =>
        (long)TimeZoneInfo.ConvertTime(DateTimeOffset.FromUnixTimeSeconds(second), m_CentralEurope).TimeOfDay.TotalSeconds;

    private static bool IsWithin(long time, long from, long to) => to < from ? time >= from || time < to : from <= time && time < to;

    /// <summary>
    /// Returns the length of a time span in seconds, each multiplied by the factor of its period. Each step of the loop leads to the next
    /// beginning or end of a period.
    /// </summary>
    private long Weigh(long from, long to)
    {
        var (slowFrom, slowTo, fastFrom, fastTo) = (TimeOfDay(SlowPeriodFrom), TimeOfDay(SlowPeriodTo), TimeOfDay(FastPeriodFrom), TimeOfDay(FastPeriodTo));
        var sum = 0L;
        while (from < to)
        {
            var time = TimeOfDay(from);
            var pace = IsWithin(time, slowFrom, slowTo) ? SlowPeriodMultiplier : IsWithin(time, fastFrom, fastTo) ? FastPeriodMultiplier : 1;
            var step = to - from;
            foreach (var bound in (ReadOnlySpan<long>)[slowFrom, slowTo, fastFrom, fastTo])
                step = Math.Min(step, bound > time ? bound - time : bound - time + DAY);
            from += step;
            sum += (long)(pace * step);
        }
        return sum;
    }

    protected override void Fields(JsonKeys keys)
    {
        Id = keys.Int("id", Id);
        StartingCount = keys.Int("startingCount", StartingCount);
        MinimalCount = keys.Int("minimalCount", MinimalCount);
        SlowPeriodFrom = keys.Long("slowPeriodFrom", SlowPeriodFrom);
        SlowPeriodTo = keys.Long("slowPeriodTo", SlowPeriodTo);
        SlowPeriodMultiplier = keys.Double("slowPeriodMultiplier", SlowPeriodMultiplier);
        FastPeriodFrom = keys.Long("fastPeriodFrom", FastPeriodFrom);
        FastPeriodTo = keys.Long("fastPeriodTo", FastPeriodTo);
        FastPeriodMultiplier = keys.Double("fastPeriodMultiplier", FastPeriodMultiplier);
    }
}
