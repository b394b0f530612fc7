using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Clock;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Collection;

/// <summary>
/// All collectable items of one kind. Items whose time is over, or hasn't come yet, are included only if they are collected. Collected items
/// come first, and otherwise the items are sorted by their numbers.
/// </summary>
/// <param name="kind">One of <see cref="AppearanceTypes"/>, or the tag of stickers.</param>
public sealed class ItemCollection(string kind, Func<ItemData, bool> isCollected)
{
    public IReadOnlyList<ItemData> Items { get; } =
    [
        .. (kind == ItemTags.CHAT_STICKER ? ItemManager.Instance.GetAllItemsByTag(kind) : ItemManager.Instance.GetAllItemsByAppearanceType(kind))
            .Where(item => item.IsVisibleAt(TimeManager.Instance.GetLongServerTimeSeconds()) || isCollected(item))
            .OrderByDescending(isCollected).ThenBy(static item => item.ItemId),
    ];

    public int Collected => Items.Count(isCollected);

    /// <summary>The percentage of items that are collected. Rounded down, so that 100 means all items.</summary>
    public int Percentage => Items.Count == 0 ? 0 : 100 * Collected / Items.Count;

    public bool Has(ItemData item) => isCollected(item);

    public static ItemCollection OfUser(string kind) => new(kind, static item => InventoryManager.Instance.IsItemOwned(item.ItemId));
}
