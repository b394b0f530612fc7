using Quillfern.Engine;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Lobby;

namespace Quillfern.GameBase.Lobby.Catalogue;

/// <summary>Owns the catalogue of tables, and remembers how many chips the player brought to each table.</summary>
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

    /// <summary>
    /// Tables with cups that a new level or a purchase has opened and that the lobby hasn't shown yet. Code that shows a table removes it from the list.
    /// </summary>
    public List<Tournament> UnlockedTournamentsDuringGameplay { get; } = [];

    /// <summary>
    /// Whether the player wants their stack to be filled up from their purse after each hand. False until they have seen the switch.
    /// </summary>
    public bool AutoTopOff
    {
        get => SaveAndLoadProxy.Instance.LoadBool(AUTO_TOP_OFF_ENABLED);
        set
        {
            SaveAndLoadProxy.Instance.SaveBool(AUTO_TOP_OFF_ENABLED, value);
            GamesController.Instance.SendTopOff();
        }
    }

    /// <summary>
    /// The value of <see cref="AutoTopOff"/> for a screen that shows the switch. If the player hasn't chosen yet, the switch is on, and
    /// this is stored as their choice.
    /// </summary>
    public bool ShownAutoTopOff => SaveAndLoadProxy.Instance.ShowBool(AUTO_TOP_OFF_ENABLED, true);

    /// <summary>Raised when the catalogue or a table in it may have changed.</summary>
    public readonly Event Changed = new();

    /// <summary>
    /// Whether the server has leagues, so that tables show by how much they multiply league points. Set by the code for leagues.
    /// </summary>
    public bool HasLeagues { get; set; } = true;

    /// <summary>
    /// The tables that open with a level. Lessons, tables of events, tables that are closed now, tables that the player has already bought
    /// and kinds of tables that the lobby doesn't have are left out. While an event's table replaces one of them, the player is shown the
    /// event's table.
    /// </summary>
    public IEnumerable<Opening> Openings => Tournaments
        .Where(static table =>
            table is { IsInLobby: true, IsTutorial: false, IsActive: true, Template.IsGameEvent: false } && !User.UnlockedTournaments.Contains(table.SaloonId))
        .Select(OpeningOf);

    private static UserInformation User => UserManager.Instance.Information;

    /// <summary>The events that have tables of their own.</summary>
    private static IReadOnlyList<GameEvent> Events =>
        Features.Ask<IReadOnlyList<GameEvent>>(static () => [.. GameEventKinds.OfTables.SelectMany(GameEventsManager.Instance.GetEvents)], []);

    public Tournament? GetTournamentByUid(string uid) => Tournaments.FirstOrDefault(one => one.Uid == uid);

    /// <summary>
    /// Returns all tables of a kind, except those of lessons, which have a list of their own. During an event, the event's table replaces
    /// the usual one, if the server has described it. A table of limited time is included as soon as it is announced.
    /// </summary>
    public IEnumerable<Tournament> GetTournamentsByType(TournamentType type)
    {
        GameEventData[] running =
        [
            .. Events.Where(static one => one.State == GameEventState.Active).Select(static one => one.Data)
                .Where(data => Tournaments.Any(one => one.SaloonId == data.Replacement)),
        ];
        return Tournaments.Where(one => one.Type == type && !one.IsTutorial && IsThere(one) && !Features.Any(feature => feature.Hides(one)))
            .OrderBy(static one => one.DisplayIndex);

        bool IsThere(Tournament one) => (one.IsActive || one.IsAnnouncing) && (one.Template.IsGameEvent
            ? Array.Exists(running, data => data.Replacement == one.SaloonId)
            : !Array.Exists(running, data => data.Original == one.SaloonId));
    }

    /// <summary>
    /// Whether the table is kept apart from the others, since it is only for players who need it. Nobody can join a friend there or invite
    /// others, invitations to it are ignored, and no more tables are offered to the player beside this one.
    /// </summary>
    public static bool IsApart(Tournament table) => Features.Any(feature => feature.KeepsApart(table));

    /// <summary>Returns the running event for which this table replaces another one. Null if there is none.</summary>
    public static GameEvent? EventOf(Tournament table) =>
        Events.FirstOrDefault(one => one.State == GameEventState.Active && one.Data.Replacement == table.SaloonId);

    /// <summary>
    /// Whether the table is open now, whatever the player's level is. Maintenance doesn't count. While an event's table replaces a table in
    /// the lobby, the replaced table stays open.
    /// </summary>
    public static bool IsOpenNow(Tournament table) => table.Template.IsGameEvent ? EventOf(table) is not null : table.IsActive;

    /// <summary>Whether the table was open only for some time, and has closed.</summary>
    public static bool HasClosed(Tournament table) => table.Template.IsGameEvent ? EventOf(table) is null : table.IsOver;

    /// <summary>
    /// Returns the event's table if it has replaced this table, or the usual table if this one belongs to an event that isn't running.
    /// Otherwise returns the table itself.
    /// </summary>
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

    /// <summary>Returns the tables at which the player may sit down now, cheapest first.</summary>
    public IEnumerable<Tournament> GetCurrentActiveTournamentsByType(TournamentType type) => GetTournamentsByType(type)
        .Where(one => one is { Locked: false, State: TournamentState.Open, IsActive: true }).OrderBy(one => one.MinBuyin);

    /// <summary>Returns the cash table that suits the player's chips. Null if the player's level is too low for all of them.</summary>
    /// <param name="among">The tables to choose from. Null for all cash tables, except those that are only announced.</param>
    public Tournament? GetRecommendedCashGameTournament(IEnumerable<Tournament>? among = null) =>
        TableAdvice.CashTable(among ?? GetTournamentsByType(TournamentType.CashGame)
            .Where(static table => table.State is not (TournamentState.ComingSoon or TournamentState.AvailableSoon)));

    /// <summary>Returns the index of the buy-in that suits the player's chips, for a wheel with several buy-ins.</summary>
    public int GetSpinAndPlayRecommendedJackpotID(Tournament tournament) => TableAdvice.BuyInAt(tournament);

    /// <summary>Saves how many chips the player has brought to a running table.</summary>
    public void SaveBuyInForTournament(Tournament tournament, long buyIn, string gameId) =>
        SaveAndLoadProxy.Instance.SaveLong(BUY_IN_SAVE_KEY + tournament.Uid + gameId, buyIn);

    public long LoadBuyInForTournament(Tournament tournament, string gameId) =>
        SaveAndLoadProxy.Instance.LoadLong(BUY_IN_SAVE_KEY + tournament.Uid + gameId);

    public void DeleteBuyInForTournament(Tournament tournament, string gameId) =>
        SaveAndLoadProxy.Instance.Delete(BUY_IN_SAVE_KEY + tournament.Uid + gameId);

    /// <summary>Replaces the catalogue.</summary>
    public void Init(TournamentsData data)
    {
        m_Data = data;
        UnlockedTournamentsDuringGameplay.Clear();
        User.UnlockedTournaments = data.UnlockedLocations;
        m_Data.UpdateTournamentStates();
        m_NextBadge = TableBadge.NextTurn;
        Changed.Raise();
    }

    /// <summary>Applies the states of single tables. They come with a refused join, or when a table is about to close.</summary>
    public void TakeStates(IEnumerable<LocationState> states)
    {
        m_Data.UpdateTournamentStates(states);
        Changed.Raise();
    }

    protected override void OnCreate()
    {
        HearAny(LoadEvents.OnGameDataRead, Load);
        HearAny(UserEvents.OnLevelChanged, RefreshStates);
        Hear(TimeEvents.OnSecondPassed, TurnLimited);
        Hear(TimeEvents.OnSecondPassed, AskForClosed);
        Hear(GamesControllerEvents.OnGameStarted, NoteOpen);
        Hear(GameEventsEvents.OnGameEventUpdated, Exchange);
    }

    private Opening OpeningOf(Tournament table)
    {
        var shown = GetGameEventTournament(table);
        return new(table.Template.Level, () => PopupManager.Instance.Show(new TournamentUnlock(shown)))
        { Id = $"{table.SaloonId}", Table = shown };
    }

    private async void Load()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetRegionData());
        if (!reply.IsAnswered) return;
        Init(new TournamentsData(reply.Value ?? new()));
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.RegionMapLoaded);
    }

    /// <summary>Unlocks a table for board money. The server may unlock others with it.</summary>
    /// <returns>Whether any table is open now that wasn't before.</returns>
    public async Task<bool> BuyUnlock(Tournament table)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new BuyUnlock { LocationId = table.SaloonId, UnlockPrice = table.Template.UnlockPrice });
        if (!reply.IsResult(out var bought) || !bought.Result) return false;
        Tournament[] opened = [.. Tournaments.Where(one => bought.UnlockedLocations.Contains(one.SaloonId) && !User.UnlockedTournaments.Contains(one.SaloonId))];
        if (opened.Length == 0) return false;
        User.UnlockedTournaments = [.. User.UnlockedTournaments, .. opened.Select(static one => one.SaloonId)];
        UnlockedTournamentsDuringGameplay.AddRange(opened.Where(static one => one.IsKnockout));
        m_Data.UpdateTournamentStates();
        Changed.Raise();
        return true;
    }

    private void RefreshStates()
    {
        m_Data.UpdateTournamentStates();
        Changed.Raise();
    }

    /// <summary>
    /// Updates the tables when a table of limited time is announced, opens or closes, and when a <see cref="TableBoost"/> begins or ends.
    /// </summary>
    private void TurnLimited()
    {
        var hasTurned = TimeManager.Instance.GetLongServerTimeSeconds() >= m_NextBadge;
        if (hasTurned) m_NextBadge = TableBadge.NextTurn;
        for (var i = 0; i < Tournaments.Count; i++) hasTurned |= Tournaments[i].HasTurned;
        if (!hasTurned) return;
        m_Data.UpdateTournamentStates();
        Changed.Raise();
    }

    /// <summary>
    /// While the player is in the lobby, asks the server regularly about tables in maintenance, since it doesn't report when maintenance
    /// ends.
    /// </summary>
    private void AskForClosed()
    {
        if (!m_Data.HasMaintenance || Stage.Current.Scenes.Current != SceneNames.MAIN_SCENE) m_SecondsClosed = 0;
        else if (++m_SecondsClosed >= MAINTENANCE_PAUSE)
        {
            m_SecondsClosed = 0;
            _ = AskForStates();
        }
    }

    /// <summary>
    /// Asks the server for the states of all tables if one of them is in maintenance, since that table may be open again.
    /// </summary>
    public void LookForClosed()
    {
        if (m_Data.HasMaintenance) _ = AskForStates();
    }

    private async Task AskForStates()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetRegionData(), delivery: Delivery.Renewal);
        if (IsDestroyed || !reply.IsResult(out var result)) return;
        m_Data.ReplaceStates(result.States);
        Changed.Raise();
    }

    private void Exchange(GameEvent changed)
    {
        if (GameEventKinds.OfTables.Contains(changed.Kind)) Changed.Raise();
    }

    /// <summary>Ends the maintenance of a table when the player gets a seat there.</summary>
    private void NoteOpen(BaseGame game)
    {
        if (game.Tournament.State == TournamentState.Maintenance) m_Data.NoteOpen(game.Tournament);
    }
}
