using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Tables;

/// <summary>Owns the open tables.</summary>
public sealed class GamesController : Singleton<GamesController>
{
    private const float LONGEST_GETTING_UP = 5, LONGEST_QUITTING = 2;

    private readonly Dictionary<TournamentType, TableGame> m_Offered = [];
    private readonly TableListeners m_Listeners = new();
    private readonly List<BaseGame> m_Games = [];
    private readonly Dictionary<BaseGame, (TournamentRequest To, Action? Moved)> m_Moves = [];
    private int m_UnreportedLeaves;

    /// <summary>
    /// The table that comes onto the screen as soon as its seats are known. Null if there is none, or if the player has chosen another one since.
    /// </summary>
    private BaseGame? m_Next;

    /// <summary>The node that holds all open tables. The table scene sets it.</summary>
    public PokerGamesHolder Holder { get; set; } = new();

    /// <summary>The table on the screen.</summary>
    public BaseGame? Active { get; private set; }

    /// <summary>The table on the screen, if the player has lost all their chips there. Otherwise null.</summary>
    public BaseGame? LostTable => Active is { Table.IsUserBroke: true } ? Active : null;
    public IReadOnlyList<BaseGame> Games => m_Games;
    public bool IsPlaying => m_Games.Count > 0 || Joins.IsLoading;

    /// <summary>
    /// Whether the player has left a table but the server may not know it yet, or hasn't told the new balance. Their chips may then be neither
    /// at a table nor in the purse.
    /// </summary>
    public bool AwaitsChips => m_UnreportedLeaves > 0;

    private TableJoins Joins => field ??= new(this);

    /// <summary>
    /// Returns the player's chips at all tables except cups, with their bets in running hands. The chips of a cup have no value outside it.
    /// </summary>
    public long GetTotalUserChipsInGames() =>
        m_Games.Where(static game => !game.Tournament.IsKnockout).Sum(static game => game.UserChips + game.Table.UserBets);

    /// <summary>The sentences about what the player loses by leaving all tables now. Empty if they lose nothing.</summary>
    public Text LeavingCost => Join(m_Games.Select(static game => game.LeavingCost));

    /// <inheritdoc cref="BaseGame.LogoutCost"/>
    public Text LogoutCost => Join(m_Games.Select(static game => game.LogoutCost));

    private static Text Join(IEnumerable<Text> all)
    {
        Text[] costs = [.. all.Where(static cost => !cost.IsEmpty)];
        return costs.Length == 0 ? default : Text.MarkedBy(() => string.Join("<br>", costs.Select(static cost => cost.Value).Distinct()));
    }

    public BaseGame? Find(string gameId) => m_Games.Find(game => game.GameId == gameId);

    /// <summary>Registers the game that is played at these kinds of tables.</summary>
    public void Offer(TableGame game, params IEnumerable<TournamentType> kinds)
    {
        foreach (var kind in kinds) m_Offered[kind] = game;
    }

    /// <summary>
    /// Adds a handler for a command that arrives at tables but isn't handled by the table's own game. The handler is called when all
    /// earlier messages have been shown, or when the player has left the table. A restart of the game removes the handler.
    /// </summary>
    /// <param name="command">The name of the command.</param>
    /// <param name="take">The handler, which gets the table and the data of the command.</param>
    /// <param name="atOnce">Whether to call the handler immediately, without waiting for earlier messages to be shown.</param>
    public void Listen<T>(string command, Action<BaseGame, T> take, bool atOnce = false) where T : SocketRecord, new() =>
        m_Listeners.Add(command, take, atOnce);

    /// <summary>Returns the game that is played at a table. Null if none has been registered for its kind.</summary>
    public TableGame? GameOf(Tournament table) => m_Offered.GetValueOrDefault(table.Type);

    /// <summary>
    /// For each game with a button of its own at the tables: the button, and whether it may be shown. That is so while the player has no
    /// table of that game open, and has unlocked at least one.
    /// </summary>
    public IEnumerable<(TableEntrance Entrance, bool IsOpen)> Entrances =>
        from offer in m_Offered
        where offer.Value.Entrance is not null
        select (offer.Value.Entrance, OpenOf(offer.Value) == 0
            && TournamentManager.Instance.GetTournamentsByType(offer.Key).Any(static table => !table.Locked));

    /// <summary>Whether the game that is played at tables of this kind already has as many open tables as allowed.</summary>
    public bool MaxTablesReached(TournamentType kind) =>
        m_Offered.TryGetValue(kind, out var game) && OpenOf(game) >= DataPairManager.Instance.GetInt(game.MostTables, 0);

