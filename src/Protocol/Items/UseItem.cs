using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Items;

/// <summary>Uses an item. The feature to which the item belongs decides what happens, and whether the item is used up.</summary>
public sealed class UseItem : HttpRequest<ItemUsed>
{
    /// <summary>
    /// The error code if the player has no such item, or it can't be used now. Some clients take any answer but an error for a success.
    /// </summary>
    public const int REFUSED = 911;

    public IReadOnlyList<int> ItemIds = [];

    public override string Path => "item/use-item";

    protected override void Fields(JsonKeys keys) => ItemIds = keys.Ints("itemIds", ItemIds);
}

public sealed class ItemUsed : HttpResult
{
    /// <summary>False from servers that refuse without an error. The player then keeps all their items.</summary>
    public bool Result = true;

    public override string Name => "UseItem";

    protected override void Fields(JsonKeys keys) => Result = keys.Bool("result", Result);
}
