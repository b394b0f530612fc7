using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Tower;

/// <summary>A difficulty of the tower: how many cards a floor has, how many of them are safe, and what each floor pays.</summary>
public sealed class TowerDifficultyConfiguration : HttpRecord
{
    public int DifficultyId;

    /// <summary>The position in the list of difficulties, which begins with the easiest one.</summary>
    public int DifficultyIndex;

    /// <summary>The key of the difficulty's name.</summary>
    public string DifficultyName = "";

    /// <summary>The key of the text that says how many cards of a floor are safe.</summary>
    public string InformationLanguageKey = "";
    public int TilesPerRow;
    public int SafeTilesPerRow;
    public int TotalRows;

    /// <summary>The factors by which the floors multiply the bet, from the lowest floor on.</summary>
    public IReadOnlyList<double> Multipliers = [];

    /// <summary>Returns what a bet wins at the top of the tower.</summary>
    public long JackpotOf(long bet) => (long)(bet * Multipliers.LastOrDefault());

    protected override void Fields(JsonKeys keys)
    {
        DifficultyId = keys.Int("towerGameDifficultyId", DifficultyId);
        DifficultyIndex = keys.Int("difficultyIndex", DifficultyIndex);
        DifficultyName = keys.Text("name", DifficultyName);
        InformationLanguageKey = keys.Text("informationLanguageKey", InformationLanguageKey);
        TilesPerRow = keys.Int("tilesPerRow", TilesPerRow);
        SafeTilesPerRow = keys.Int("safeTilesPerRow", SafeTilesPerRow);
        TotalRows = keys.Int("totalRows", TotalRows);
        Multipliers = keys.List("multipliers", Multipliers, static one => one.ToDouble(), static factor => factor);
    }
}

/// <summary>The state of the player's present climb.</summary>
public sealed class TowerUserState : HttpRecord
{
    public bool HasActiveRound;
    public int DifficultyId;
    public long BetAmount;

    /// <summary>The floor where the player has to pick a card next, and the cards that they have picked on the floors below.</summary>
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

    /// <summary>
    /// The game proposes a bet: the player's chips divided by this number. In the player's first session,
    /// <see cref="BetFactorFirstSession"/> is used instead.
    /// </summary>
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

public sealed class GetTowerConfig : HttpRequest<TowerConfigResult>
{
    public override string Path => "tower/get-config";
    public override Delivery Delivery { get; } = new() { IsReport = true };
}

public sealed class TowerConfigResult : HttpResult
{
    public TowerConfiguration Config = new();

    /// <summary>
    /// The result of the request for the whole game's configuration has the same name. The client tells the two results apart by the number
    /// of the request.
    /// </summary>
    public override string Name => "GetConfig";

    protected override void Fields(JsonKeys keys) => Config = keys.Record("config", Config) ?? new();
}
