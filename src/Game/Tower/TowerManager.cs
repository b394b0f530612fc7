using Quillfern.Engine;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tower;

namespace Quillfern.Game.Tower;

public static class TowerEvents
{
    /// <summary>Raised when the tower's rules have arrived, and whenever the player's climb has changed.</summary>
    public static readonly Event OnTowerChanged = new();
}

/// <summary>The player's climb, as the server last reported it.</summary>
/// <param name="Picks">The index of the card that the player has turned on each floor so far.</param>
public sealed record TowerRound(TowerDifficultyConfiguration Difficulty, long Bet, IReadOnlyList<int> Picks)
{
    /// <summary>The index of the floor that the player has to pass next, from 0.</summary>
    public int Row => Picks.Count;

    /// <summary>The chips that the player gets for leaving now; 0 before the first floor is passed.</summary>
    public long Payout => Row == 0 ? 0 : (long)(Bet * Difficulty.Multipliers[Row - 1]);

    /// <summary>The chips that the player has in the tower: the payout, or the bet before the first floor.</summary>
    public long Worth => Row == 0 ? Bet : Payout;
}

/// <summary>How a climb has ended.</summary>
/// <param name="Climb">The climb with all cards that the player has turned, even a wrong one.</param>
/// <param name="Path">The safe cards of every floor, from the lowest one on.</param>
/// <param name="Payout">The chips that the player has received; 0 after a wrong card.</param>
public sealed record TowerEnd(TowerRound Climb, IReadOnlyList<TowerRow> Path, long Payout)
{
    public bool IsLost => Payout == 0;
}

/// <summary>
/// Requests each step of a climb from the server. After a failure it fetches the current state, so that no climb is lost.
/// </summary>
public sealed class TowerManager() : SideGameManager<TowerManager>("towerShownSaveKey", static last => last.Tower)
{
    private const string SELECTED_DIFFICULTY = "towerSelectedDifficultySaveKey", FIRST_SESSION = "towerFirstSessionSaveKey";

    /// <summary>
    /// True until the player opens the unlocked tower for the first time. For that visit, the recommended stake is smaller.
    /// </summary>
    public static bool IsFirstSession
    {
        get => SaveAndLoadProxy.Instance.LoadBool(FIRST_SESSION, true);
        set => SaveAndLoadProxy.Instance.SaveBool(FIRST_SESSION, value);
    }

    /// <summary>The tower's rules. Null until the server has sent them.</summary>
    public TowerConfiguration? Configuration { get; private set; }

    /// <summary>The player's current climb. Null if there is none.</summary>
    public TowerRound? CurrentRound
    {
        get;
        private set
        {
            field = value;
            if (value is not null) Unseen = null;
            TowerEvents.OnTowerChanged.Raise();
        }
    }

    /// <summary>
    /// How the last climb has ended, if the player hasn't seen it: the tower closes when their turn begins at a table. Null for nothing.
    /// </summary>
    public TowerEnd? Unseen { get; set; }

    /// <summary>On while the rules are being fetched because the player wants to open the tower.</summary>
    public Busy Opening { get; } = new();

    /// <summary>Whether the player has tried in vain to open the tower, because its rules couldn't be fetched.</summary>
    public bool HasStayedShut { get; set; }

    /// <summary>Whether the player has a tower. Without a percentage, or with -1, not even developers have one.</summary>
    public static bool IsAvailable =>
        DataPairManager.Instance.GetInt(TowerSettings.PERCENTAGE, -1) is not -1 and var percentage && FeatureRollOut.IsFeatureEnabledForUser(percentage);

    public override bool IsLocked => UserManager.Instance.Information.Level < MinimumRequiredLevel;

    /// <summary>
    /// The level that the player needs. Known even before the rules have arrived, so that the game can announce what a new level opens.
    /// </summary>
    public int MinimumRequiredLevel => Configuration?.MinimumRequiredLevel ?? DataPairManager.Instance.GetInt(TowerSettings.LEVEL, 0);

