using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Promotions;

/// <summary>How a limited package goes, from the first to the last.</summary>
public sealed class LimitedTimeSchedule : HttpRecord
{
    public int Id;

    /// <summary>How many there are at the start and at the end.</summary>
    public int StartingCount, MinimalCount;

    /// <summary>Server seconds, of which only the time of day counts, as clocks in Central Europe show it.</summary>
    public long SlowPeriodFrom, SlowPeriodTo, FastPeriodFrom, FastPeriodTo;

    /// <summary>How much faster they go then; 1 is the pace of the rest of the day.</summary>
    public double SlowPeriodMultiplier = 1, FastPeriodMultiplier = 1;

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
