using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>
/// Has the player's place on the league ladder. It is read at the log-in and updated after every hand that counts for the leagues. When the
/// player's week is over, the server is asked for the new place.
/// </summary>
public sealed class LeagueManager : PlayerManager<LeagueManager>
{
    private const int LEAGUE_INACTIVITY_THRESHOLD = 10 * TimeManager.TIME_ONE_DAY_IN_SECONDS;
    private const string LEAGUE_LAST_ACTIVITY_TIMESTAMP = "LEAGUE_INACTIVITY_TIMESTAMP";

    private readonly Busy m_Asking = new();

    /// <summary>Limits how often the server is asked about the player's place and the league's chest together.</summary>
    internal RequestLimiter Limiter { get; } = new();

    public LeaguesData Data { get; internal set; } = new();

    /// <summary>Whether the server has leagues. If not, nothing about them is shown.</summary>
    public bool LeaguesAvailable => Data.Leagues.Count > 0;
    public bool Unranked => Data.UnrankedData.isUnranked;
    public League? CurrentLeague => Data.Current;

    /// <summary>Whether the player has the lowest rank. Players can't fall from it, and lose no points there when the week ends.</summary>
    public bool IsLowest => Data.Leagues is [var lowest, ..] && CurrentLeague?.leagueId == lowest.leagueId;

    /// <summary>Seconds until the player's week is over, or 0.</summary>
    public long LeagueTimeLeft => TimeManager.Instance.SecondsUntil(Data.UserLeague.demotionTime);

    /// <summary>Whether the player hasn't played a hand on this device for ten days.</summary>
    public bool IsInactive => Now - SaveAndLoadProxy.Instance.LoadLong(LEAGUE_LAST_ACTIVITY_TIMESTAMP) >= LEAGUE_INACTIVITY_THRESHOLD;

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();

    /// <summary>Takes over what a table reports after a hand.</summary>
    public void UpdateLeagueData(LeagueUpdateDataSFS result)
    {
        if (!LeaguesAvailable || !UserManager.Instance.IsUser(result.userId)) return;
        var (before, progress, known) = (Data.Place, Data.Progress, Data.Headway);
        // Some servers name the end of the week only with a new rank.
        if (result.leagueResetTime == 0) result.leagueResetTime = (int)known.End;
        var headway = new Headway(result.newUnrankedState ? result.totalHandsPlayed : result.totalLeaguePoints, result.leagueResetTime);
        if (headway.IsAheadOf(known)) Apply(result);
        // An earlier end or another rank usually means an old message, from the last rank or week. But if the server's clock was set back,
        // or the week goes on with a new rank, the message is new. Only the server knows, so ask it.
        else if (headway.End < known.End || result.Place != before) GetUserLeagueData();
        NoteActivity();
        LeagueEvents.OnLeagueUpdated.Raise(new(before, Data.Place)
        {
            GameId = result.gameId,
            From = progress,
            To = Data.Progress,
            AddedPoints = result.addedLeaguePoints,
            // Some servers go on counting the hands of players who have a rank.
            AddedHandsPlayed = before.IsUnranked || result.newUnrankedState ? result.addedHandsPlayed : 0,
        });
    }

    /// <summary>Asks the server for the player's place. Does nothing if the server was asked too often.</summary>
    public async void GetUserLeagueData()
    {
        if (m_Asking.IsOn || !Limiter.TryPass(Now)) return;
        var reply = await m_Asking.During(() => ExternalCommunicationManager.Instance.Ask(new GetLeague()));
        if (!IsDestroyed && reply.IsResult(out var result)) Apply(result);
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<LeagueResult>(CatchUp);
        GamesController.Instance.Listen<LeagueUpdateDataSFS>(LeagueCommands.ON_PLAYER_UPDATED, (_, result) => UpdateLeagueData(result));
        GamesController.Instance.Listen<PlayersLeagueData>(LeagueCommands.ON_PLAYERS_MOVED, static (game, result) =>
        {
            foreach (var moved in result.Data) MoveAtTable(game.Table, moved);
        });
        Hear(LoadEvents.OnGameDataRead, Load);
        Hear(TimeEvents.OnSecondPassed, CountDown);
    }

    /// <summary>
    /// Applies the place from an answer that may be older than the last report of a table. If it seems to be, only the server knows which of
    /// them is right, so it is asked.
    /// </summary>
    private void CatchUp(LeagueResult result)
    {
        if (result is not { League: { } league, Unranked: { } hands }) return;
        if (Data.Headway.IsAheadOf((Data with { UserLeague = league, UnrankedData = hands }).Headway)) GetUserLeagueData();
        else Apply(result);
    }

    private void Apply(LeagueResult result)
    {
        if (!LeaguesAvailable || result is not { League: { } league, Unranked: { } hands }) return;
        var before = Data.Place;
        (Data.UserLeague, Data.UnrankedData) = (league, hands);
        LeagueEvents.OnLeagueUpdated.Raise(new(before, Data.Place));
    }

    private void Apply(LeagueUpdateDataSFS result)
    {
        var (league, hands) = (Data.UserLeague, Data.UnrankedData);
        (league.leagueIndex, league.rankIndex, league.points, league.demotionTime) =
            (result.leagueIndex, result.rankIndex, result.totalLeaguePoints, result.leagueResetTime);
        (hands.isUnranked, hands.handsPlayed, hands.progressReset) = (result.newUnrankedState, result.totalHandsPlayed, result.unrankedResetTime);
        NoteHighest();
    }

    private void Load(GameData data)
    {
        var (ladder, own) = (HttpRecord.Read<LeagueLadder>(data.All), HttpRecord.Read<LeagueOfPlayer>(data.All).Result);
        var isComplete = ladder.Config is not null && LeaguePlace.In(data.All) is not null;
        TournamentManager.Instance.HasLeagues = isComplete;
        if (!isComplete) return;
        Data = new() { Leagues = ladder.Leagues, Config = ladder.Config!, UserLeague = own.League ?? new(), UnrankedData = own.Unranked ?? new() };
        if (!SaveAndLoadProxy.Instance.HasKey(LEAGUE_LAST_ACTIVITY_TIMESTAMP)) NoteActivity();
        LeagueEvents.OnDataProcessed.Raise();
    }

    private void CountDown()
    {
        if (!LeaguesAvailable || Unranked) return;
        LeagueEvents.OnLeagueTimerUpdated.Raise(LeagueTimeLeft);
        if (LeagueTimeLeft == 0) GetUserLeagueData();
    }

    private static void MoveAtTable(BaseTable table, LeagueUpdateDataSFS result)
    {
        if (table.Seats.At(result.playerSeatIndex) is not { } player || result.userId > 0 && player.UserID != result.userId) return;
        player.League = result.Place;
        table.Events.PlayersLeagueDataUpdated(player);
    }

    private void NoteHighest()
    {
        var league = Data.UserLeague;
        if (Unranked || (league.leagueIndex, league.rankIndex).CompareTo((league.highestLeagueIndex, league.highestRankIndex)) <= 0) return;
        (league.highestLeagueIndex, league.highestRankIndex) = (league.leagueIndex, league.rankIndex);
    }

    private static void NoteActivity() => SaveAndLoadProxy.Instance.SaveLong(LEAGUE_LAST_ACTIVITY_TIMESTAMP, Now);
}
