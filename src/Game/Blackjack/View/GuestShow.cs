/*
 * Keeps the seats in step with the table's players. Enter rebuilds the whole picture without
 * animation, in a fixed order: clear the old round, replace the seats, lay the hands, then mark
 * who isn't playing. Join and Leave change a single seat and take from Pace whether to animate.
 */
using Quillfern.Game.Blackjack.Table;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Blackjack.View;

/// <summary>Shows who sits at the table, who comes and who leaves.</summary>
internal sealed class GuestShow(BlackjackView view, BlackjackTable table, Pace pace, PaymentShow payment)
{
    /// <summary>Shows the table as it is now, and replaces what was shown before.</summary>
    public Task Enter()
    {
        // The end of the last round may have been missed.
        pace.ShowdownBusy = false;
        // Old cards have to go before Lay runs, since a hand view reuses its cards by index and
        // removes none: two new cards over five old ones would leave three behind.
        payment.ClearTable(instant: true);
        view.Dealer.StopTakingBets();
        view.Balloon.Hide();
        foreach (var seat in view.Seats.ToArray()) view.Unseat(seat.Player, instant: true);
        foreach (var player in table.Seats.Players) view.Seat(player, instant: true);
        foreach (var hand in table.Hands.Values) Lay(hand);
        var isPlaying = table.Hands.Count > 0;
        // While hands are on the table, a seated player without one is shown as folded. Between
        // rounds nobody is.
        foreach (var player in table.Seats.Players)
            view.SeatOf(player.ServerSeatIndex)?.SetFolded(isPlaying && !table.HandsOf(player.ServerSeatIndex).Any(), instant: true);
        view.UserSeat?.TellToWait(isPlaying && !table.IsUserIn);
        return Task.CompletedTask;
    }

    public void Join(PokerPlayerData player)
    {
        pace.Play(SoundNames.PLAYER_JOIN, oneShot: true);
        view.Seat(player, pace.Instant);
    }

    /// <summary>
    /// Covers both places of a split. The returned task is already complete, so nothing here waits
    /// for the cards and chips to arrive.
    /// </summary>
    public Task Leave(PokerPlayerData player)
    {
        if (!pace.Instant) pace.Play(SoundNames.PLAYER_LEAVE, oneShot: true);
        foreach (var place in view.PlacesOf(player))
        {
            place.Cards.Sweep(view.Dealer.Hand, pace.Instant);
            place.Stake.Push(view.Dealer.Hand, pace.Instant, PaymentShow.TO_DEALER);
        }
        view.Unseat(player, pace.Instant);
        return Task.CompletedTask;
    }

    private void Lay(BlackjackHandData hand)
    {
        // Seats count from 0, so an index equal to their number means the dealer, who has no bet.
        if (hand.playerIndex != table.Seats.Size)
        {
            // Splitting comes before the bet is raised, because it moves both places apart. The
            // call for the second hand just repeats the same positions.
            if (table.HandsOf(hand.playerIndex).Count() > 1) view.Split(table.Seats.PlaceOf(hand.playerIndex), isSplit: true, 0);
            // The bet on a busted hand already belongs to the house.
            if (!hand.busted) view.Of(hand).Stake.Raise(hand.amountBet, default, HandStatuses.StakeOf(HandStatus.None), instant: true);
        }
        var cards = view.CardsOf(hand);
        cards.Lay(hand.cards);
        cards.SetValue(HandTotals.Write(hand.handValues, onlyHighest: hand.isDoubled), instant: true);
        // The status comes after the cards, since SetStatus outlines and dims only those already
        // in the row.
        if (hand.busted) cards.SetStatus(HandStatus.Bust, instant: true);
        else if (hand.blackjack) cards.SetStatus(hand.playerIndex == table.Seats.Size ? HandStatus.DealerBlackjack : HandStatus.Blackjack, instant: true);
    }
}
