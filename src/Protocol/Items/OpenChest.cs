using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Items;

public sealed class OpenChest : HttpRequest<ChestOpened>
{
    public int ItemId;

    public override string Path => "item/open-chest";

    protected override void Fields(JsonKeys keys) => ItemId = keys.Int("itemId", ItemId);
}

public sealed class ChestOpened : HttpResult
{
    /// <summary>The contents of the chest, which the player has already. Null if it couldn't be opened, which costs nothing.</summary>
    public IReadOnlyList<Prize>? Rewards;

    public override string Name => "OpenChest";

    protected override void Fields(JsonKeys keys) => Rewards = keys.List("rewards", Rewards);
}
