using Quillfern.Engine;
using Quillfern.Game.Poker.Table;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>The player's controls at one table. They lie over its view and belong to no other.</summary>
public sealed class PokerHud : Node
{
    private readonly PokerDecisionView m_Decision;

    public PokerHud(PokerGame game)
    {
        Stretch = 0;
        m_Decision = new PokerDecisionView();
        m_Decision.PlayerAction += game.Decisions.Answer;
        Add(m_Decision);
        var events = game.Events;
        events.OnTurnStart += (_, turn, player) => StartTurn(turn, player);
        events.OnMove += (_, _, player) =>
        {
            if (player.IsClientUser) m_Decision.HidePokerDecision();
        };
        events.OnInitRoom += (_, _) => m_Decision.HidePokerDecision();
        events.OnHideTimer += m_Decision.HidePokerDecision;
    }

    private void StartTurn(PokerTurnStartData turn, PokerPlayerData player)
    {
        if (player.IsClientUser) m_Decision.ShowPokerDecision(turn);
        else m_Decision.HidePokerDecision();
    }
}
