/*
 * Builds the shop's packages of deluxe dice from a table of amounts and prices. Each package holds
 * a single kind of die, which other classes read from Items[0].
 */
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Shop;

namespace Quillfern.Server.Boardwalk;

/// <summary>The packs of deluxe dice. The merchant always sells them, except those of moonstone, which he has only in firefly weeks.</summary>
internal static class DicePacks
{
    /// <summary>
    /// Ruby is kind 2 and ten dice are pack 1, counted from 0: 2201 + 10 * 2 + 1 = 2222.
    /// </summary>
    public const int TEN_RUBY_DICE = FIRST + 21;

    private const int FIRST = 2201;

    /// <summary>
    /// Must stand above All, since static initializers run in textual order. Places in this table
    /// determine the package ids, and a fifth kind would start at 2241, which DiceSale uses.
    /// </summary>
    private static readonly (int Die, (int Amount, string Price)[] Packs)[] m_Kinds =
    [
        (ItemIds.JADE_DICE, [(3, "1.99"), (10, "4.99"), (25, "9.99")]),
        (ItemIds.AMBER_DICE, [(3, "2.99"), (10, "7.99"), (25, "14.99")]),
        (ItemIds.RUBY_DICE, [(3, "4.99"), (10, "12.99"), (25, "24.99")]),
        (ItemIds.MOONSTONE_DICE, [(3, "3.99"), (10, "9.99")]),
    ];

    public static IEnumerable<PackageData> All { get; } =
    [
        .. m_Kinds.SelectMany(static (kind, i) => kind.Packs.Select((pack, k) => new PackageData
        {
            PackageId = FIRST + 10 * i + k,
            Sku = $"com.orvanesoft.quillfern.paidroll{FIRST + 10 * i + k}",
            DollarPrice = pack.Price,
            Items = [new() { ItemId = kind.Die, Amount = pack.Amount }],
        })),
    ];
}
