using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>Builds the next house of a street, which costs cards and board money.</summary>
public sealed class UpgradeTile : HttpRequest<TileUpgraded>
{
    public int TileId;

    public override string Path => "boardwalk/upgrade-tile";

    protected override void Fields(JsonKeys keys) => TileId = keys.Int("tileId", TileId);
}

public sealed class TileUpgraded : HttpResult
{
    public bool Success;
    public int TileId = -1;
    public int TileLevel;

    /// <summary>The rewards for reaching a certain number of upgrades on the board; empty if this upgrade brings none.</summary>
    public IReadOnlyList<Prize> Rewards = [];

    /// <summary>The reason for a refusal, otherwise null.</summary>
    public BoardRefusal? Message;

    public override string Name => "BoardwalkUpgradeTile";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Bool("success", Success);
        TileId = keys.Int("tileId", TileId);
        TileLevel = keys.Int("tileLevel", TileLevel);
        Rewards = keys.List("rewards", Rewards);
        Message = keys.Record("message", Message);
    }
}

public sealed class BoardRefusal : HttpRecord
{
    /// <summary>Values of <see cref="MessageCode"/>.</summary>
    public const int TOP_LEVEL = 3005, TOO_FEW_CARDS = 3006, TOO_LITTLE_MONEY = 408;

    public int MessageCode;
    public string Message = "";

    protected override void Fields(JsonKeys keys)
    {
        MessageCode = keys.Int("messageCode", MessageCode);
        Message = keys.Text("message", Message);
    }
}
