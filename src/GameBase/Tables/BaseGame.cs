using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Tables;

public enum TableEnd
{
    /// <summary>The player has left, or the server has closed the table.</summary>
    Left,

    /// <summary>The player has left, but the server may not know it.</summary>
    LeftUnheard,

    /// <summary>The server has refused or removed the player, and has usually sent the reason.</summary>
    Refused,

    /// <summary>The table can't be reached.</summary>
    ConnectionFailed,
}

/// <summary>One open table of any game: its connection, its logic and its view.</summary>
public abstract class BaseGame : Node
{
    /// <summary>
    /// Seconds to wait for the server's answer when the player leaves. After that the table closes anyway, so that nobody is kept there by
    /// a silent server.
    /// </summary>
    private const float LONGEST_LEAVE = 5;
    private const float LEAST_SECONDS = 5;

    /// <summary>
    /// Seconds until the table asks a player to confirm that they leave, because the answer to their request was lost. Usually the game has
    /// learned by then whether the server has let them go already.
    /// </summary>
    private const float UNTIL_CONFIRM = 0.7f;

    /// <summary>
    /// Seconds for which the game tries to replace a lost connection, until the player is told that the table can't be reached. Then the
    /// pause between two attempts.
    /// </summary>
    private const float LONGEST_RETURN = 60, PAUSE = 2;

    /// <summary>When the table was last connected, and when its connection was last lost, in seconds of <see cref="GameTime.Real"/>.</summary>
    private double m_Began = Stage.Current.Time.Real, m_LostAt;
    private Routine? m_Leaving;
    private Routine? m_Reconnecting;

    /// <summary>How the table has ended for the player. Null if it hasn't.</summary>
    private TableEnd? m_End;

    /// <summary>
    /// Whether a player who has asked to leave will certainly leave. If not, the server may still ask them to confirm it.
    /// </summary>
    private bool m_IsSure;

    /// <summary>Asks a player who isn't sure whether they want to leave. Null if they certainly leave.</summary>
    private Action? m_Confirm;

    /// <summary>Calls <see cref="m_Confirm"/> after a moment. Null if that was never needed.</summary>
    private Routine? m_Confirming;
    private (string Cost, string Kept, long Won) m_ReportedCost = ("", "", 0);

    protected BaseGame(Seating seating)
    {
        (Name, BuyIn) = ($"{GetType().Name} {seating.GameId}", seating.BuyIn);
        AutoTopOff = seating.AutoTopOff && !seating.Tournament.IsKnockout;
        Add(Popups = new PokerPopupManager(seating.GameId));
    }

    public abstract BaseTable Table { get; }

    public abstract TableClientServerServiceComponent Server { get; }

    /// <summary>The view of the table. Null if the table is played without being shown.</summary>
    public TableView? View
    {
        get;
        set
        {
            field = value;
            if (value is not null) Add(value);
        }
    }

    /// <summary>Shows what the table reports itself. Its popups wait below those that the player has opened.</summary>
    public PokerPopupManager Popups { get; }

    public Tournament Tournament => Table.Tournament;
    public string GameId => Table.GameId;
    public long BuyIn { get; }

    /// <summary>Whether the player's stack is filled up from their purse. Never in cups.</summary>
    public bool AutoTopOff { get; private set; }

    /// <summary>Whether the server asks the player to confirm when they want to leave.</summary>
    public virtual bool AsksToLeave => false;

    /// <summary>Whether the player has asked to leave and waits for the server.</summary>
    public bool IsLeaving { get; private set; }

    /// <summary>
    /// Whether the server may have let the player go, although they haven't confirmed that they leave. True from their request on, until they
    /// decide to stay or the server describes the table again, which shows that they still sit there.
    /// </summary>
    internal bool MayHaveLeft { get; private set; }

    /// <summary>Whether the player wants to leave and the table hasn't closed yet, even if the server hasn't been asked.</summary>
    public virtual bool WaitsToLeave => IsLeaving;

