/*
 * Defines what the merchant sells in deals and personal offers, as tables built once when the
 * class is first used. Items holds packs of chips and board money under ids of their own, and All
 * puts these and other items into packages with a price. PromotionsFeature.Begin adds the items to
 * the catalogue and then puts the packages on sale, using IsOffer to choose who may buy and what a
 * sale changes. DealCalendar and EveningOffer refer to packages by id.
 */
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Shop;

namespace Quillfern.Server.Promotions;

/// <summary>The packages of the merchant's deals, with their contents and prices.</summary>
internal static class DealPackages
{
    /// <summary>
    /// Package ids end up in the Sku, so changing a number changes the product's Sku too. They must
    /// stay unique, since EveningOffer looks packages up with Single, which throws on duplicates.
    /// </summary>
    public const int DOUBLE = 3101;
    public const int WEEKEND = 3102;
    public const int TABLE = 3103;
    public const int BOARD = 3104;
    public const int ALBUM = 3105;
    public const int ALL_THREE = 3106;
    public const int DOUBLE_MONEY = 3107;
    public const int DOUBLE_DICE = 3108;
    /// <summary>
    /// IsOffer treats ids from this one up as offers, so a deal's id must stay below 3201. A deal
    /// above it would be checked against EveningOffer's rations instead of the running promotions.
    /// </summary>
    public const int EVENING = 3201;
    /// <summary>
    /// Begun instead of the larger offer when the purse holds less than that one's price, for
    /// example 500 cents against 9.99.
    /// </summary>
    public const int SMALL_EVENING = 3202;
    public const int MONEY = 3203;
    public const int SMALL_MONEY = 3204;

    /// <summary>
    /// Pack ids count up from DEAL_PACKS, and offsets 0 to 8 are taken, so a new pack needs 9 or
    /// more.
    /// </summary>
    private const int OFFER_CHIPS = ItemIds.DEAL_PACKS, WEEKEND_CHIPS = OFFER_CHIPS + 1, TABLE_CHIPS = OFFER_CHIPS + 2;
    private const int BOARD_MONEY = OFFER_CHIPS + 3, SMALL_OFFER_CHIPS = OFFER_CHIPS + 4;
    private const int OFFER_MONEY = OFFER_CHIPS + 5, SMALL_OFFER_MONEY = OFFER_CHIPS + 6;
    private const int DOUBLE_PACK = OFFER_CHIPS + 7, DOUBLE_MONEY_PACK = OFFER_CHIPS + 8;

    /// <summary>
    /// These three arrays must stay above All: static initializers run in textual order, and All
    /// would otherwise read them as null. ALL_THREE joins them, so a change here also changes that
    /// package. Bought singly they cost 3 × 4.99 = 14.97, about 50% more than its 9.99.
    /// </summary>
    private static readonly (int, int)[] m_Table = [(TABLE_CHIPS, 1)];
    private static readonly (int, int)[] m_Board = [(ItemIds.JADE_DICE, 3), (BOARD_MONEY, 1)];
    private static readonly (int, int)[] m_Album = [(ItemIds.DIAMOND_CARD_PACK, 2), (ItemIds.GOLDEN_CARD_PACK, 3)];

    public static IEnumerable<ItemData> Items { get; } =
    [
        Packs.Pack(OFFER_CHIPS, Prize.CHIPS, 975_000, Packs.Times),
        Packs.Pack(WEEKEND_CHIPS, Prize.CHIPS, 650_000, Packs.Times),
        Packs.Pack(TABLE_CHIPS, Prize.CHIPS, 400_000, Packs.Times),
        Packs.Pack(BOARD_MONEY, Prize.BOARD_MONEY, 500, [1]),
        Packs.Pack(SMALL_OFFER_CHIPS, Prize.CHIPS, 75_000, Packs.Times),
        Packs.Pack(OFFER_MONEY, Prize.BOARD_MONEY, 900, [1]),
        Packs.Pack(SMALL_OFFER_MONEY, Prize.BOARD_MONEY, 150, [1]),
        Packs.Pack(DOUBLE_PACK, Prize.CHIPS, 600_000, Packs.Times),
        Packs.Pack(DOUBLE_MONEY_PACK, Prize.BOARD_MONEY, 440, [1]),
    ];

    // Some clients show a pack of chips or board money only once, even if the package contains several. So each package has one larger pack.
    public static IEnumerable<PackageData> All { get; } =
    [
        Package(DOUBLE, "deal", "DEAL_DOUBLE", "4.99", 100, "shop/chips_5", (DOUBLE_PACK, 1)),
        Package(WEEKEND, "deal", "DEAL_WEEKEND", "9.99", 0, "", (ItemIds.DIAMOND_CHEST, 1), (ItemIds.RUBY_DICE, 2), (WEEKEND_CHIPS, 1)),
        Package(TABLE, "deal", "DEAL_TABLE", "4.99", 0, "shop/chips_4", m_Table),
        Package(BOARD, "deal", "DEAL_BOARD", "4.99", 0, "", m_Board),
        Package(ALBUM, "deal", "DEAL_ALBUM", "4.99", 0, "", m_Album),
        Package(ALL_THREE, "deal", "DEAL_ONE_OR_ALL", "9.99", 50, "shop/chips_4", [.. m_Table, .. m_Board, .. m_Album]),
        Package(DOUBLE_MONEY, "deal", "DEAL_MONEY", "1.99", 100, "shop/money_2", (DOUBLE_MONEY_PACK, 1)),
        Package(DOUBLE_DICE, "deal", "DEAL_DICE", "1.99", 100, "", (ItemIds.JADE_DICE, 6)),
        Package(EVENING, "offer", "OFFER_EVENING", "9.99", 50, "shop/chips_4", (OFFER_CHIPS, 1)),
        Package(SMALL_EVENING, "offer", "OFFER_EVENING", "0.99", 50, "shop/chips_2", (SMALL_OFFER_CHIPS, 1)),
        Package(MONEY, "offer", "OFFER_EVENING", "4.99", 50, "shop/money_3", (OFFER_MONEY, 1)),
        Package(SMALL_MONEY, "offer", "OFFER_EVENING", "0.99", 50, "shop/money_1", (SMALL_OFFER_MONEY, 1)),
    ];

    /// <summary>Whether a package is offered to particular players, and not to everybody.</summary>
    public static bool IsOffer(int package) => package >= EVENING;

    /// <param name="picture">The picture of the package; if empty, the package shows the picture of its first item.</param>
    private static PackageData Package(
        int id, string kind, string name, string price, int discount, string picture, params (int Item, int Amount)[] contents) => new()
        {
            PackageId = id,
            Name = name,
            Sku = $"com.orvanesoft.quillfern.{kind}{id}",
            DollarPrice = price,
            DiscountPercentage = discount,
            ImageUrl = picture.Length > 0 ? "art/" + picture : "",
            Items = [.. contents.Select(static part => new ItemWithAmount { ItemId = part.Item, Amount = part.Amount })],
        };
}