    public void EnqueueGame(TournamentRequest request) => Joins.Enqueue(request);

    /// <summary>
    /// Plans that the player joins another table when the server closes this one, even if they already have as many tables as allowed. A
    /// player who leaves on their own isn't moved.
    /// </summary>
    /// <param name="moved">Called when the player is moved.</param>
    public void Move(BaseGame from, TournamentRequest to, Action? moved = null) => m_Moves[from] = (to with { ComesByItself = true }, moved);

    /// <summary>Leaves a table because the player has chosen another one in its place.</summary>
    public void Exchange(BaseGame from, TournamentRequest to)
    {
        m_Moves[from] = (to, null);
        from.RequestLeave();
    }

    /// <summary>Cancels what <see cref="Move"/> has planned for a table.</summary>
    public void Stay(BaseGame game) => m_Moves.Remove(game);

    /// <summary>
    /// Tells the open tables whether the player wants their stacks to be filled up from their purse. Called when the player has changed that.
    /// </summary>
    public void SendTopOff()
    {
        foreach (var game in m_Games) game.SetTopOff(GameOf(game.Tournament)?.TopsOff() ?? false);
    }

    /// <summary>Rejoins all tables at which the player still has a seat. If there are none, reports that all sessions have ended.</summary>
    public void StartPokerGames(IEnumerable<RunningTable> tables)
    {
        foreach (var table in tables)
            if (TournamentManager.Instance.GetTournamentByUid(table.LocationUid) is { } tournament)
                EnqueueGame(new TournamentRequest(tournament, -1, table.GameId.ToString()) { ComesByItself = true });
        if (!IsPlaying) GamesControllerEvents.OnAllGameSessionsEnded.Raise();
    }

    /// <summary>Brings a table onto the screen because the player wants to see it.</summary>
    public void ActivateView(BaseGame game)
    {
        m_Next = null;
        Show(game);
    }

    private void Show(BaseGame game)
    {
        if (game == Active || !m_Games.Contains(game)) return;
        Active = game;
        Holder.Show(game);
        GamesControllerEvents.OnGameActivated.Raise(game);
    }

    /// <summary>
    /// Leaves tables before the player logs out or takes a break. They keep their seat in lessons, and in cups that have begun or whose
    /// table isn't ready. If the server can't be reached, their seat is kept at every table.
    /// </summary>
    public Task GetUp() =>
        GetUp(m_Games.Where(static game => game is { IsFinished: false, Tournament.IsKnockout: false } || IsWaitingForPlayers(game)), LONGEST_GETTING_UP);

    /// <summary>
    /// Leaves the cups that are still waiting for players, before the game quits. Otherwise, they could begin and charge the player while
    /// nobody is there. If this game runs the server, they stop together with it. All other tables keep the player's seat.
    /// </summary>
    private Task LeaveWaitingCups() =>
        GetUp(m_Games.Where(static game => IsWaitingForPlayers(game) && !ApplicationManager.Instance.Config.IsHost), LONGEST_QUITTING);

    private static bool IsWaitingForPlayers(BaseGame game) =>
        game is { IsFinished: false, Tournament: { IsKnockout: true, IsTutorial: false }, Table: { IsReady: true, HasBegun: false } };

    private static async Task GetUp(IEnumerable<BaseGame> games, float longest)
    {
        BaseGame[] left = [.. games];
        if (left.Length == 0) return;
        // The server may take a while to answer. The game restarts or ends afterwards, which also hides the loader.
        PopupManager.Instance.HideAllPopups(closeAll: true);
        PopupManager.Instance.ShowLoader(true);
        var isLate = new RealSeconds(longest);
        // The tables' own connections are closed first. Otherwise the tables would learn that the player has left, and lead to the lobby.
        foreach (var game in left) game.Server.ForceKilled();
        await Task.WhenAny(Task.WhenAll(left.Select(game => TableService.Leave(game.GameId, isLate.IsOver))), Waits.WaitUntil(isLate.IsOver));
    }

    /// <summary>Closes all tables without asking, for a restart of the game.</summary>
    public void CloseAll()
    {
        Joins.Clear();
        m_Moves.Clear();
        foreach (var game in m_Games.ToArray()) Remove(game);
        m_Listeners.Clear();
    }

    internal void Dispatch(BaseGame game, string command, SocketObject payload) => m_Listeners.Dispatch(game, command, payload);

    protected override void OnCreate()
    {
        Hear(GameEvents.OnRestart, CloseAll);
        Stage.Current.BeforeQuitting += LeaveWaitingCups;
        PopupManager.Instance.QuittingCost = () => Join(m_Games.Select(static game => game.QuittingCost));
    }

