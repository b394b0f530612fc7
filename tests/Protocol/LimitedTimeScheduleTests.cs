/*
 * Checks how many pieces of a limited offer are shown as left at a given time. The count falls
 * from StartingCount to MinimalCount between start and end, at a pace weighted by a slow and a
 * fast period, and a player's own sales lower it further. The tests build a schedule, ask for the
 * count at chosen hours and compare it with numbers worked out by hand.
 */
using Quillfern.Protocol.Promotions;

namespace Quillfern.Protocol.Tests;

public sealed class LimitedTimeScheduleTests
{
    /// <summary>
    /// Times are in Unix seconds.
    /// </summary>
    private const long HOUR = 60 * 60;

    /// <summary>Midnight in Central Europe, on a day in winter.</summary>
    private const long START = 1_767_222_000;

    /// <summary>
    /// The weighted day has 24 parts of 3.75 pieces, so 8 hours sell 4 × 3.75 = 15. Just before the
    /// end, 89.9 are sold and 11 are still shown, as a piece counts until it is sold completely.
    /// Outside the period, the count stays at 100 or 10.
    /// </summary>
    [Theory]
    [InlineData(-1, 100)]
    [InlineData(0, 100)]
    // In 24 hours, 90 pieces are sold. The eight hours of the night count half and the last four hours double: 4 + 12 + 8 in total.
    [InlineData(8, 100 - 15)]
    [InlineData(20, 100 - 60)]
    [InlineData(22, 100 - 75)]
    [InlineData(23.99, 11)]
    [InlineData(24, 10)]
    [InlineData(48, 10)]
    public void Limited_goods_sell_slowly_at_night_and_fast_in_the_evening(double hours, int left) =>
        Assert.Equal(left, Schedule(fastUntil: 24).CountAt(START, START + 24 * HOUR, START + (long)(hours * HOUR)));

    [Fact]
    public void A_summer_evening_is_an_evening_too()
    {
        // Summer time moves local midnight one hour earlier in UTC, hence the - HOUR. The periods
        // were given for a winter day and have to follow the local time of day.
        const long SUMMER = START + 200 * 24 * HOUR - HOUR;
        Assert.Equal(100 - 60, Schedule(fastUntil: 24).CountAt(SUMMER, SUMMER + 24 * HOUR, SUMMER + 20 * HOUR));
    }

    [Fact]
    public void A_player_who_has_bought_one_of_150_never_sees_more_than_149()
    {
        LimitedTimeSchedule[] schedules = [new() { Id = 1, StartingCount = 150, MinimalCount = 5 }];
        var promotion = new PromotionMessageData
        {
            PanelType = PanelType.LIMITED_AMOUNT,
            LimitedAmount = new()
            { ScheduleId = 1 },
            StartTime = START,
            EndTime = START + 145 * HOUR
        };
        // The schedule has no slow or fast period and sells 145 pieces in 145 hours, one an hour.
        // A noted sale caps the count at 149 and isn't subtracted again later: after one hour the
        // schedule says 149 as well, and 149 is shown, not 148.
        promotion.NoteSale(START, schedules);
        Assert.Equal([149, 149, 148, 5], ((long[])[0, 1, 2, 200]).Select(hours => promotion.CountAt(START + hours * HOUR, schedules)));
        // With the first one, 150 sales are noted. They bring the count to 0, below MinimalCount,
        // even at the start.
        for (var sold = 0; sold < 149; sold++) promotion.NoteSale(START, schedules);
        Assert.Equal(0, promotion.CountAt(START, schedules));
    }

    [Fact]
    public void A_limited_deal_without_a_start_sells_nothing() => Assert.Equal(0, Schedule(fastUntil: 24).CountAt(0, START + 24 * HOUR, START));

    private static LimitedTimeSchedule Schedule(int fastUntil) => new()
    {
        StartingCount = 100,
        MinimalCount = 10,
        SlowPeriodFrom = START,
        SlowPeriodTo = START + 8 * HOUR,
        SlowPeriodMultiplier = 0.5,
        FastPeriodFrom = START + 20 * HOUR,
        FastPeriodTo = START + fastUntil * HOUR,
        FastPeriodMultiplier = 2,
    };
}