    /// <summary>Whether the table has ended for the player, or is certain to end soon. It then shows no new buttons.</summary>
    public bool IsClosing => m_End is not null || IsLeaving && m_IsSure;

    /// <summary>Whether play has ended for the player, who can still look at the result.</summary>
    public bool IsFinished { get; private set; }

    /// <summary>Whether the server may have given the player a seat with their chips, even if this table doesn't show one yet.</summary>
    public bool MayHaveSeat { get; set; }

    /// <summary>The chips in front of the player.</summary>
    public long UserChips => Table.Seats.User?.UserChips ?? 0;

    /// <summary>How many more chips the player has than they brought to the table. Never negative.</summary>
    public long ChipsWon => Table.Seats.User is { } user ? Math.Max(0, user.UserChips - user.UserBuyin) : 0;

    /// <summary>Raised when the table has come onto the screen, before it is drawn.</summary>
    public event Action? Shown;

    /// <summary>
    /// A sentence about what the player loses by leaving now; empty if they lose nothing. It is shown when the player is asked whether they
    /// want to leave.
    /// </summary>
    public Text LeavingCost => IsInCup ? CostOfGivingUp : BetWith(CostOfBet);

    /// <summary>
    /// A sentence about what happens to the player's chips if they leave now and lose nothing by it. In a cup that has begun, that is only so once
    /// they have left. The question is then still in sight for a moment, and keeps its words.
    /// </summary>
    public Text KeptChips => Tournament.IsKnockout && Table.HasBegun ? LeaveQuestion.Describe(CostOfGivingUp)
        : Text.By(() => Text.Key(Table.IsUserBroke ? "LEAVE_SURE_BROKE" : "LEAVE_SURE").Value);

    /// <summary>
    /// Like <see cref="LeavingCost"/>, but for a player who logs out. In a cup that has begun, their seat is kept, since they may be back
    /// soon.
    /// </summary>
    public Text LogoutCost => IsInCup ? CostOfAbsence : BetWith(CostOfBet);

    /// <summary>
    /// A sentence about what the player loses by quitting the game; empty if they lose nothing. If this client runs the server, a cup
    /// waits until the player is back, since the server stops together with the client. Only the running hand is played to its end.
    /// </summary>
    public Text QuittingCost => IsInCup && !ApplicationManager.Instance.Config.IsHost ? CostOfAbsence : BetWith(CostOfQuitting);

    /// <summary>Whether the player has, or may have, a place at the table that they can lose.</summary>
    private bool HasPlace => !IsFinished && !Tournament.IsTutorial && (Table.Seats.User is not null || !Table.IsReady);

    /// <summary>
    /// Whether the player waits for a cup, as far as the game knows. While the connection is lost, the cup may begin without a message.
    /// </summary>
    public bool IsWaitingForCup => m_End is null && !IsFinished
        && Tournament is { IsKnockout: true, IsTutorial: false } && Table is { IsEntered: true, HasBegun: false };

    /// <summary>
    /// Whether the player plays in a cup that has begun. If its table isn't ready, the player may be joining it again after it has begun.
    /// </summary>
    private bool IsInCup => HasPlace && Tournament.IsKnockout && (Table.HasBegun || !Table.IsReady);

    /// <summary>What it costs to leave a cup that has begun.</summary>
    private Text CostOfGivingUp => CostOfCup("LEAVE_SURE_CUP", "LEAVE_SURE_CUP_WITHOUT_AMOUNT");

    /// <summary>What it costs to be away from a cup that goes on.</summary>
    private Text CostOfAbsence => CostOfCup("LOGOUT_SURE_CUP", "LOGOUT_SURE_CUP_WITHOUT_AMOUNT");

    /// <param name="withTicket">The key of the text for a player who may have joined with a ticket instead of chips.</param>
    private Text CostOfCup(string withChips, string withTicket) => Tournament.Template.FeeItemId > 0 && BuyIn == Tournament.MinBuyin
        ? Text.Key(withTicket)
        : Text.Key(withChips, ("AMOUNT", Amounts.Written(BuyIn)));

