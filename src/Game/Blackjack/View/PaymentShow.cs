using Quillfern.Game.Blackjack.Table;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Blackjack;

namespace Quillfern.Game.Blackjack.View;

/// <summary>Shows what each hand has won, and clears the table.</summary>
internal sealed class PaymentShow(BlackjackView view, BlackjackTable table, Pace pace)
{
    public const float TO_DEALER = 0.33f;
    private const float FROM_DEALER = 0.3f, TO_SEAT = 0.5f;

    /// <summary>Seconds from one paid player to the next. The server waits a little longer for each winner.</summary>
    private const float NEXT_PLAYER = 0.33f;

    /// <summary>Seconds for which a winner's chips lie beside their cards before they move to the seat.</summary>
    private const float COUNTED = 1;
    private const float SEEN = 1.2f, BUSTED = 1.6f;

    /// <summary>Seconds until the winners' seats shine, when the first chips arrive there.</summary>
    private const float WINNERS_SHINE = 1.5f;

    /// <summary>
    /// Shows the results of all hands. Lost bets go to the dealer, and those of a push back to their players, while the dealer pays the
    /// winners one after the other.
    /// </summary>
    public async Task Settle(IReadOnlyList<BlackjackHandData> hands)
    {
        try
        {
            // Busted hands have already been settled.
            BlackjackHandData[] open = [.. hands.Where(hand => !hand.busted && table.Seats.At(hand.playerIndex) is not null)];
            PlayResult(open);
            view.Dealer.LookAt(default, 0.5f);
            foreach (var hand in open)
            {
                view.SeatOf(hand.playerIndex)?.State.Hide(pace.Instant);
                Mark(hand, HandStatuses.Of(hand));
            }
            Darken();
            var won = open.ToLookup(static hand => hand.amountWon > hand.amountBet);
            await Task.WhenAll(Collect(won[false], won[true]), Pay(won[true]), Celebrate(won[true]));
            await pace.Wait(SEEN);
            ClearTable(pace.Instant);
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
        await pace.Wait(BUSTED);
        view.Of(hand).Stake.SetState(BetState.Lost);
        PlayResult([hand]);
        view.SeatOf(hand.playerIndex)?.State.Hide(pace.Instant);
        Darken();
        view.Of(hand).Stake.Push(view.Dealer.Hand, pace.Instant, TO_DEALER);
        await pace.Wait(TO_DEALER);
    }

    /// <summary>Removes the cards and bets of the last round. The printed rings stay, except those of second hands.</summary>
    public void ClearTable(bool instant)
    {
        view.DealerHand.Sweep(view.Dealer.Hand, instant);
        foreach (var place in view.Places)
        {
            place.Cards.Sweep(view.Dealer.Hand, instant);
            if (place.Stake.Amount > 0) place.Stake.Push(view.Dealer.Hand, instant: true);
        }
        for (var place = 0; place < table.Seats.Size; place++) view.Split(place, isSplit: false, 0);
    }

    /// <summary>Darkens all hands that have lost or have no result, such as the dealer's.</summary>
    private void Darken()
    {
        foreach (var cards in table.Hands.Values.Select(view.CardsOf))
        {
            cards.SetSpotlight(false, pace.Instant);
            cards.SetDim(cards.Status is HandStatus.None or HandStatus.Lose or HandStatus.Bust, pace.Instant);
        }
    }

    private void PlayResult(IReadOnlyList<BlackjackHandData> hands)
    {
        BlackjackHandData[] own = [.. hands.Where(hand => hand.playerIndex == table.Seats.UserSeat)];
        if (own.Length == 0) return;
        if (own.Any(static hand => hand.amountWon > hand.amountBet)) pace.Play(SoundNames.PLAYER_WIN);
        else if (own.All(static hand => hand.amountWon < hand.amountBet)) pace.Play(SoundNames.PLAYER_LOSE);
    }

    private async Task Pay(IEnumerable<BlackjackHandData> won)
    {
        var payments = new List<Task>();
        foreach (var player in won.GroupBy(static hand => hand.playerIndex))
        {
            if (payments.Count == 0 && !pace.Instant) view.Dealer.PayChips();
            payments.Add(PayOne([.. player]));
            await pace.Wait(NEXT_PLAYER);
        }
        if (payments.Count == 0) return;
        view.Dealer.StopPaying();
        view.Dealer.LookAt(default, 0.5f);
        await Task.WhenAll(payments);
    }

    private async Task PayOne(BlackjackHandData[] won)
    {
        if (!pace.Instant) view.Dealer.LookAt(won[0].playerIndex == table.Seats.UserSeat ? default : view.SeatOf(won[0].playerIndex)?.Position ?? default);
        foreach (var hand in won)
            view.Of(hand).Stake.Raise(hand.amountWon, view.Dealer.Hand, HandStatuses.StakeOf(HandStatuses.Of(hand)), pace.Instant);
        await pace.Wait(FROM_DEALER + COUNTED);
        await Collect(won, []);
    }

    private async Task Celebrate(IEnumerable<BlackjackHandData> won)
    {
        if (!won.Any()) return;
        await pace.Wait(WINNERS_SHINE);
        if (pace.Instant) return;
        foreach (var player in won.GroupBy(static hand => hand.playerIndex))
            if (player.Key == table.Seats.UserSeat)
                view.Celebrate(player.Sum(static hand => hand.amountWon), player.Any(static hand => hand.blackjack));
            else view.Shine(table.Seats.PlaceOf(player.Key), 2, withLeavesAndSparks: false);
    }

    /// <summary>Moves each bet to the player if they get it back, or to the dealer. The players' chips are counted when they arrive.</summary>
    /// <param name="paidLater">Hands that are paid later. Their players' chips aren't counted yet.</param>
    private async Task Collect(IEnumerable<BlackjackHandData> hands, IEnumerable<BlackjackHandData> paidLater)
    {
        foreach (var hand in hands)
        {
            var isLost = hand.amountWon < hand.amountBet;
            var to = isLost ? view.Dealer.Hand : view.SeatOf(hand.playerIndex)?.WorldPosition ?? view.Dealer.Hand;
            view.Of(hand).Stake.Push(to, pace.Instant, isLost ? TO_DEALER : TO_SEAT);
        }
        await pace.Wait(TO_SEAT);
        foreach (var seat in hands.Select(static hand => hand.playerIndex).Except(paidLater.Select(static hand => hand.playerIndex)))
            if (table.Seats.At(seat) is { } player) view.SeatOf(seat)?.ShowChips(player.UserChips, pace.Instant);
    }
}
