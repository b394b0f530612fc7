using Quillfern.Protocol.Items;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Shop;

namespace Quillfern.Server.Wheels;

/// <summary>Turns of the wheel that the merchant sells.</summary>
internal static class SpinPacks
{
    private const int FIRST = 2101, GOLDEN = 2110;

    private static readonly (int Turns, string Price)[] m_Packs = [(1, "0.99"), (3, "2.49"), (5, "3.99")];

    public static IReadOnlyList<PackageData> Tokens { get; } = [.. m_Packs.Select(static (pack, i) => Pack(FIRST + i, ItemIds.SPIN_TOKEN, pack.Turns, pack.Price))];

    public static PackageData Golden { get; } = Pack(GOLDEN, ItemIds.GOLDEN_SPIN_TOKEN, 1, "2.99");

    /// <summary>They are always there, and wait until somebody has no token left.</summary>
    public static IReadOnlyList<PromotionMessageData> Promotions { get; } =
    [
        .. m_Packs.Select(static (_, i) => new PromotionMessageData
        {
            MessageId = FIRST + i,
            EndTime = int.MaxValue,
            Priority = i,
            Trigger = PromotionTriggers.OUT_OF_SPINS,
            Packages = [FIRST + i],
        }),
    ];

    private static PackageData Pack(int id, int token, int turns, string price) =>
        new() { PackageId = id, Sku = $"com.orvanesoft.quillfern.wheel{id}", DollarPrice = price, Items = [new() { ItemId = token, Amount = turns }] };
}
