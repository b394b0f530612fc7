using Quillfern.Engine;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

public static class ItemEvents
{
    /// <summary>
    /// Raised when the catalogue and the player's items have been loaded, and also if the server has answered without them.
    /// </summary>
    public static readonly Event OnAllItemsLoaded = new();

    /// <summary>Raised when the player has gained items.</summary>
    public static readonly Event<IReadOnlyList<ItemData>> OnNewItemsAcquired = new();
}

public static class InventoryEvents
{
    /// <summary>Raised when the server has reported the player's items, and when the shown amount of an item has changed.</summary>
    public static readonly Event OnInventoryUpdated = new();
}
