using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Core;

namespace Quillfern.Server.Boardwalk;

/// <summary>On Saturdays and Sundays, by UTC, ten ruby dice cost half as much.</summary>
internal sealed class DiceSale(ServerClock clock, bool isTest)
{
    /// <summary>The merchant sells it on these days only.</summary>
    public static PackageData Package { get; } = new()
    {
        PackageId = 2241,
        Sku = "com.orvanesoft.quillfern.deal2241",
        DollarPrice = "6.49",
        DiscountPercentage = 100,
        Items = [new() { ItemId = ItemIds.RUBY_DICE, Amount = 10 }],
    };

    private GameEventData? m_Staged;

    /// <summary>Tests are the same on every day of the week.</summary>
    public IReadOnlyList<GameEventData> Told => m_Staged is { } staged ? [staged] : isTest ? [] : [Of(UtcWeek.Of(clock.Seconds)), Of(UtcWeek.Of(clock.Seconds).Next)];

    public bool IsRunning => Told.Any(sale => sale.StartDate <= clock.Seconds && clock.Seconds < sale.EndDate);

    public void Stage(long startsIn, long seconds) => m_Staged = Sale(1, clock.Seconds + startsIn, clock.Seconds + startsIn + seconds);

    private static GameEventData Of(UtcWeek week) => Sale((int)week.Number, week.At(DayOfWeek.Saturday), week.End);

    private static GameEventData Sale(int id, long start, long end) =>
        new() { GameEventID = id, StartDate = start, EndDate = end, Original = DicePacks.TEN_RUBY_DICE, Replacement = Package.PackageId };
}
