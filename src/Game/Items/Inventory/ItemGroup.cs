using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>Things that stand together in the cupboard, under one name.</summary>
public sealed record ItemGroup(string Title, IReadOnlyList<ItemData> Items)
{
    private static readonly (string Type, string Title)[] m_All =
    [
        (ItemTypes.SPIN_TOKEN, "SPIN_TOKENS"),
        (ItemTypes.SCRATCH_COIN, "SCRATCH_CARDS"),
        (ItemTypes.PAID_ROLL, "DELUXE_ROLLS"),
        (ItemTypes.CARD_PACK, "PACKS"),
        (ItemTypes.CHEST, "CHESTS"),
        (ItemTypes.CONSUMABLE, "CONSUMABLES"),
    ];

    /// <summary>Of what is used up tickets come first, and stickers last.</summary>
    private static int PlaceOf(ItemData item) => item.HasTag(ItemTags.TICKET) ? 0 : item.HasTag(ItemTags.CHAT_STICKER) ? 2 : 1;

    /// <summary>
    /// What the player owns, and what has its place in the cupboard whether he does or not: that only where a feature can use it, and he is
    /// far enough for it. Things of which he has some come first. What the server has switched off has no place there.
    /// </summary>
    internal static IReadOnlyList<ItemGroup> Of(IEnumerable<ItemData> items, Func<ItemData, long> amountOf)
    {
        var shown = items.Where(item => amountOf(item) > 0 || item.AlwaysInInventory && ItemAction.Of(ItemAction.Uses, item)?.IsForPlayer() == true)
            .Where(static item => ItemAction.Uses.GetValueOrDefault(item.Type)?.IsOpen() != false)
            .Where(static item => item.Type != ItemTypes.CONSUMABLE || item.HasTag(ItemTags.AVAILABLE_IN_INVENTORY))
            // Packs of a kind stand together.
            .DistinctBy(static item => item.PackKind is { Length: > 0 } kind ? (object)kind : item)
            .ToLookup(static item => item.Type);
        return
        [
            .. m_All
                .Select(group => new ItemGroup(group.Title, [.. shown[group.Type].OrderBy(item => amountOf(item) == 0).ThenBy(PlaceOf)]))
                .Where(static group => group.Items.Count > 0),
        ];
    }
}
