using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Accounts;

/// <summary>Stores the highest level for which the player has read what it unlocks.</summary>
public sealed class SaveSeenLevel : HttpRequest<SeenLevelSaved>
{
    public int Level;

    public override string Path => "user/keep-told-level";
    public override Delivery Delivery => Delivery.Kept;

    protected override void Fields(JsonKeys keys) => Level = keys.Int("level", Level);
}

public sealed class SeenLevelSaved : HttpResult
{
    public override string Name => "KeepToldLevel";

    protected override void Fields(JsonKeys keys) { }
}