    /// <summary>
    /// Counts the open tables of a game, without those that have ended: there the player only looks at the result and has no seat.
    /// </summary>
    private int OpenOf(TableGame game) => m_Games.Count(open => !open.IsFinished && GameOf(open.Tournament) == game);

    /// <summary>Whether the player may open one more table of this kind.</summary>
    public bool HasRoomFor(Tournament table)
    {
        if (GameOf(table) is not { } game || OpenOf(game) == 0) return true;
        var ofThisKind = m_Games.Count(open => !open.IsFinished && open.Tournament.SaloonId == table.SaloonId);
        return !MaxTablesReached(table.Type) && ofThisKind < table.Template.MaxTablesForMultitable;
    }

    /// <summary>Opens the table at which the server has given the player a seat, or connects to it again if it is open already.</summary>
    internal void Open(TableGame kind, TournamentRequest request, TableJoined place)
    {
        var gameId = $"{place.GameId}";
        if (request.Renewed is { } lost)
        {
            // A lesson can't go on in the middle. Its new table begins it again.
            if (lost.GameId == gameId && !lost.Tournament.IsTutorial)
            {
                lost.Renew(place.ServerIp, place.ServerPort);
                return;
            }
            Drop(lost);
        }
        var game = kind.Open(new Seating(gameId, request.Tournament, place.ServerIp, RememberBuyIn(request, gameId), kind.TopsOff())
        {
            ServerPort = place.ServerPort,
        });
        (game.Stretch, game.MayHaveSeat) = (0, request is { ComesByItself: true, GameID.Length: > 0 });
        game.Ended += End;
        game.Interrupted += Resume;
        game.View = kind.Dress?.Invoke(game);
        m_Games.Add(game);
        Holder.Hang(game);
        Log.Info($"Table {game.GameId} is open.");
        GamesControllerEvents.OnGameStarted.Raise(game);
        if (Active is null) Lead(game, isAsked: !request.ComesByItself);
        else if (!request.ComesByItself) Run(LeadWhenEntered(game));
    }

    /// <summary>
    /// Lets the player stay at the table on the screen until the seats at the next one are known. If that takes long, they see the next one
    /// with a sign that it is being joined.
    /// </summary>
    private IEnumerator LeadWhenEntered(BaseGame game)
    {
        m_Next = game;
        var isLate = new RealSeconds(TableNotices.LATE_AFTER);
        yield return new Until(() => m_Next != game || game.Table.IsEntered || isLate.IsOver());
        if (m_Next != game) yield break;
        // The player may be about to press an answer at the last table.
        if (Active is { Table.IsUserToAct: true }) PopupManager.Instance.IgnoreLatePress();
        Lead(game, isAsked: true);
    }

    /// <param name="isAsked">Whether the player has chosen this table, and isn't just being led back to it.</param>
    private void Lead(BaseGame game, bool isAsked)
    {
        if (!isAsked) Show(game);
        else
        {
            ActivateView(game);
            GamesControllerEvents.OnLedToTable.Raise();
        }
    }

    /// <summary>
    /// Returns the chips that the player brings to a table, and saves the amount. If the request names no amount, for example because the
    /// player still has a seat there, the saved amount is used, but no more than the table allows now.
    /// </summary>
    private static long RememberBuyIn(TournamentRequest request, string gameId)
    {
        var kept = Math.Min(request.Tournament.MaxBuyin, TournamentManager.Instance.LoadBuyInForTournament(request.Tournament, gameId));
        var buyIn = request.Buyin >= 1 ? request.Buyin : kept;
        TournamentManager.Instance.SaveBuyInForTournament(request.Tournament, buyIn, gameId);
        return buyIn;
    }

    private void End(BaseGame game, TableEnd end, ErrorMessageObject? error)
    {
        Log.Info($"Table {game.GameId} has ended: {end}.");
        switch (end)
        {
            case TableEnd.ConnectionFailed:
                // If the player has never reached this table, the server may still keep a seat for them. They have to leave it, since they
                // couldn't join another table otherwise.
                if (!game.MayHaveSeat) ReportLeft(game);
                if (!GamesControllerEvents.OnConnectionFailed.IsHeard) Close(game);
                // If the player may still have a seat at this table, the game restarts and leads them back to it.
                else GamesControllerEvents.OnConnectionFailed.Raise(game.MayHaveSeat ? ApplicationManager.Instance.RestartGame : () => Close(game));
                return;
            case TableEnd.LeftUnheard:
                ReportLeft(game);
                Close(game);
                return;
            case TableEnd.Refused when error is not null:
                GamesControllerEvents.OnTableError.Raise(error, game);
                break;
        }
        TournamentManager.Instance.DeleteBuyInForTournament(game.Tournament, game.GameId);
        Close(game);
    }

