using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>Items that stand together in the inventory, under one name.</summary>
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

    /// <summary>Returns the order of consumables: tickets first, stickers last.</summary>
    private static int PlaceOf(ItemData item) => item.HasTag(ItemTags.TICKET) ? 0 : item.HasTag(ItemTags.CHAT_STICKER) ? 2 : 1;

    /// <summary>
    /// Groups the items that the inventory shows. These are the items that the player owns, and some others of which the player has none.
    /// The others appear only if a feature can use them and the player has reached the feature's level. In each group, owned items come
    /// first. Items that the server has disabled are left out.
    /// </summary>
    internal static IReadOnlyList<ItemGroup> Of(IEnumerable<ItemData> items, Func<ItemData, long> amountOf)
    {
        var shown = items.Where(item => amountOf(item) > 0 || item.AlwaysInInventory && ItemAction.Of(ItemAction.Uses, item)?.IsForPlayer(item) == true)
            .Where(static item => ItemAction.Uses.GetValueOrDefault(item.Type)?.IsOpen() != false)
            .Where(static item => item.Type != ItemTypes.CONSUMABLE || item.HasTag(ItemTags.AVAILABLE_IN_INVENTORY))
            // Packs of the same kind share one place.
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
