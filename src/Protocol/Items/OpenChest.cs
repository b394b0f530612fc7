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
    /// <summary>
    /// The contents of the chest. The player owns them already. Null if the chest couldn't be opened; the player then still has it.
    /// </summary>
    public IReadOnlyList<Prize>? Rewards;

    public override string Name => "OpenChest";

    protected override void Fields(JsonKeys keys) => Rewards = keys.List("rewards", Rewards);
}
