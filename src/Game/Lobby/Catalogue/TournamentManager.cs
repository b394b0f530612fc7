using Quillfern.Engine;
using Quillfern.Game.Calendar;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Lobby.Levels;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.Cups;

namespace Quillfern.Game.Lobby.Catalogue;

/// <summary>Owns the catalogue of tables, and remembers what the player brought to each.</summary>
public sealed class TournamentManager : Singleton<TournamentManager>
{
    private const string BUY_IN_SAVE_KEY = "buyInSaveKey";
    private const string AUTO_TOP_OFF_ENABLED = "autoTopOffEnabled";

    /// <summary>Seconds after which the server is asked whether the tables in maintenance are open again.</summary>
    private const int MAINTENANCE_PAUSE = 60;

    private TournamentsData m_Data = new(new());
    private int m_SecondsClosed;
    private long m_NextBadge = long.MaxValue;

    public IReadOnlyList<Tournament> Tournaments => m_Data.Tournaments;

    /// <summary>Cups that the player's level has opened and the lobby hasn't shown yet. Whoever shows one takes it out.</summary>
    public List<Tournament> UnlockedTournamentsDuringGameplay { get; } = [];

    /// <summary>Whether the player wants what he has lost in a hand to be put in again from his purse. Not before he has seen the switch.</summary>
    public bool AutoTopOff
    {
        get => SaveAndLoadProxy.Instance.LoadBool(AUTO_TOP_OFF_ENABLED);
        set => SaveAndLoadProxy.Instance.SaveBool(AUTO_TOP_OFF_ENABLED, value);
    }

    /// <inheritdoc cref="SaveAndLoadProxy.ShowBool"/>
    public bool ShownAutoTopOff => SaveAndLoadProxy.Instance.ShowBool(AUTO_TOP_OFF_ENABLED, true);

    /// <summary>Called when the catalogue or the state of a table has changed.</summary>
    public readonly Event Changed = new();

    /// <summary>The tables that open with a level, without those that the player has bought.</summary>
    public IEnumerable<Opening> Openings => Tournaments
        .Where(static table =>
            table is { IsTutorial: false, IsActive: true, Template.IsGameEvent: false } && !User.UnlockedTournaments.Contains(table.SaloonId))
        .Select(table => new Opening(table.Template.Level, () =>
        {
            PopupManager.Instance.Show(new TournamentUnlock(table));
            if (table.IsKnockout) UnlockedTournamentsDuringGameplay.Add(table);
        }));

    private static UserInformation User => UserManager.Instance.Information;

    /// <summary>The events that bring tables of their own.</summary>
    private static IReadOnlyList<GameEvent> Events =>
        Features.Ask<IReadOnlyList<GameEvent>>(static () => [.. GameEventKinds.OfTables.SelectMany(GameEventsManager.Instance.GetEvents)], []);

    public Tournament? GetTournamentByUid(string uid) => Tournaments.FirstOrDefault(one => one.Uid == uid);

    /// <summary>
    /// All but the tables of lessons, which have a list of their own. While an event goes on its table stands in the place of another, and what is
    /// there for a while stands there from its announcement on.
    /// </summary>
    public IEnumerable<Tournament> GetTournamentsByType(TournamentType type)
    {
        GameEventData[] running = [.. Events.Where(static one => one.State == GameEventState.Active).Select(static one => one.Data)];
        return Tournaments.Where(one => one.Type == type && !one.IsTutorial && IsThere(one)).OrderBy(static one => one.DisplayIndex);

        bool IsThere(Tournament one) => (one.IsActive || one.IsAnnouncing) && (one.Template.IsGameEvent
            ? Array.Exists(running, data => data.Replacement == one.SaloonId)
            : !Array.Exists(running, data => data.Original == one.SaloonId));
    }

    /// <summary>What goes on for which this table stands in the place of another one.</summary>
    public static GameEvent? EventOf(Tournament table) =>
        Events.FirstOrDefault(one => one.State == GameEventState.Active && one.Data.Replacement == table.SaloonId);

    /// <summary>Whatever the player's level is. A table whose place another one takes for a day is open all the same.</summary>
    public static bool IsOpenNow(Tournament table) => table.Template.IsGameEvent ? EventOf(table) is not null : table.IsActive;

    /// <summary>The table that is played at now in the place of another one; else that one itself.</summary>
    public Tournament GetGameEventTournament(Tournament table)
    {
        foreach (var one in Events)
        {
            var (isOn, other) = (one.State == GameEventState.Active, one.Data);
            if (isOn && other.Original == table.SaloonId) return Find(other.Replacement) ?? table;
            if (!isOn && other.Replacement == table.SaloonId && !GetTournamentsByType(table.Type).Contains(table)) return Find(other.Original) ?? table;
        }
        return table;

        Tournament? Find(int location) => Tournaments.FirstOrDefault(found => found.SaloonId == location);
    }

    /// <summary>Tables at which the player may sit down now, cheapest first.</summary>
    public IEnumerable<Tournament> GetCurrentActiveTournamentsByType(TournamentType type) => GetTournamentsByType(type)
        .Where(one => one is { Locked: false, State: TournamentState.Open, IsActive: true }).OrderBy(one => one.MinBuyin);

