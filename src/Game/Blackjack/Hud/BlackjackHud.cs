using Quillfern.Engine;
using Quillfern.Game.Blackjack.Table;
using Quillfern.Game.Blackjack.View;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.Game.Blackjack.Hud;

/// <summary>The player's controls at one blackjack table, which lie over its view.</summary>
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
            // A player who is looking at the table sees that it is their turn, and needs no sound.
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
            if (!player.IsClientUser) return;
            // The player may be able to pay a higher bet now, or to double or split.
            if (game.Table.OpenStakes.Count > 0) Offer(game, game.Table.OpenStakes);
            m_Decision.ShowReach(game.UserChips);
        });
        Hear(events.OnNextDecision, (_, asked, player) =>
        {
            if (player.IsClientUser && !game.IsClosing) m_Decision.ShowBlackjackDecision(asked, game.UserChips);
        });
    }

    private void Offer(BlackjackGame game, IReadOnlyList<int> stakes)
    {
        if (!game.IsClosing) m_Decision.ShowBlackjackBetInterface(stakes, game.UserChips);
    }
}
