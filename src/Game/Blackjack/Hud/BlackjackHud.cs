using Quillfern.Engine;
using Quillfern.Game.Blackjack.Table;
using Quillfern.Game.Blackjack.View;
using Quillfern.Game.Core.Sounds;

namespace Quillfern.Game.Blackjack.Hud;

/// <summary>The player's controls at one blackjack table. They lie over its view and belong to no other.</summary>
public sealed class BlackjackHud : Node
{
    private readonly BlackjackDecisionView m_Decision = new();

    public BlackjackHud(BlackjackGame game, BlackjackView view)
    {
        Stretch = 0;
        Add(m_Decision);
        m_Decision.Bet += (stake, from) =>
        {
            view.PressedStake = from;
            game.Bet(stake);
        };
        m_Decision.Decided += game.Decide;
        Subscribe(game);
        Hear(game.Events.OnAskBet, (_, _) => SoundManager.Instance.PlaySound(SoundNames.YOUR_TURN, oneShot: true));
        Hear(game.Events.OnNextDecision, (_, _, player) =>
        {
            // Where he looks his cards speak for themselves.
            if (player.IsClientUser && !view.IsInSight) SoundManager.Instance.PlaySound(SoundNames.YOUR_TURN, oneShot: true);
        });
    }

    private void Subscribe(BlackjackGame game)
    {
        var events = game.Events;
        Hear(events.OnTurnOver, () =>
        {
            m_Decision.HideBlackjackBetInterface();
            m_Decision.HideBlackjackDecision();
        });
        Hear(events.OnAskBet, (_, asked) => Offer(game, asked.bets));
        Hear(events.OnChipsUpdated, player =>
        {
            // A stake may be within his reach now.
            if (player.IsClientUser && game.Table.OpenStakes.Count > 0) Offer(game, game.Table.OpenStakes);
        });
        Hear(events.OnNextDecision, (_, asked, player) =>
        {
            if (player.IsClientUser && !game.IsClosing) m_Decision.ShowBlackjackDecision(asked);
        });
    }

    private void Offer(BlackjackGame game, IReadOnlyList<int> stakes)
    {
        if (!game.IsClosing) m_Decision.ShowBlackjackBetInterface(stakes, game.UserChips);
    }
}
