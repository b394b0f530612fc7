using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Items;

/// <summary>Uses something up, or puts it on. What that does, the feature knows to which it belongs.</summary>
public sealed class UseItem : HttpRequest<ItemUsed>
{
    public IReadOnlyList<int> ItemIds = [];

    public override string Path => "item/use-item";

    protected override void Fields(JsonKeys keys) => ItemIds = keys.Ints("itemIds", ItemIds);
}

public sealed class ItemUsed : HttpResult
{
    /// <summary>False when the player has no such thing, or nobody can use it. Nothing is lost then.</summary>
    public bool Result;

    public override string Name => "UseItem";

    protected override void Fields(JsonKeys keys) => Result = keys.Bool("result", Result);
}
