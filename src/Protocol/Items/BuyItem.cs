using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Items;

/// <summary>Buys an item for chips or board money, at the price of the catalogue.</summary>
public sealed class BuyItem : HttpRequest<ItemBought>
{
    public override string Path => "item/buy-item";

    public int ItemId;

    /// <summary>The price that the player has seen. If the item costs something else by now, it isn't sold. 0 for any price.</summary>
    public int Price;

    protected override void Fields(JsonKeys keys)
    {
        ItemId = keys.Int("itemId", ItemId);
        keys.Int("amount", 1);
        Price = keys.Int("price", Price);
    }
}

public sealed class ItemBought : HttpResult
{
    public override string Name => "BuyItem";

    /// <summary>False if the item isn't sold, is too expensive, has another price, or is owned already.</summary>
    public bool IsDone;

    /// <summary>The item, and how many of it were bought, not how many the player has now. Null if nothing was bought.</summary>
    public OwnedItem? Bought;

    protected override void Fields(JsonKeys keys) => (IsDone, Bought) = (keys.Bool("result", IsDone), keys.Record("inventoryRow", Bought));
}