    /// <summary>The cash table that suits the player's chips, of some or of all.</summary>
    public Tournament? GetRecommendedCashGameTournament(IEnumerable<Tournament>? among = null) =>
        TableAdvice.CashTable(among ?? GetTournamentsByType(TournamentType.CashGame));

    /// <summary>The number of the buy-in that suits the player's chips, where there are several to choose from.</summary>
    public int GetSpinAndPlayRecommendedJackpotID(Tournament tournament) => TableAdvice.BuyInAt(tournament);

    /// <summary>A running table has its own; without one the kind's is meant.</summary>
    public void SaveBuyInForTournament(Tournament tournament, long buyIn, string gameId = "") =>
        SaveAndLoadProxy.Instance.SaveLong(BUY_IN_SAVE_KEY + tournament.Uid + gameId, buyIn);

    public long LoadBuyInForTournament(Tournament tournament, string gameId = "") =>
        SaveAndLoadProxy.Instance.LoadLong(BUY_IN_SAVE_KEY + tournament.Uid + gameId);

    public void DeleteBuyInForTournament(Tournament tournament, string gameId = "") =>
        SaveAndLoadProxy.Instance.Delete(BUY_IN_SAVE_KEY + tournament.Uid + gameId);

    /// <summary>Takes a new catalogue in place of the last.</summary>
    public void Init(TournamentsData data)
    {
        m_Data = data;
        UnlockedTournamentsDuringGameplay.Clear();
        User.UnlockedTournaments = data.UnlockedLocations;
        m_Data.UpdateTournamentStates();
        m_NextBadge = TableBadge.NextTurn;
        Changed.Raise();
    }

    /// <summary>Takes the states of single tables as the server has told them with a refused join.</summary>
    public void TakeStates(IEnumerable<LocationState> states)
    {
        m_Data.UpdateTournamentStates(states);
        Changed.Raise();
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Load);
        Hear(UserEvents.OnLevelChanged, RefreshStates);
        Hear(TimeEvents.OnSecondPassed, TurnLimited);
        Hear(TimeEvents.OnSecondPassed, AskForClosed);
        Hear(GamesControllerEvents.OnGameStarted, NoteOpen);
        Hear(GameEventsEvents.OnGameEventUpdated, Exchange);
    }

    private async void Load(GameData gameData)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetRegionData());
        if (!reply.IsAnswered) return;
        Init(new TournamentsData(reply.Value ?? new()));
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.RegionMapLoaded);
    }

    /// <summary>Opens a table for board money.</summary>
    /// <returns>Whether it is open now.</returns>
    public async Task<bool> BuyUnlock(Tournament table)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new BuyUnlock { LocationId = table.SaloonId, UnlockPrice = table.Template.UnlockPrice });
        if (!reply.IsResult(out var bought) || !bought.Result || !bought.UnlockedLocations.Contains(table.SaloonId)) return false;
        User.UnlockedTournaments = [.. User.UnlockedTournaments, table.SaloonId];
        m_Data.UpdateTournamentStates();
        Changed.Raise();
        return true;
    }

    private void RefreshStates(int level, int before)
    {
        m_Data.UpdateTournamentStates();
        Changed.Raise();
    }

    /// <summary>What is there for a while is announced, opens, and closes, and each day another table is special.</summary>
    private void TurnLimited()
    {
        var hasTurned = TimeManager.Instance.GetLongServerTimeSeconds() >= m_NextBadge;
        if (hasTurned) m_NextBadge = TableBadge.NextTurn;
        for (var i = 0; i < Tournaments.Count; i++) hasTurned |= Tournaments[i].HasTurned;
        if (!hasTurned) return;
        m_Data.UpdateTournamentStates();
        Changed.Raise();
    }

    /// <summary>Nobody tells when a maintenance ends.</summary>
    private void AskForClosed()
    {
        if (!m_Data.HasMaintenance || Stage.Current.Scenes.Current != SceneNames.MAIN_SCENE) m_SecondsClosed = 0;
        else if (++m_SecondsClosed >= MAINTENANCE_PAUSE)
        {
            m_SecondsClosed = 0;
            _ = AskForStates();
        }
    }

    /// <summary>Where one table has closed for a while, others may have closed with it, or have opened again.</summary>
    public void LookForClosed()
    {
        if (m_Data.HasMaintenance) _ = AskForStates();
    }

    private async Task AskForStates()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetRegionData());
        if (IsDestroyed || !reply.IsResult(out var told)) return;
        m_Data.ReplaceStates(told.States);
        Changed.Raise();
    }

    private void Exchange(GameEvent changed)
    {
        if (GameEventKinds.OfTables.Contains(changed.Kind)) Changed.Raise();
    }

    /// <summary>Where somebody gets a seat, the maintenance is over.</summary>
    private void NoteOpen(BaseGame game)
    {
        if (game.Tournament.State == TournamentState.Maintenance) m_Data.NoteOpen(game.Tournament);
    }
}
