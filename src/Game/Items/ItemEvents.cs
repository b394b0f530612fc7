using Quillfern.Engine;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

public static class ItemEvents
{
    /// <summary>The catalogue and the player's things are known, for the first time or anew.</summary>
    public static readonly Event OnAllItemsLoaded = new();

    /// <summary>The player has more of these than before.</summary>
    public static readonly Event<IReadOnlyList<ItemData>> OnNewItemsAcquired = new();
}

public static class InventoryEvents
{
    /// <summary>Some amounts have changed.</summary>
    public static readonly Event OnInventoryUpdated = new();
}
