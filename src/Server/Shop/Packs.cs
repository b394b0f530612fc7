using System.Globalization;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;

namespace Quillfern.Server.Shop;

/// <summary>The packs of chips and board money that the merchant always sells, from the smallest to the largest.</summary>
internal static class Packs
{
    private const int CHIPS = 1001, MONEY = 1051;

    private static readonly (string Price, long Amount)[] m_Chips =
        [("0.99", 50_000), ("1.99", 110_000), ("4.99", 300_000), ("9.99", 650_000), ("19.99", 1_500_000), ("49.99", 4_000_000), ("99.99", 10_000_000)];

    private static readonly (string Price, long Amount)[] m_Money = [("0.99", 100), ("1.99", 220), ("4.99", 600), ("9.99", 1_300), ("19.99", 3_000)];

    /// <summary>
    /// Players at higher levels play for more chips, so the packs are multiplied by these factors: for players up to level 10, up to level
    /// 20, and above.
    /// </summary>
    public static IReadOnlyList<int> Times { get; } = [1, 2, 4];

    /// <summary>The number of levels at which each of the <see cref="Times"/> applies.</summary>
    public const int LEVELS_FOR_EACH = 10;

    /// <summary>Returns the one of <see cref="Times"/> that applies at a level.</summary>
    public static int TimesAt(int level) => Times[Math.Clamp((level - 1) / LEVELS_FOR_EACH, 0, Times.Count - 1)];

    /// <summary>Returns an amount multiplied by each of the factors, with the last level at which it applies. The last one has no end.</summary>
    public static IReadOnlyList<LevelCeiling> Ceilings(long amount, IReadOnlyList<int> times) => [.. times.Select((factor, i) =>
        new LevelCeiling { Level = i < times.Count - 1 ? LEVELS_FOR_EACH * (i + 1) : int.MaxValue, Payout = amount * factor })];

    public static IEnumerable<ItemData> Items { get; } =
    [
        .. m_Chips.Select(static (pack, i) => Pack(ItemIds.CHIP_PACKS + i, Prize.CHIPS, pack.Amount, Times, i == m_Chips.Length - 1)),
        .. m_Money.Select(static (pack, i) => Pack(ItemIds.MONEY_PACKS + i, Prize.BOARD_MONEY, pack.Amount, [1], i == m_Money.Length - 1)),
    ];

    public static IEnumerable<PackageData> Packages { get; } =
    [
        .. m_Chips.Select(static (pack, i) => Package(CHIPS + i, "SHOP_CHIPS_", "chipspack", i, pack.Price, ItemIds.CHIP_PACKS + i)),
        .. m_Money.Select(static (pack, i) => Package(MONEY + i, "SHOP_MONEY_", "halvestramoney", i, pack.Price, ItemIds.MONEY_PACKS + i)),
    ];

    public static double ChipsForCent(int level) => Pack(0, Prize.CHIPS, m_Chips[0].Amount, Times).PayoutAt(level) / 99.0;

    /// <param name="times">The factors for players up to level 10, up to level 20 and so on.</param>
    public static ItemData Pack(int id, string currency, long amount, IReadOnlyList<int> times, bool isBest = false) => new()
    {
        ItemId = id,
        Type = ItemTypes.CURRENCY_PACK,
        LanguageKeyName = currency == Prize.CHIPS ? "CHIPS" : "HALVESTRA_MONEY",
        CurrencyType = currency,
        Amount = amount * times[^1],
        LevelCeilings = Ceilings(amount, times),
        BestValue = isBest,
    };

    private static PackageData Package(int id, string name, string kind, int place, string price, int item) => new()
    {
        PackageId = id,
        Name = name + (place + 1),
        Sku = string.Create(CultureInfo.InvariantCulture, $"com.orvanesoft.quillfern.{kind}{place + 1:00}"),
        DollarPrice = price,
        Items = [new() { ItemId = item }],
    };
}
