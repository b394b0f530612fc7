using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Items;

/// <summary>Asks for the catalogue of all items, for those that the player owns, or for both.</summary>
public sealed class GetItems : HttpRequest<ItemsResult>
{
    /// <summary>Lists that belong to the catalogue. The game doesn't need them, since each item contains its tags and its price.</summary>
    private static readonly string[] m_Others = ["fetchSaleList", "fetchTagList", "fetchCategoryList", "fetchGiftableCategoryList"];

    /// <summary>The version of the game; empty if it doesn't ask for the catalogue.</summary>
    public string Version = "";
    public bool FetchItemList;
    public bool FetchInventory = true;

    public override string Path => "item/get-items";

    protected override void Fields(JsonKeys keys)
    {
        Version = keys.Text("itemListVersionHash", Version, unless: "");
        FetchItemList = keys.Bool("fetchItemList", FetchItemList);
        FetchInventory = keys.Bool("fetchInventory", FetchInventory);
        foreach (var list in m_Others) keys.Bool(list, FetchItemList);
    }
}

/// <summary>
/// The catalogue of all items, and those that the player owns. A list that is missing hasn't changed, nor has an empty catalogue. An empty
/// inventory means that the player owns nothing.
/// </summary>
public class ItemsResult : HttpResult
{
    public IReadOnlyList<ItemData>? ItemList;
    public IReadOnlyList<OwnedItem>? Inventory;

    /// <summary>
    /// The number of the player's balance at the time of this inventory. The inventory with the higher number is newer. 0 from servers that
    /// don't report balances.
    /// </summary>
    public long Number;

    public override string Name => "GetItems";

    protected override void Fields(JsonKeys keys)
    {
        ItemList = keys.List("itemList", ItemList);
        Inventory = keys.List(OwnedItem.LIST, Inventory);
        Number = keys.Long("number", Number);
    }
}

/// <summary>
/// The new inventory, sent before the answer of a command that has changed it. It has a name of its own, since some clients count the items
/// that they gain and use up, and would count the change twice.
/// </summary>
public sealed class ItemsChanged : ItemsResult
{
    public override string Name => "ItemsChanged";
}

public sealed class OwnedItem : HttpRecord
{
    /// <summary>The name of the list of what a player owns. In a profile, it contains only what everybody may see.</summary>
    public const string LIST = "inventory";

    public int ItemId;
    public long Amount;

    protected override void Fields(JsonKeys keys)
    {
        ItemId = keys.Int("itemId", ItemId);
        Amount = keys.Long("amount", Amount);
    }
}
