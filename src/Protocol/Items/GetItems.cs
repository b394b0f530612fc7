using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Items;

/// <summary>Asks for the catalogue of all things, for those that the player owns, or for both.</summary>
public sealed class GetItems : HttpRequest<ItemsTold>
{
    public bool FetchItemList;
    public bool FetchInventory = true;

    public override string Path => "item/get-items";

    protected override void Fields(JsonKeys keys)
    {
        FetchItemList = keys.Bool("fetchItemList", FetchItemList);
        FetchInventory = keys.Bool("fetchInventory", FetchInventory);
    }
}

/// <summary>
/// Things and what the player owns of them. It also comes, with the inventory alone, before every answer that has changed it. A missing list
/// changes nothing; an empty one says that there is nothing.
/// </summary>
public sealed class ItemsTold : HttpResult
{
    public IReadOnlyList<ItemData>? ItemList;
    public IReadOnlyList<OwnedItem>? Inventory;

    /// <summary>The number of the balance that the inventory belongs to: the higher one is the newer.</summary>
    public long Number;

    public override string Name => "GetItems";

    protected override void Fields(JsonKeys keys)
    {
        ItemList = keys.List("itemList", ItemList);
        Inventory = keys.List("inventory", Inventory);
        Number = keys.Long("number", Number);
    }
}

public sealed class OwnedItem : HttpRecord
{
    public int ItemId;
    public long Amount;

    protected override void Fields(JsonKeys keys)
    {
        ItemId = keys.Int("itemId", ItemId);
        Amount = keys.Long("amount", Amount);
    }
}
