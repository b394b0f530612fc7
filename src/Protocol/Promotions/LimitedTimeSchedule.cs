using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Promotions;

/// <summary>The pace at which the number of a limited package falls.</summary>
public sealed class LimitedTimeSchedule : HttpRecord
{
    private const int DAY = 24 * 60 * 60;

    private static readonly TimeZoneInfo m_CentralEurope = FindCentralEurope();

    public int Id;

    /// <summary>The number of packages at the start and at the end.</summary>
    public int StartingCount, MinimalCount;

    /// <summary>
    /// A slow and a fast period of each day. Of these server seconds, only the time of day counts, as clocks in Central Europe show it.
    /// </summary>
    public long SlowPeriodFrom, SlowPeriodTo, FastPeriodFrom, FastPeriodTo;

    /// <summary>How much faster the number falls in these periods; 1 is the pace of the rest of the day.</summary>
    public double SlowPeriodMultiplier = 1, FastPeriodMultiplier = 1;

    /// <summary>Returns how many packages are left at a moment. All times are in server seconds.</summary>
    public int CountAt(long start, long end, long now)
    {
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
    /// Returns the length of a time span, with each second multiplied by the pace at that time. Each step leads to the next beginning or
    /// end of a period.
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