    /// <summary>Returns this text if the player has a bet in the running hand, or else an empty one.</summary>
    private Text BetWith(string key) => HasPlace && Table.HasUserBet ? Text.Key(key) : default;

    /// <summary>The key of the text that says what happens to the player's bet when they leave the table.</summary>
    protected virtual string CostOfBet => "LEAVE_SURE_BET";

    /// <summary>The key of the text that says what happens to the bet when the player quits the game.</summary>
    protected virtual string CostOfQuitting => CostOfBet;

    /// <summary>
    /// Raised once when the table has ended for the player, with the server's reason if there is one. Raised again if the player leaves a table
    /// that can't be reached.
    /// </summary>
    public event Action<BaseGame, TableEnd, ErrorMessageObject?>? Ended;

    internal void ComeIntoSight() => Shown.Raise();

    /// <inheritdoc cref="BaseTable.IsInterrupted"/>
    public bool IsInterrupted => Table.IsInterrupted;

    /// <summary>
    /// Raised when the connection was lost and the server can be reached again. The player's seat then has to be requested again, before
    /// <see cref="Renew"/> is called.
    /// </summary>
    public event Action<BaseGame>? Interrupted;

    /// <summary>Called when the player has been asked whether they really want to leave, and stays.</summary>
    public void Stay() => MayHaveLeft = false;

    /// <summary>Buys more chips from the player's purse for this table.</summary>
    public void Rebuy(long buyIn) => Server.DoRebuy(buyIn);

    /// <summary>Asks the server to let the player leave. If <see cref="AsksToLeave"/> is set, the player may have to confirm it.</summary>
    public virtual void RequestLeave() => _ = LeaveAtOnce();

    /// <summary>
    /// Leaves the table, even during a hand. If the table's server doesn't answer, the table closes all the same, and
    /// <see cref="TableService.Leave"/> repeats the request.
    /// </summary>
    /// <returns>
    /// A task that ends when the table has closed, when the result of a cup has arrived, or when the server asks the player to confirm.
    /// </returns>
    public virtual Task LeaveAtOnce()
    {
        // In a lesson that hasn't begun, there is nothing to wait for.
        if (IsFinished || Tournament.IsTutorial && !Table.IsReady) End(TableEnd.LeftUnheard);
        else Leave(Server.RequestToLeave);
        return UntilGone();
    }

    /// <summary>
    /// Called after the server's last message, which also answers a request to leave. The table stays as it is until the player closes it.
    /// </summary>
    public void Finish()
    {
        (IsFinished, IsLeaving) = (true, false);
        m_Leaving?.Stop();
        Server.ForceKilled();
        // The player's next turn may still be waiting to be shown, and would call them back.
        Table.Queue.Close();
        Table.EndTurn();
        Table.Events.Over();
        ReportCost();
    }

    /// <summary>Changes <see cref="AutoTopOff"/>. Cups ignore it.</summary>
    internal void SetTopOff(bool isOn)
    {
        if (Tournament.IsKnockout) return;
        AutoTopOff = isOn;
        Server.SetTopOff(isOn);
    }

    /// <summary>Replaces a lost connection. The server then describes the whole table, and the player goes on where they were.</summary>
    internal void Renew(string ip, int port)
    {
        m_Began = Stage.Current.Time.Real;
        Server.Renew(ip, port);
    }

    /// <summary>Requests the player's seat again after a pause, because the last attempt has brought no answer.</summary>
    internal void AskAgain() => this.DelayedAction(() =>
    {
        if (m_End is null) Interrupted.Raise(this);
    }, PAUSE);

