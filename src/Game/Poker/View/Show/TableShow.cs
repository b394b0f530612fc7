/*
 * Connects the events of a poker game to the objects that show them. Begin creates one Pace and
 * hands it to the bet, hand, seat and winnings shows, so that a showdown cut short in one of them
 * hurries all of them. Events that carry a TableStep go through view.Play with that step, while
 * the others call their handler directly.
 */
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;

namespace Quillfern.Game.Poker.View;

/// <summary>Plays the events of a table on its view, one after the other, and reports to the table when each has been shown.</summary>
internal static class TableShow
{
    public static void Begin(PokerView view, PokerGame game)
    {
        var (table, events) = (game.Table, game.Events);
        var pace = new Pace(view, table.Queue);
        // The order follows the dependencies: the hand needs the bets, and seats and winnings need
        // both.
        var bets = new BetShow(view, table, pace);
        var hand = new HandShow(view, table, pace, bets);
        var seats = new SeatShow(view, table, pace, bets, hand);
        var winnings = new WinningsShow(view, table, pace, bets, hand);

        // The work is passed as a function, so that view.Play decides when it starts. Calling it
        // here would start it as soon as the event arrives.
        void Play(TableStep step, Func<Task> show) => view.Play(step, show);

        events.OnInitRoom.Add((step, room) => Play(step, () => seats.Enter(room)));
        events.OnDealerIndex.Add((step, place) => Play(step, () => hand.MoveButton(place)));
        events.OnNewHandStarted.Add((step, _) => Play(step, hand.Begin));
        events.OnDealCards.Add((step, deal) => Play(step, () => hand.Deal(deal)));
        events.OnTurnStart.Add((step, turn, player) => Play(step, () => bets.StartTurn(turn, player)));
        events.OnMove.Add((step, move, player) => Play(step, () => bets.Move(move, player)));
        events.OnNewRound.Add((step, round) => Play(step, () => hand.OpenCards(round)));
        events.OnPlayerCardsRevealed.Add((step, _, player) => Play(step, () => hand.Reveal(player)));
        events.OnShowOrHideCards.Add((step, asked, player) => Play(step, () => winnings.AskToShow(asked, player)));
        events.OnDevideWin.Add((step, division) => Play(step, () => winnings.Divide(division)));
        events.OnUserLeft.Add((step, player) => Play(step, () => seats.Leave(player)));
        events.OnRebuyActivated.Add((step, player) => Play(step, () => seats.Update(player)));
        events.OnPlayerIsAway.Add((step, player) => Play(step, () => seats.MarkAway(player, true)));

        // These events have no step to end, so their handlers don't go through view.Play. They can
        // run while a step is still being shown.
        events.OnUserJoined.Add(seats.Join);
        events.OnPlayerIsBack.Add(player => seats.MarkAway(player, false));
        events.OnPlayerStatus.Add(seats.Mark);
        events.OnCardsChosen.Add(winnings.Choose);
        // An interruption drops both the betting round and the open question about showing cards,
        // since what follows may belong to another hand.
        events.OnInterrupted.Add(bets.ForgetRound);
        events.OnInterrupted.Add(winnings.ForgetQuestion);
    }
}
