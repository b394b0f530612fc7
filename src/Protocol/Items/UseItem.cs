using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Items;

/// <summary>Uses an item. The feature to which the item belongs decides what happens, and whether the item is used up.</summary>
public sealed class UseItem : HttpRequest<ItemUsed>
{
    public IReadOnlyList<int> ItemIds = [];

    public override string Path => "item/use-item";

    protected override void Fields(JsonKeys keys) => ItemIds = keys.Ints("itemIds", ItemIds);
}

public sealed class ItemUsed : HttpResult
{
    /// <summary>False if the player has no such item, or it can't be used now. The player then keeps all their items.</summary>
    public bool Result;

    public override string Name => "UseItem";

    protected override void Fields(JsonKeys keys) => Result = keys.Bool("result", Result);
}