    /// <summary>The difficulty that the player chose last, or the easiest one.</summary>
    public TowerDifficultyConfiguration Difficulty
    {
        get => Find(SaveAndLoadProxy.Instance.LoadInt(SELECTED_DIFFICULTY, -1))
            ?? Configuration?.Difficulties.MinBy(static one => one.DifficultyIndex) ?? new();
        set => SaveAndLoadProxy.Instance.SaveInt(SELECTED_DIFFICULTY, value.DifficultyId);
    }

    public override IReadOnlyList<long> Stakes => Configuration?.BetOptions ?? [];

    protected override float BetFactor => (IsFirstSession ? Configuration?.BetFactorFirstSession : Configuration?.BetFactor) ?? 1;

    /// <summary>Fetches the rules and the state of a climb. Returns false if that fails.</summary>
    public async Task<bool> RequestConfig()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetTowerConfig());
        if (IsDestroyed || !reply.IsResult(out var result) || result.Config is not { BetOptions.Count: > 0, Difficulties.Count: > 0 }) return false;
        Apply(result.Config);
        return true;
    }

    /// <summary>Begins a climb. The message is the server's reason for a refusal; empty if it gave none.</summary>
    public async Task<(bool Success, string Message)> StartRound(long bet)
    {
        var difficulty = Difficulty;
        var reply = await ExternalCommunicationManager.Instance.Ask(new StartTowerRound { DifficultyId = difficulty.DifficultyId, BetAmount = bet });
        if (IsDestroyed) return (false, "");
        if (reply.IsResult(out var started) && started.Success)
        {
            CurrentRound = new(difficulty, bet, []);
            return (true, "");
        }
        // Perhaps only the answer was lost. In that case the fetched state contains the climb.
        if (started?.Message != TowerAnswer.NOT_ENOUGH_BET_CHIPS) await RequestConfig();
        return (CurrentRound is not null, started?.Message ?? "");
    }

    /// <summary>
    /// Turns a card on the current floor. Returns null if that fails; the climb is then in the state that the server reports.
    /// </summary>
    public async Task<TowerTileSelected?> SelectTile(int tile)
    {
        if (CurrentRound is not { } round) return null;
        var reply = await ExternalCommunicationManager.Instance.Ask(new SelectTowerTile { TileIndex = tile, RowIndex = round.Row });
        if (IsDestroyed) return null;
        if (!reply.IsResult(out var turned) || !turned.Success)
        {
            await RequestConfig();
            return null;
        }
        var higher = round with { Picks = [.. round.Picks, tile] };
        if (turned is { CorrectTileGuessed: true, ReachedEnd: false }) CurrentRound = higher;
        else End(new(higher, turned.CorrectPath, turned.ReachedEnd ? turned.Payout : 0));
        return turned;
    }

    /// <summary>Leaves the tower with the payout. Returns null if that fails; the climb is then in the state that the server reports.</summary>
    public async Task<TowerCashedOut?> CashOut()
    {
        if (CurrentRound is not { } round) return null;
        var reply = await ExternalCommunicationManager.Instance.Ask(new CashOutTower());
        if (IsDestroyed) return null;
        if (!reply.IsResult(out var paid) || !paid.Success)
        {
            await RequestConfig();
            return null;
        }
        End(new(round, paid.CorrectPath, paid.Payout));
        return paid;
    }

    internal void Apply(TowerConfiguration result)
    {
        Configuration = result;
        CurrentRound = result.UserState is { HasActiveRound: true } state && Find(state.DifficultyId) is { } difficulty
            // The floor counts, even if the server no longer knows which cards have led there.
            ? new(difficulty, state.BetAmount, [.. Enumerable.Range(0, state.CurrentRowIndex).Select(state.PreviousRowTileIndexes.ElementAtOrDefault)])
            : null;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        HearAny(LoadEvents.OnGameDataRead, Load);
    }

    private void End(TowerEnd end)
    {
        Unseen = end;
        CurrentRound = null;
    }

    private TowerDifficultyConfiguration? Find(int id) => Configuration?.Difficulties.FirstOrDefault(one => one.DifficultyId == id);

    private void Load() => _ = RequestConfig();
}
