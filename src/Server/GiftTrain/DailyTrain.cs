using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;

namespace Quillfern.Server.GiftTrain;

/// <summary>The train that comes every day. Eight wagons are free, and the last two are for sale.</summary>
internal static class DailyTrain
{
    private const int FIRST_MESSAGE = 1_000_000, FIRST_PACKAGE = 2301;

    /// <summary>
    /// What each free wagon holds, and how many tickets for the gifts it brings. Chips are counted in prize units. All tickets together are
    /// enough for both gifts.
    /// </summary>
    private static readonly (Prize Load, int Tickets)[] m_Free =
    [
        (Prize.Chips(1), 1), (Prize.BoardMoney(5), 1), (Prize.Chips(1), 1), (Prize.Item(ItemIds.SPIN_TOKEN), 1),
        (Prize.Chips(2), 2), (Prize.BoardMoney(10), 2), (Prize.Chips(3), 2), (Prize.Item(ItemIds.CLASSIC_CHEST), 2),
    ];

    private static readonly (int Tickets, Prize Gift)[] m_Gifts = [(4, Prize.Item(ItemIds.GOLDEN_CARD_PACK)), (8, Prize.Item(ItemIds.GOLDEN_CHEST))];

    public static IReadOnlyList<PackageData> Packages { get; } =
    [
        Package(0, "1.99", ItemIds.CHIP_PACKS + 1, ItemIds.GOLDEN_CARD_PACK),
        Package(1, "4.99", ItemIds.CHIP_PACKS + 2, ItemIds.DIAMOND_CHEST),
    ];

    public static bool Is(PromotionMessageData train) => train.MessageId - FIRST_MESSAGE == train.RollingOffer?.RollingOfferId;

    /// <param name="day">The number of the day in the player's time zone.</param>
    /// <param name="unit">How many chips a prize unit is for the player.</param>
    public static PromotionMessageData For(int day, long start, long end, long unit) => new()
    {
        MessageId = FIRST_MESSAGE + day,
        PanelType = PanelType.ROLLING_OFFER,
        StartTime = start,
        EndTime = end,
        RollingOffer = new()
        {
            RollingOfferId = day,
            Offers =
            [
                .. m_Free.Select((wagon, i) => new OfferData
                {
                    Id = i + 1,
                    Index = i,
                    BonusMeterTokenAmount = wagon.Tickets,
                    Rewards = [wagon.Load.Type == Prize.CHIPS ? Prize.Chips(wagon.Load.Value * unit) : wagon.Load],
                }),
                .. Packages.Select(static (package, i) =>
                    new OfferData { Id = m_Free.Length + i + 1, Index = m_Free.Length + i, PackageId = package.PackageId }),
            ],
            BonusMeter = new()
            {
                Id = day,
                Targets = [.. m_Gifts.Select(static (gift, i) =>
                    new BonusMeterTargetData { Id = i + 1, Index = i, Target = gift.Tickets, Rewards = [gift.Gift] })],
            },
        },
    };

    private static PackageData Package(int place, string price, params int[] load) => new()
    {
        PackageId = FIRST_PACKAGE + place,
        Name = "GIFT_TRAIN",
        Sku = $"com.orvanesoft.quillfern.deal{FIRST_PACKAGE + place}",
        DollarPrice = price,
        Items = [.. load.Select(static item => new ItemWithAmount { ItemId = item })],
    };
}
