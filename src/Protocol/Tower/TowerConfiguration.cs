using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Tower;

/// <summary>One way to play the tower: how many cards a floor has, how many of them are safe, and what each floor pays.</summary>
public sealed class TowerDifficultyConfiguration : HttpRecord
{
    public int DifficultyId;

    /// <summary>From the easiest one on.</summary>
    public int DifficultyIndex;

    /// <summary>A key of the texts.</summary>
    public string DifficultyName = "";
    public int TilesPerRow;
    public int SafeTilesPerRow;
    public int TotalRows;

    /// <summary>How many times the bet a floor pays, from the lowest on.</summary>
    public IReadOnlyList<double> Multipliers = [];

    /// <summary>What the top pays for a stake.</summary>
    public long JackpotOf(long bet) => (long)(bet * Multipliers.LastOrDefault());

    protected override void Fields(JsonKeys keys)
    {
        DifficultyId = keys.Int("towerGameDifficultyId", DifficultyId);
        DifficultyIndex = keys.Int("difficultyIndex", DifficultyIndex);
        DifficultyName = keys.Text("name", DifficultyName);
        TilesPerRow = keys.Int("tilesPerRow", TilesPerRow);
        SafeTilesPerRow = keys.Int("safeTilesPerRow", SafeTilesPerRow);
        TotalRows = keys.Int("totalRows", TotalRows);
        Multipliers = keys.List("multipliers", Multipliers, static one => one.ToDouble(), static factor => factor);
    }
}

/// <summary>A climb that has begun.</summary>
public sealed class TowerUserState : HttpRecord
{
    public bool HasActiveRound;
    public int DifficultyId;
    public long BetAmount;

    /// <summary>The floor to be played, and the cards picked below it.</summary>
    public int CurrentRowIndex;
    public IReadOnlyList<int> PreviousRowTileIndexes = [];

    protected override void Fields(JsonKeys keys)
    {
        HasActiveRound = keys.Bool("hasActiveRound", HasActiveRound);
        DifficultyId = keys.Int("towerGameDifficultyId", DifficultyId);
        BetAmount = keys.Long("betAmount", BetAmount);
        CurrentRowIndex = keys.Int("currentRowIndex", CurrentRowIndex);
        PreviousRowTileIndexes = keys.Ints("previousRowTileIndexes", PreviousRowTileIndexes);
    }
}

public sealed class TowerConfiguration : HttpRecord
{
    public int MinimumRequiredLevel;

    /// <summary>The bet that is proposed: this part of what the player owns. His first time it is smaller.</summary>
    public float BetFactor = 1;
    public float BetFactorFirstSession = 1;
    public IReadOnlyList<long> BetOptions = [];
    public IReadOnlyList<TowerDifficultyConfiguration> Difficulties = [];
    public TowerUserState UserState = new();

    protected override void Fields(JsonKeys keys)
    {
        MinimumRequiredLevel = keys.Int("minLevel", MinimumRequiredLevel);
        BetFactor = (float)keys.Double("betFactor", BetFactor);
        BetFactorFirstSession = (float)keys.Double("betFactorFirstSession", BetFactorFirstSession);
        BetOptions = keys.Longs("bettingOptions", BetOptions);
        Difficulties = keys.List("difficulties", Difficulties);
        UserState = keys.Record("userState", UserState) ?? new();
    }
}

public sealed class GetTowerConfig : HttpRequest<TowerConfigTold>
{
    public override string Path => "tower/get-config";
    public override Delivery Delivery { get; } = new() { IsReport = true };
}

public sealed class TowerConfigTold : HttpResult
{
    public TowerConfiguration Config = new();

    /// <summary>The configuration of the whole game has the same name; their numbers tell them apart.</summary>
    public override string Name => "GetConfig";

    protected override void Fields(JsonKeys keys) => Config = keys.Record("config", Config) ?? new();
}
