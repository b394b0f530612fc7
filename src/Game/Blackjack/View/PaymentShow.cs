using Quillfern.Game.Blackjack.Table;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Tables.View;
using Quillfern.Protocol.Blackjack;

namespace Quillfern.Game.Blackjack.View;

/// <summary>Shows what each hand has won, and clears the table.</summary>
internal sealed class PaymentShow(BlackjackView view, BlackjackTable table, Pace pace)
{
    public const float TO_DEALER = 0.33f;
    private const float NEXT_HAND = 0.35f, FROM_DEALER = 0.3f, TO_SEAT = 0.5f;

    /// <summary>
    /// Seconds from one paid player to the next, and after the last chips have arrived. Two winners take no longer than one, and five only
    /// 0.55 seconds more, so that the next round doesn't have to wait.
    /// </summary>
    private const float NEXT_PLAYER = 0.2f, REST = 0.1f;
    private const float SEEN = 1.2f, BUSTED = 1.2f;

    /// <summary>Shows the result of each hand. Then the winners are paid, and lost bets go to the dealer.</summary>
    public async Task Settle(IReadOnlyList<BlackjackHandData> hands)
    {
        try
        {
            // Busted hands have already been settled.
            BlackjackHandData[] open = [.. hands.Where(hand => !hand.busted && table.Seats.At(hand.playerIndex) is not null)];
            PlayResult(hands);
            view.Dealer.LookAt(default, 0.5f);
            foreach (var hand in open)
            {
                Mark(hand, HandStatuses.Of(hand));
                await pace.Wait(NEXT_HAND);
            }
            await Pay([.. open.Where(static hand => hand.amountWon > hand.amountBet)]);
            foreach (var hand in open) Collect(hand);
            await pace.Wait(TO_SEAT);
            foreach (var player in table.Seats.Players) view.SeatOf(player.ServerSeatIndex)?.ShowChips(player.UserChips, pace.Instant);
            await pace.Wait(SEEN);
            ClearTable();
            await pace.Wait(TO_DEALER);
        }
        finally
        {
            pace.ShowdownBusy = false;
        }
    }

    /// <summary>Shows the result of a hand, unless it is already there. A blackjack is marked right after the deal.</summary>
    public void Mark(BlackjackHandData hand, HandStatus status)
    {
        if (view.CardsOf(hand).Status == status) return;
        view.CardsOf(hand).SetStatus(status, pace.Instant);
        view.Of(hand).Stake.SetState(HandStatuses.StakeOf(status));
    }

    /// <summary>Shows that a hand has too many points. Its bet goes to the dealer before the round ends.</summary>
    public async Task Bust(BlackjackHandData hand)
    {
        view.CardsOf(hand).SetSpotlight(false, pace.Instant);
        view.CardsOf(hand).SetStatus(HandStatus.Bust, pace.Instant);
        view.Of(hand).Stake.SetState(BetState.Lost);
        if (table.Seats.At(hand.playerIndex) is { IsClientUser: true } && table.HandsOf(hand.playerIndex).All(static own => own.busted))
            pace.Play(SoundNames.PLAYER_LOSE);
        await pace.Wait(BUSTED);
        view.Of(hand).Stake.Push(view.Dealer.Hand, pace.Instant, TO_DEALER);
        await pace.Wait(TO_DEALER);
    }

    /// <summary>Removes the cards and bets of the last round. The printed rings stay, except those of second hands.</summary>
    public void ClearTable()
    {
        view.DealerHand.Sweep(view.Dealer.Hand, pace.Instant);
        foreach (var place in view.Places)
        {
            place.Cards.Sweep(view.Dealer.Hand, pace.Instant);
            if (place.Stake.Amount > 0) place.Stake.Push(view.Dealer.Hand, instant: true);
        }
        for (var place = 0; place < table.Seats.Size; place++) view.Split(place, isSplit: false, 0);
    }

    private void PlayResult(IReadOnlyList<BlackjackHandData> hands)
    {
        BlackjackHandData[] own = [.. hands.Where(hand => hand.playerIndex == table.Seats.UserSeat)];
        if (own.Length == 0) return;
        if (own.Any(static hand => hand.amountWon > hand.amountBet)) pace.Play(SoundNames.PLAYER_WIN);
        else if (own.All(static hand => hand.amountWon < hand.amountBet) && !own.All(static hand => hand.busted)) pace.Play(SoundNames.PLAYER_LOSE);
    }

    private async Task Pay(BlackjackHandData[] won)
    {
        if (won.Length == 0) return;
        if (!pace.Instant) view.Dealer.PayChips();
        var left = FROM_DEALER + NEXT_HAND;
        foreach (var (i, player) in won.GroupBy(static hand => hand.playerIndex).Index())
        {
            if (i > 0)
            {
                await pace.Wait(NEXT_PLAYER);
                left = Math.Max(left - NEXT_PLAYER, FROM_DEALER + REST);
            }
            if (!pace.Instant) Celebrate([.. player]);
            foreach (var hand in player)
                view.Of(hand).Stake.Raise(hand.amountWon, view.Dealer.Hand, HandStatuses.StakeOf(HandStatuses.Of(hand)), pace.Instant);
        }
        await pace.Wait(left);
        view.Dealer.StopPaying();
        view.Dealer.LookAt(default, 0.5f);
    }

    private void Celebrate(BlackjackHandData[] won)
    {
        var seat = won[0].playerIndex;
        if (seat == table.Seats.UserSeat) view.Celebrate(won.Sum(static hand => hand.amountWon), won.Any(static hand => hand.blackjack));
        else view.Shine(table.Seats.PlaceOf(seat), 2, withLeavesAndSparks: false);
        view.Dealer.LookAt(seat == table.Seats.UserSeat ? default : view.SeatOf(seat)?.Position ?? default);
    }

    /// <summary>Moves a bet to the player if they get it back, or to the dealer.</summary>
    private void Collect(BlackjackHandData hand)
    {
        var isLost = hand.amountWon < hand.amountBet;
        var to = isLost ? view.Dealer.Hand : view.SeatOf(hand.playerIndex)?.WorldPosition ?? view.Dealer.Hand;
        view.Of(hand).Stake.Push(to, pace.Instant, isLost ? TO_DEALER : TO_SEAT);
    }
}