    /// <summary>Called when a new connection has failed. Tries again, but not for ever.</summary>
    internal void FailToReturn()
    {
        if (LeaveUnheard()) return;
        if (IsInterrupted && Stage.Current.Time.Real - m_LostAt < LONGEST_RETURN) AskAgain();
        else End(TableEnd.ConnectionFailed);
    }

    /// <summary>
    /// Ends the table because the server has let the player go. A cup that has begun stays open, since only its result ends it.
    /// </summary>
    public void EndWithoutResult()
    {
        if (!Tournament.IsKnockout || Tournament.IsTutorial || !Table.IsReady || !Table.HasBegun) End(TableEnd.Left);
    }

    /// <summary>Connects to the server. A sample table has no address, and receives its messages from the game itself.</summary>
    protected override void OnStart()
    {
        if (Server.ServerIP.Length > 0) Server.Init();
    }

    protected override void OnDestroy() => Table.Events.Over();

    /// <summary>Makes the table's connection.</summary>
    protected T Connect<T>(T server, Seating seating) where T : TableClientServerServiceComponent
    {
        (server.UserID, server.RoomID) = ((int)UserManager.Instance.Information.UserID, seating.GameId);
        (server.ServerIP, server.ServerPort) = (seating.ServerIp, seating.ServerPort);
        return AddComponent(server);
    }

    /// <summary>Connects the events of table and server. The constructor of each game calls this when it has made both.</summary>
    protected void Subscribe()
    {
        Server.OnRoomJoined += () =>
        {
            MayHaveSeat = true;
            Server.SendReady(BuyIn, Tournament.Name, Tournament.Uid, Tournament.Template.WorldTemplateId.ToString(), AutoTopOff);
        };
        Server.OnRoomClosed += EndWithoutResult;
        Server.OnError += error => End(TableEnd.Refused, error);
        Server.OnConnectionFailed += FailToReturn;
        Server.OnSfConnectionStateReport += state =>
        {
            if (state == ConnectionState.Disconnected) Interrupt();
        };
        Server.OnConnectionLost += () => LeaveUnheard();
        Server.OnRestartGame += () =>
        {
            Server.Rest();
            if (!LeaveUnheard()) Interrupted.Raise(this);
        };
        Table.Events.OnEntered.Add(() =>
        {
            var wasInterrupted = IsInterrupted;
            Table.IsInterrupted = MayHaveLeft = false;
            if (!wasInterrupted || !IsLeaving) return;
            // The player wanted to stop waiting for a cup. Now the table knows whether it has begun.
            StayForNow();
            if (IsWaitingForCup) Leave(Server.RequestToLeave);
        });
        Server.OnTokenUpdated += ExternalCommunicationManager.Instance.ResetTokenExpiringTime;
        Server.OnSfResponseTime += Table.Events.ResponseTime;
        Server.OnMaintenanceMode += Table.Events.MaintenanceMode;
        Server.OnAutoTopoff += Table.TopOff;
        Server.OnAutoTopoff += Server.ConfirmTopOff;
        Server.OnOther += (command, payload) => GamesController.Instance.Dispatch(this, command, payload);
        Table.Queue.Overflowed += Reconnect;
        Table.Queue.StepFailed += ReconnectSoon;
        Table.Queue.Played += ReportCost;
        Table.TouchLost += ReconnectSoon;
    }

    protected Task UntilGone() => Waits.WaitUntil(() => IsDestroyed || !WaitsToLeave);

    /// <param name="ask">Sends the request to the server.</param>
    /// <param name="confirm">
    /// Asks the player to confirm that they want to leave, and calls <see cref="StayForNow"/>. The server normally does that. If it can't be
    /// heard and leaving costs something, the table does. Until then, the player keeps their turn. Null if they will certainly leave.
    /// </param>
    protected void Leave(Action ask, Action? confirm = null)
    {
        if (IsLeaving) return;
        (IsLeaving, m_IsSure, m_Confirm) = (true, confirm is null, confirm);
        if (IsInterrupted)
        {
            LeaveUnheard();
            return;
        }
        ask();
        MayHaveLeft = !m_IsSure;
        if (m_IsSure) Table.EndTurn();
        m_Leaving = Run(LeaveAnyway());
    }

