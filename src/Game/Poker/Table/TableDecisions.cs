using Quillfern.Game.Tables;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>What the player can do at a table. The server judges; one decision is sent for each turn and never repeated.</summary>
public sealed class TableDecisions
{
    private readonly PokerTable m_Table;
    private readonly ServerWatch m_Watch;

    internal TableDecisions(PokerTable table, ServerWatch watch) => (m_Table, m_Watch) = (table, watch);

    /// <summary>Folds, calls, which is a check where there is nothing to call, or raises.</summary>
    /// <param name="action">What he does.</param>
    /// <param name="chips">What a raise puts in now, the call included; the whole stack is all-in.</param>
    public void Answer(PokerPlayer.Action action, long chips = 0)
    {
        m_Watch.Expect(1);
        m_Table.Server.SubmitUserDecision(action, chips);
        m_Table.EndTurn();
    }

    public void ShowCards(bool show) => m_Table.Server.SendShowOrHideCards(show);
    public void ImBack() => m_Table.Server.SendPlayerBack();
    public void Rebuy(long buyIn) => m_Table.Server.DoRebuy(buyIn);
}