    /// <summary>
    /// Requests the player's seat again after the connection was lost. If the player was leaving a cup or being moved from it to another
    /// table, they do that instead, unless the cup has begun. Only the server knows that, and it may not have received the request to leave.
    /// It also knows whether it has let a player go who is being asked to confirm that they leave.
    /// </summary>
    private async void Resume(BaseGame game)
    {
        var isFree = (game.IsLeaving || game.MayHaveLeft || m_Moves.ContainsKey(game)) && await TableService.LeaveUnlessBegun(game.GameId);
        // The game may have restarted in the meantime, or the player may have left.
        if (!m_Games.Contains(game)) return;
        if (isFree) End(game, TableEnd.Left, error: null);
        else EnqueueGame(new TournamentRequest(game.Tournament, BuyInToResume(game), game.GameId) { ComesByItself = true, Renewed = game });
    }

    /// <summary>
    /// Returns -1 if the player may have paid for their seat, so that they don't buy another one if they have lost it. In cups, the buy-in is
    /// named again: nobody pays before they begin, and nobody can join later.
    /// </summary>
    private static long BuyInToResume(BaseGame game) => game.MayHaveSeat && !game.Tournament.IsKnockout ? -1 : game.BuyIn;

    /// <summary>
    /// Repeats the request to leave until the server answers or the player rejoins. Until then, the next start may lead back to the table,
    /// so the buy-in stays saved.
    /// </summary>
    private async void ReportLeft(BaseGame game)
    {
        m_UnreportedLeaves++;
        var isHeard = await TableService.Leave(game.GameId, () => IsDestroyed || Find(game.GameId) is { } again && again != game);
        if (!IsDestroyed) GamesControllerEvents.OnLeaveReported.Raise();
        m_UnreportedLeaves--;
        if (isHeard) TournamentManager.Instance.DeleteBuyInForTournament(game.Tournament, game.GameId);
        if (!IsDestroyed) GamesControllerEvents.OnLeftForGood.Raise();
    }

    /// <summary>Called when the player has left a table, if the server has to be asked for the balance.</summary>
    /// <param name="balance">Ends when the balance contains the chips from that table.</param>
    public async void AwaitChips(Task balance)
    {
        m_UnreportedLeaves++;
        await balance;
        m_UnreportedLeaves--;
        if (!IsDestroyed) GamesControllerEvents.OnLeftForGood.Raise();
    }

    private void Close(BaseGame game)
    {
        if (!m_Games.Contains(game)) return;
        if (m_Moves.Remove(game, out var move) && !(game.IsLeaving && move.To.ComesByItself))
        {
            move.Moved?.Invoke();
            Drop(game);
            EnqueueGame(move.To);
        }
        else Remove(game);
        EndWhenEmpty();
    }

    /// <summary>
    /// Closes a table while another one is being joined, usually in its place. Until that has ended, a picture of the closed one stays on the
    /// screen, so that no other table takes a press that was meant for it.
    /// </summary>
    internal void Drop(BaseGame game) => Remove(game, awaitsJoin: true);

    private void Remove(BaseGame game, bool awaitsJoin = false)
    {
        m_Games.Remove(game);
        m_Moves.Remove(game);
        if (m_Next == game) m_Next = null;
        game.Server.ForceKilled();
        if (m_Games.Count == 0 || awaitsJoin && game == Active) Holder.LeaveInSight(game, isJoining: awaitsJoin || Joins.IsLoading);
        game.Destroy();
        GamesControllerEvents.OnGameRemoved.Raise(game);
        PopupEvents.OnLeavingCostChanged.Raise();
        if (Active != game) return;
        Active = null;
        if (!awaitsJoin) ShowAnother();
    }

    internal void EndJoins()
    {
        if (Active is null) ShowAnother();
        EndWhenEmpty();
    }

    /// <summary>Shows one of the remaining tables. A press at this moment was meant for the one that has closed, so it is ignored.</summary>
    private void ShowAnother()
    {
        if (m_Games.Count == 0) return;
        PopupManager.Instance.IgnoreLatePress();
        Show(m_Games[0]);
    }

    private void EndWhenEmpty()
    {
        if (!IsPlaying) GamesControllerEvents.OnAllGameSessionsEnded.Raise();
    }
}