    /// <summary>
    /// Stops waiting for the server to let the player leave. Called when it asks whether the player is sure, or when the request has to be
    /// sent again.
    /// </summary>
    protected void StayForNow()
    {
        IsLeaving = false;
        m_Leaving?.Stop();
    }

    protected void End(TableEnd end, ErrorMessageObject? error = null)
    {
        // A table that can't be reached stays open until the player has read so, or leaves it.
        if (m_End is not null && (m_End, end) is not (TableEnd.ConnectionFailed, TableEnd.LeftUnheard)) return;
        m_End = end;
        Table.Queue.Close();
        if (end == TableEnd.ConnectionFailed) StayForNow();
        else m_Leaving?.Stop();
        Ended.Raise(this, end, error);
    }

    /// <summary>
    /// Ends the table if the player has asked to leave, although the server may not know it. If they were waiting for a cup, it may have begun
    /// meanwhile, and leaving would cost them the buy-in. So they stay until the server can say whether it has. They also stay if they still
    /// have to confirm that they give up a bet.
    /// </summary>
    /// <returns>Whether the table has ended.</returns>
    private bool LeaveUnheard()
    {
        if (!WaitsToLeave) return false;
        if (IsLeaving && m_Confirm is not null && !LeavingCost.IsEmpty)
        {
            if (!MayHaveLeft) m_Confirm();
            else if (m_Confirming is not { IsDone: false }) m_Confirming = this.DelayedAction(m_Confirm, new RealSeconds(UNTIL_CONFIRM));
            return false;
        }
        if (!IsWaitingForCup)
        {
            End(TableEnd.LeftUnheard);
            return true;
        }
        // Later calls don't extend the time limit.
        if (!m_IsSure) return false;
        m_IsSure = false;
        m_Leaving?.Stop();
        m_Leaving = this.DelayedAction(StayForNow, new RealSeconds(LONGEST_RETURN));
        return false;
    }

    /// <summary>
    /// Leaves the table in sight without the player's answers, until the server has described it again. Messages that haven't been shown
    /// yet are part of that description.
    /// </summary>
    private void Interrupt()
    {
        if (m_End is not null) return;
        if (!IsInterrupted) m_LostAt = Stage.Current.Time.Real;
        (Table.IsInterrupted, Table.IsReady) = (true, false);
        m_Reconnecting?.Stop();
        m_Reconnecting = null;
        Table.Queue.Drop();
        Table.Events.Interrupted();
        Table.EndTurn();
        ReportCost();
    }

    /// <summary>
    /// Raises an event when leaving has new consequences, or the player has won or lost chips, so that a popup that asks whether to leave is
    /// updated.
    /// </summary>
    private void ReportCost()
    {
        var now = (LeavingCost.Value, KeptChips.Value, ChipsWon);
        if (now == m_ReportedCost) return;
        m_ReportedCost = now;
        PopupEvents.OnLeavingCostChanged.Raise();
    }

    /// <summary>Gives up the connection. A new one then brings the table's whole state.</summary>
    private void Reconnect() => Server.SFSConnectionState = ConnectionState.Disconnected;

    private void ReconnectSoon() => m_Reconnecting ??= Run(ReconnectAfterPause());

    // Waits until the table has been connected for a few seconds, so that a server whose messages never make sense isn't asked without a pause.
    private IEnumerator ReconnectAfterPause()
    {
        yield return new RealSeconds((float)(m_Began + LEAST_SECONDS - Stage.Current.Time.Real));
        Reconnect();
    }

    private IEnumerator LeaveAnyway()
    {
        yield return new RealSeconds(LONGEST_LEAVE);
        Log.Warning($"Table {GameId} has not answered the request to leave.");
        if (!LeaveUnheard()) Reconnect();
    }
}
