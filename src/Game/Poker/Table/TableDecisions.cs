using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>Sends the player's decisions at a table to the server, which checks them.</summary>
public sealed class TableDecisions
{
    private readonly PokerTable m_Table;
    private readonly ServerWatch m_Watch;

    internal TableDecisions(PokerTable table, ServerWatch watch) => (m_Table, m_Watch) = (table, watch);

    /// <summary>Folds, calls or raises. If there is nothing to call, a call is a check.</summary>
    /// <param name="action">The player's answer.</param>
    /// <param name="chips">The chips that a raise puts in now, the call included. The whole stack means all in.</param>
    public void Answer(PokerPlayer.Action action, long chips = 0)
    {
        m_Watch.Expect(1);
        m_Table.Server.SubmitUserDecision(action, chips);
        m_Table.EndTurn();
    }

    public void ShowCards(bool show)
    {
        m_Table.Server.SendShowOrHideCards(show);
        m_Table.Events.CardsChosen(show);
    }

    /// <summary>
    /// Reports that the local player is back. They count as present at once. The server takes their next decision after this report, so
    /// nobody has to wait for its answer.
    /// </summary>
    public void ImBack()
    {
        m_Table.Server.SendPlayerBack();
        if (m_Table.Seats.User is { } user) m_Table.Return(user);
    }
}
