/*
 * Connects a blackjack game's events to the objects that show them. Begin is called at the end of
 * the view's constructor, builds the payment, guest and round shows around one shared Pace, and
 * subscribes handlers that keep these objects in their closures. Most handlers only wrap their
 * work in a function and pass it to view.Play with the step, so raising the event doesn't itself
 * start the animation.
 */
using Quillfern.Game.Blackjack.Table;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;

namespace Quillfern.Game.Blackjack.View;

/// <summary>
/// Plays the events of a blackjack table on its view, one after the other, and reports to the table when each has been shown.
/// </summary>
internal static class BlackjackShow
{
    public static void Begin(BlackjackView view, BlackjackGame game)
    {
        var (table, events) = (game.Table, game.Events);
        var pace = new Pace(view, table.Queue);
        var payment = new PaymentShow(view, table, pace);
        var seats = new GuestShow(view, table, pace, payment);
        var round = new RoundShow(view, table, pace, payment);

        void Play(TableStep step, Func<Task> show) => view.Play(step, show);

        events.OnInitRoom.Add((step, _) => Play(step, seats.Enter));
        events.OnAskBet.Add((step, asked) => Play(step, () => round.TakeBets(asked)));
        events.OnBetPlaced.Add((step, hand, player) => Play(step, () => round.Bet(hand, player)));
        events.OnInitRound.Add((step, data) => Play(step, () => round.Deal(data.Hands, data.CardDealTime)));
        events.OnNextDecision.Add((step, asked, player) => Play(step, () => round.StartTurn(asked, player)));
        events.OnStandDecision.Add((step, hand, player) => Play(step, () => round.Stand(hand, player)));
        events.OnHitDecision.Add((step, hand, player) => Play(step, () => round.Hit(hand, player)));
        events.OnDoubleDecision.Add((step, hand, player) => Play(step, () => round.Double(hand, player)));
        events.OnSplitDecision.Add((step, split, player) => Play(step, () => round.Split(split, player)));
        events.OnDealerCards.Add((step, hand) => Play(step, () => round.DrawForDealer(hand)));
        events.OnEndRound.Add((step, hands) => Play(step, () => payment.Settle(hands)));
        events.OnUserLeft.Add((step, player) => Play(step, () => seats.Leave(player)));

        // Neither of these goes through Play: both run directly when their event is raised,
        // whatever step is being shown, and Join has no task to wait for.
        events.OnUserJoined.Add(seats.Join);
        events.OnToppedOff.Add((_, _) => round.KeepSeat());
    }
}
