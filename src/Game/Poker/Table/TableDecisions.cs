using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>What the player can do at a table. The server judges; one decision is sent for each turn and never repeated.</summary>
public sealed class TableDecisions
{
    private readonly PokerTable m_Table;
    private readonly ServerWatch m_Watch;

    internal TableDecisions(PokerTable table, ServerWatch watch) => (m_Table, m_Watch) = (table, watch);

    public void Fold() => Send(PokerPlayer.Action.FOLD, 0);

    /// <summary>Checks where there is nothing to call.</summary>
    public void Call() => Send(PokerPlayer.Action.CALL, 0);

    /// <summary>Chips to put in now, the call included; the whole stack is all-in.</summary>
    public void Raise(long chips) => Send(PokerPlayer.Action.RAISE, chips);

    public void ShowCards(bool show) => m_Table.Server.SendShowOrHideCards(show);
    public void ImBack() => m_Table.Server.SendPlayerBack();
    public void Rebuy(long buyIn) => m_Table.Server.DoRebuy(buyIn);

    private void Send(PokerPlayer.Action action, long chips)
    {
        m_Watch.Expect(1);
        m_Table.Server.SubmitUserDecision(action, chips);
        m_Table.Events.HideTimer();
    }
}
