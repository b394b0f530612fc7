using Quillfern.Engine;
using Quillfern.Game.Tables;
using Quillfern.Protocol.Blackjack;

namespace Quillfern.Game.Blackjack.Table;

/// <summary>One open blackjack table, and what the player can do there. The server judges.</summary>
public sealed class BlackjackGame : BaseGame
{
    public BlackjackGame(Seating seating) : base(seating)
    {
        Server = Connect(new BlackjackClientServerServiceComponent(), seating);
        Table = new BlackjackTable(seating.GameId, seating.Tournament, AddComponent(new TableQueue()));
        new BlackjackController(Table, Server, AddComponent(new ServerWatch(Events))).UserLeft += wasAway =>
        {
            if (wasAway) WasAway.Raise();
            End(TableEnd.Left);
        };
        Table.Events.OnExitQuestion.Add(StayForNow);
        Follow();
    }

    public override BlackjackTable Table { get; }

    public override BlackjackClientServerServiceComponent Server { get; }

    public BlackjackEvents Events => Table.Events;

    public override bool AsksToLeave => true;

    protected override string CostOfBet => "LEAVE_SURE_STAKE";

    /// <summary>The player has lost his seat since he has laid nothing down for too long.</summary>
    public event Action? WasAway;

    /// <summary>Lays down a stake. Who has less at the table is asked for more chips instead.</summary>
    public void Bet(long stake)
    {
        if (UserChips < stake) Events.ShortOfChips();
        else Server.ProcessAction(BlackjackUserDecision.BET, -1, stake);
    }

    /// <param name="action">By its name on the wire.</param>
    public void Decide(string action, BlackjackNextDecisionData asked) => Server.ProcessAction(action, asked.handId, asked.handValue);

    public void Rebuy(long buyIn) => Server.DoRebuy(buyIn);

    public override void RequestLeave() => Leave(Server.RequestExitBlackjack, isSure: false);

    /// <summary>Gives up what lies on the table.</summary>
    public void LeaveAtOnce() => Leave(Server.RequestToLeave);
}
