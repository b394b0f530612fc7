using Quillfern.Game.Poker.Table;
using Quillfern.Game.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>Plays what happens at a table on its view, one step after the other, and tells the table when each has been seen.</summary>
internal static class TableShow
{
    public static void Begin(PokerView view, PokerGame game)
    {
        var (table, events) = (game.Table, game.Events);
        var pace = new Pace(view, table.Queue);
        var bets = new BetShow(view, table, pace);
        var seats = new SeatShow(view, table, pace, bets);
        var hand = new HandShow(view, table, pace, bets);
        var winnings = new WinningsShow(view, table, pace, bets, hand);

        void Play(TableStep step, Func<Task> show) => view.Play(step, show);

        events.OnInitRoom += (step, room) => Play(step, () => seats.Enter(room));
        events.OnDealerIndex += (step, place) => Play(step, () => hand.MoveButton(place));
        events.OnNewHandStarted += (step, _) => Play(step, hand.Begin);
        events.OnDealCards += (step, deal) => Play(step, () => hand.Deal(deal));
        events.OnTurnStart += (step, turn, player) => Play(step, () => bets.StartTurn(turn, player));
        events.OnMove += (step, move, player) => Play(step, () => bets.Move(move, player));
        events.OnNewRound += (step, round) => Play(step, () => hand.OpenCards(round));
        events.OnPlayerCardsRevealed += (step, _, player) => Play(step, () => hand.Reveal(player));
        events.OnShowOrHideCards += (step, asked, player) => Play(step, () => winnings.AskToShow(asked, player));
        events.OnDevideWin += (step, division) => Play(step, () => winnings.Divide(division));
        events.OnUserLeft += (step, player) => Play(step, () => seats.Leave(player));
        events.OnRebuyActivated += (step, player) => Play(step, () => seats.Update(player));
        events.OnPlayerIsAway += (step, player) => Play(step, () => seats.MarkAway(player, true));

        events.OnUserJoined += seats.Join;
        events.OnPlayerIsBack += player => seats.MarkAway(player, false);
        events.OnPlayerStatus += seats.Mark;
        events.OnPlayersLeagueDataUpdated += player => view.Places.At(player.SeatIndex)?.Seat.FollowLeague();
        events.OnHideTimer += () => view.UserSeat?.EndTurn(pace.Instant);
    }
}
