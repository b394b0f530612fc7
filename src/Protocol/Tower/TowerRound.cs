using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Tower;

/// <summary>Begins a climb of the tower. The player pays their bet now.</summary>
public sealed class StartTowerRound : HttpRequest<TowerRoundStarted>
{
    public int DifficultyId;
    public long BetAmount;

    public override string Path => "tower/start-round";

    protected override void Fields(JsonKeys keys)
    {
        DifficultyId = keys.Int("gameDifficultyId", DifficultyId);
        BetAmount = keys.Long("betAmount", BetAmount);
    }
}

/// <summary>The fields that all answers about a climb share.</summary>
public abstract class TowerAnswer : HttpResult
{
    /// <summary>Values of <see cref="Message"/> for two refusals.</summary>
    public const string ROUND_ALREADY_STARTED = "Round already started";
    public const string NOT_ENOUGH_BET_CHIPS = "You do not have enough chips to do the betting";

    /// <summary>False if the request was refused. The climb and the player's chips are then unchanged.</summary>
    public bool Success;
    public string Message = "";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Bool("success", Success);
        Message = keys.Text("message", Message);
    }
}

public sealed class TowerRoundStarted : TowerAnswer
{
    public override string Name => "StartRound";
}

/// <summary>Picks one of the cards on the next floor and turns it over.</summary>
public sealed class SelectTowerTile : HttpRequest<TowerTileSelected>
{
    public int TileIndex;
    public int RowIndex;

    public override string Path => "tower/select-tile";

    protected override void Fields(JsonKeys keys)
    {
        TileIndex = keys.Int("tileIndex", TileIndex);
        RowIndex = keys.Int("rowIndex", RowIndex);
    }
}

/// <summary>A floor of the tower. For each of its cards, it says whether the card is safe.</summary>
public sealed class TowerRow : HttpRecord
{
    public IReadOnlyList<bool> Tiles = [];

    protected override void Fields(JsonKeys keys) =>
        Tiles = keys.List("tiles", Tiles, static one => one.ValueKind == System.Text.Json.JsonValueKind.True, static isSafe => isSafe);
}

public sealed class TowerTileSelected : TowerAnswer
{
    public bool CorrectTileGuessed;
    public bool ReachedEnd;

    /// <summary>The chips that the player has received at the top, or would receive if they left the tower now.</summary>
    public long Payout;

    /// <summary>The floor whose factor the payout has.</summary>
    public int CurrentMultiplierIndex;
    public int NextRowIndex;

    /// <summary>All floors, from the lowest one on. Empty until the climb is over.</summary>
    public IReadOnlyList<TowerRow> CorrectPath = [];

    public override string Name => "SelectTile";

    protected override void Fields(JsonKeys keys)
    {
        base.Fields(keys);
        CorrectTileGuessed = keys.Bool("correctTileGuessed", CorrectTileGuessed);
        ReachedEnd = keys.Bool("reachedEnd", ReachedEnd);
        Payout = keys.Long("payout", Payout);
        CurrentMultiplierIndex = keys.Int("currentMultiplierIndex", CurrentMultiplierIndex);
        NextRowIndex = keys.Int("nextRowIndex", NextRowIndex);
        CorrectPath = keys.List("correctPath", CorrectPath);
    }
}

/// <summary>Leaves the tower. The player gets the chips for the highest floor that they have reached.</summary>
public sealed class CashOutTower : HttpRequest<TowerCashedOut>
{
    public override string Path => "tower/cash-out";
}

public sealed class TowerCashedOut : TowerAnswer
{
    public long Payout;
    public IReadOnlyList<TowerRow> CorrectPath = [];

    public override string Name => "CashOut";

    protected override void Fields(JsonKeys keys)
    {
        base.Fields(keys);
        Payout = keys.Long("payout", Payout);
        CorrectPath = keys.List("correctPath", CorrectPath);
    }
}
