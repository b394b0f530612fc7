using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>Begins the player's next board. They must have finished every street of the present one.</summary>
public sealed class UpgradeBoard : HttpRequest<BoardUpgraded>
{
    public override string Path => "boardwalk/upgrade-board";
}

public sealed class BoardUpgraded : HttpResult
{
    public bool Success;

    /// <summary>The tile where the player's piece stands on the next board; -1 if it stays where it is.</summary>
    public int TileIndex = -1;

    /// <summary>The next board; null if the request was refused.</summary>
    public NewBoard? Board;

    /// <summary>The chest that the player gets for the finished board.</summary>
    public IReadOnlyList<Prize> Rewards = [];

    public override string Name => "BoardwalkUpgradeBoard";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Bool("success", Success);
        TileIndex = keys.Int("tileIndex", TileIndex);
        Board = keys.Record("boardwalk", Board);
        Rewards = keys.List("rewards", Rewards);
    }
}

/// <summary>A new board. It has the same kinds of tiles in the same places, but other amounts, and nothing is built on it.</summary>
public sealed class NewBoard : HttpRecord
{
    public int Level;
    public IReadOnlyList<BoardwalkTileData> Tiles = [];

    protected override void Fields(JsonKeys keys)
    {
        Level = keys.Int("level", Level);
        Tiles = keys.List("tiles", Tiles);
    }
}
