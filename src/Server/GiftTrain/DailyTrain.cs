using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;

namespace Quillfern.Server.GiftTrain;

/// <summary>
/// The trains that come every day. On some weekdays they bring the gifts in another way, but never fewer. Loads count chips in prize units.
/// </summary>
internal static class DailyTrain
{
    private const int FIRST_MESSAGE = 1_000_000, FIRST_PACKAGE = 2301;

    /// <summary>The day's second train has the number of the day plus this.</summary>
    private const int SECOND = 500_000;

    private static readonly Prize m_CardPack = Prize.Item(ItemIds.GOLDEN_CARD_PACK), m_Chest = Prize.Item(ItemIds.GOLDEN_CHEST);

    private static readonly Plan m_Usual = new(
        [
            ([Prize.Chips(1)], 1), ([Prize.BoardMoney(5)], 1), ([Prize.Chips(1)], 1), ([Prize.Item(ItemIds.SPIN_TOKEN)], 1),
            ([Prize.Chips(2)], 2), ([Prize.BoardMoney(10)], 2), ([Prize.Chips(3)], 2), ([Prize.Item(ItemIds.CLASSIC_CHEST)], 2),
        ],
        [(4, m_CardPack), (8, m_Chest)],
        Sold: 2);

    private static readonly Plan m_Double = m_Usual with
    {
        Gifts = [(4, Prize.Item(ItemIds.CLASSIC_CARD_PACK)), (8, m_CardPack), (12, m_Chest)],
        Multiplier = 2,
        Title = "TRAIN_DOUBLE",
        Colour = "Purple",
        ComesByItself = true,
    };

    /// <summary>A train that stands still, with all gifts in its wagons.</summary>
    private static readonly Plan m_Full = new(
        [
            ([Prize.Chips(7)], 0), ([Prize.BoardMoney(15), Prize.Item(ItemIds.SPIN_TOKEN)], 0), ([Prize.Item(ItemIds.CLASSIC_CHEST)], 0),
            ([m_CardPack], 0), ([m_Chest], 0),
        ],
        [],
        Sold: 1)
    { Title = "TRAIN_FULL", Subtitle = "TRAIN_FULL_NOTE", Colour = "LightBlue", Layout = "Static6Tiles" };

    /// <summary>
    /// Two trains that share the usual load. The first one sells nothing, since the player is led to the second one when all wagons of the first
    /// are empty.
    /// </summary>
    private static readonly Plan
        m_First = new([.. m_Usual.Free.Take(4)], [.. m_Usual.Gifts.Take(1)], Sold: 0) { Title = "TRAIN_FIRST", Colour = "Green" },
        m_Second = new([.. m_Usual.Free.Skip(4)], [.. m_Usual.Gifts.Skip(1)], Sold: 2) { Title = "TRAIN_SECOND", Colour = "DarkBlue" };

    public static IReadOnlyList<PackageData> Packages { get; } =
    [
        Package(0, "1.99", ItemIds.CHIP_PACKS + 1, ItemIds.GOLDEN_CARD_PACK),
        Package(1, "4.99", ItemIds.CHIP_PACKS + 2, ItemIds.DIAMOND_CHEST),
    ];

    public static bool Is(PromotionMessageData train) => train.MessageId - FIRST_MESSAGE == train.RollingOffer?.RollingOfferId;

    /// <summary>Returns the number of the day to which a train belongs.</summary>
    public static int DayOf(PromotionMessageData train) => train.RollingOffer!.RollingOfferId % SECOND;

    /// <param name="weekday">Null for the usual train.</param>
    /// <param name="day">The number of the day in the player's time zone.</param>
    /// <param name="unit">How many chips a prize unit is for the player.</param>
    /// <param name="land">The address of the landscape; empty for the usual one.</param>
    public static IEnumerable<PromotionMessageData> For(DayOfWeek? weekday, int day, long start, long end, long unit, string land) =>
        PlansOf(weekday).Select((plan, i) => Make(plan, day + i * SECOND, start, end, unit, land));

    /// <summary>Whether this day's train can open by itself.</summary>
    public static bool ComesByItself(DayOfWeek weekday) => PlansOf(weekday).Any(static plan => plan.ComesByItself);

    private static IReadOnlyList<Plan> PlansOf(DayOfWeek? weekday) => weekday switch
    {
        DayOfWeek.Wednesday => [m_Double],
        DayOfWeek.Saturday => [m_Full],
        DayOfWeek.Sunday => [m_First, m_Second],
        _ => [m_Usual],
    };

    private static PromotionMessageData Make(Plan plan, int id, long start, long end, long unit, string land) => new()
    {
        MessageId = FIRST_MESSAGE + id,
        PanelType = PanelType.ROLLING_OFFER,
        StartTime = start,
        EndTime = end,
        Trigger = plan.ComesByItself ? "" : PromotionTriggers.CART,
        RollingOffer = new()
        {
            RollingOfferId = id,
            Layout = plan.Layout,
            Offers =
            [
                .. plan.Free.Select((wagon, i) => new OfferData
                {
                    Id = i + 1,
                    Index = i,
                    BonusMeterTokenAmount = wagon.Tickets,
                    Rewards = [.. wagon.Load.Select(prize => prize.Type == Prize.CHIPS ? Prize.Chips(prize.Value * unit) : prize)],
                }),
                .. Packages.Take(plan.Sold).Select((package, i) =>
                    new OfferData { Id = plan.Free.Count + i + 1, Index = plan.Free.Count + i, PackageId = package.PackageId }),
            ],
            BonusMeter = new()
            {
                Id = id,
                ProgressMultiplier = plan.Multiplier,
                Targets = [.. plan.Gifts.Select(static (gift, i) =>
                    new BonusMeterTargetData { Id = i + 1, Index = i, Target = gift.Tickets, Rewards = [gift.Gift] })],
            },
            Look = new()
            {
                TitleKey = plan.Title,
                SubtitleKey = plan.Subtitle,
                Colour = plan.Colour,
                Land = land.Length > 0 ? new() { TextureUrl = land } : null,
            },
        },
    };

    private static PackageData Package(int place, string price, params int[] load) => new()
    {
        PackageId = FIRST_PACKAGE + place,
        Name = "GIFT_TRAIN",
        Sku = $"com.orvanesoft.quillfern.deal{FIRST_PACKAGE + place}",
        DollarPrice = price,
        ImageUrl = $"art/shop/chips_{place + 2}",
        Items = [.. load.Select(static item => new ItemWithAmount { ItemId = item })],
    };

    /// <param name="Free">What each free wagon holds, and how many tickets it brings. All tickets together are enough for all gifts.</param>
    /// <param name="Sold">How many wagons are for sale.</param>
    private sealed record Plan(IReadOnlyList<(IReadOnlyList<Prize> Load, int Tickets)> Free, IReadOnlyList<(int Tickets, Prize Gift)> Gifts, int Sold)
    {
        public string Title { get; init; } = "GIFT_TRAIN";
        public string Subtitle { get; init; } = "";
        public string Colour { get; init; } = "";
        public string Layout { get; init; } = "";
        public double Multiplier { get; init; } = 1;

        /// <summary>
        /// Whether the game opens the train at every start. There is a new one every day, so most of them wait at the merchant's cart.
        /// </summary>
        public bool ComesByItself { get; init; }
    }
}
