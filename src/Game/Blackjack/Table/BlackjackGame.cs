using Quillfern.Engine;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Blackjack;

namespace Quillfern.Game.Blackjack.Table;

/// <summary>One open blackjack table, and what the player can do there. The server decides what is allowed.</summary>
public sealed class BlackjackGame : BaseGame
{
    /// <summary>Seconds after which the player may leave even if the server hasn't reported how the round has ended.</summary>
    private const float LONGEST_RESULT = 15;

    private bool m_LeavesAfterResult;

    public BlackjackGame(Seating seating) : base(seating)
    {
        Server = Connect(new BlackjackClientServerServiceComponent(), seating);
        Table = new BlackjackTable(seating.GameId, seating.Tournament, AddComponent(new TableQueue()));
        new BlackjackController(Table, Server, AddComponent(new ServerWatch(Events))).UserLeft += gone =>
        {
            if (gone.reason == BlackjackPlayerLeaveData.INACTIVE) LostSeat.Raise(gone.chipsLeft);
            End(TableEnd.Left);
        };
        Table.Events.OnExitQuestion.Add(StayForNow);
        Table.Queue.Played += AskAgainAfterResult;
        Subscribe();
    }

    public override BlackjackTable Table { get; }

    public override BlackjackClientServerServiceComponent Server { get; }

    public BlackjackEvents Events => Table.Events;

    public override bool AsksToLeave => !IsInterrupted;

    public override bool WaitsToLeave => IsLeaving || m_LeavesAfterResult;

    protected override string CostOfBet => "LEAVE_SURE_STAKE";

    protected override string CostOfQuitting => "QUIT_SURE_STAKE";

    /// <summary>
    /// Raised when the player has lost their seat because they haven't bet for too long, with the chips that they still had there.
    /// </summary>
    public event Action<long>? LostSeat;

    /// <summary>Places a bet. If the player has too few chips at the table, they are asked to buy some instead.</summary>
    public void Bet(long stake)
    {
        if (UserChips < stake)
        {
            Events.ShortOfChips();
            return;
        }
        Table.IsBetSent = true;
        Server.ProcessAction(BlackjackUserDecision.BET, -1, stake);
    }

    /// <param name="action">The player's answer, as it is called in messages.</param>
    /// <param name="asked">The server's question.</param>
    public void Decide(string action, BlackjackNextDecisionData asked)
    {
        Table.Answer = action;
        Server.ProcessAction(action, asked.handId, asked.handValue);
    }

    public override void RequestLeave() => AfterResult(() => Leave(Server.RequestExitBlackjack, Events.ExitQuestion));

    /// <summary>Leaves the table, and gives up any bet that is still on it.</summary>
    public override Task LeaveAtOnce()
    {
        AfterResult(() => Leave(Server.RequestToLeave));
        return UntilGone();
    }

    /// <summary>
    /// Runs an action that leaves the table. While the dealer draws cards, the action waits until the player has seen how the round has
    /// ended.
    /// </summary>
    private async void AfterResult(Action leave)
    {
        if (m_LeavesAfterResult) return;
        if (Table.AwaitsResult && !IsInterrupted)
        {
            m_LeavesAfterResult = true;
            var isLate = new RealSeconds(LONGEST_RESULT);
            var isHere = await Waits.WaitUntil(() => !Table.AwaitsResult || isLate.IsOver(), DestroyToken);
            m_LeavesAfterResult = false;
            if (!isHere) return;
        }
        leave();
    }

    /// <summary>
    /// Asks to leave again after the result. The player first asked when the round was already decided but not yet shown, and the server
    /// doesn't answer such a request.
    /// </summary>
    private void AskAgainAfterResult()
    {
        if (!IsLeaving || !Table.AwaitsResult) return;
        StayForNow();
        RequestLeave();
    }
}
