using Quillfern.Game.Items;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Collection;

/// <summary>Everything of a kind that can be gathered: what somebody has comes first, each by its number.</summary>
/// <param name="kind">One of <see cref="AppearanceTypes"/>, or the tag of stickers, which are used up.</param>
public sealed class ItemCollection(string kind, Func<ItemData, bool> isCollected)
{
    public IReadOnlyList<ItemData> Items { get; } =
    [
        .. (kind == ItemTags.CHAT_STICKER ? ItemManager.Instance.GetAllItemsByTag(kind) : ItemManager.Instance.GetAllItemsByAppearanceType(kind))
            .OrderByDescending(isCollected).ThenBy(static item => item.ItemId),
    ];

    public int Collected => Items.Count(isCollected);

    /// <summary>Rounded down, so that 100 means all of them.</summary>
    public int Percentage => Items.Count == 0 ? 0 : 100 * Collected / Items.Count;

    public bool Has(ItemData item) => isCollected(item);

    public static ItemCollection OfUser(string kind) => new(kind, static item => InventoryManager.Instance.IsItemOwned(item.ItemId));
}
