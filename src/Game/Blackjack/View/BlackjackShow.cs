using Quillfern.Game.Blackjack.Table;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Tables;

namespace Quillfern.Game.Blackjack.View;

/// <summary>Plays what happens at a blackjack table on its view, one step after the other, and tells the table when each has been seen.</summary>
internal static class BlackjackShow
{
    public static void Begin(BlackjackView view, BlackjackGame game)
    {
        var (table, events) = (game.Table, game.Events);
        var pace = new Pace(view, table.Queue);
        var seats = new GuestShow(view, table, pace);
        var payment = new PaymentShow(view, table, pace);
        var round = new RoundShow(view, table, pace, payment);

        void Play(TableStep step, Func<Task> show) => view.Play(step, show);

        events.OnInitRoom += (step, _) => Play(step, seats.Enter);
        events.OnAskBet += (step, asked) => Play(step, () => round.TakeBets(asked));
        events.OnBetPlaced += (step, hand, player) => Play(step, () => round.Bet(hand, player));
        events.OnInitRound += (step, told) => Play(step, () => round.Deal(told.Hands));
        events.OnNextDecision += (step, asked, player) => Play(step, () => round.StartTurn(asked, player));
        events.OnStandDecision += (step, hand, player) => Play(step, () => round.Stand(hand, player));
        events.OnHitDecision += (step, hand, player) => Play(step, () => round.Hit(hand, player));
        events.OnDoubleDecision += (step, hand, player) => Play(step, () => round.Double(hand, player));
        events.OnSplitDecision += (step, split, player) => Play(step, () => round.Split(split, player));
        events.OnDealerCards += (step, hand) => Play(step, () => round.DrawForDealer(hand));
        events.OnEndRound += (step, hands) => Play(step, () => payment.Settle(hands));
        events.OnUserLeft += (step, player) => Play(step, () => seats.Leave(player));

        events.OnUserJoined += seats.Join;
    }
}
