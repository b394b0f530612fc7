using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Table;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Blackjack.View;

/// <summary>Shows a round from the first bet to the dealer's last card.</summary>
internal sealed class RoundShow(BlackjackView view, BlackjackTable table, Pace pace, PaymentShow payment)
{
    private const float BETS_END = 0.4f, FIRST_CARD = 0.233f, NEXT_CARD = 0.333f;

    /// <summary>The part of the time for a deal in which the last card lands.</summary>
    private const float LAST_CARD = 0.333f;
    private const float SLIDE = 0.3f, TURN = 0.3f, LOOK = 0.3f, DRAW = 0.6f;

    public Task TakeBets(BlackjackAskBetData asked)
    {
        payment.ClearTable(pace.Instant);
        foreach (var player in table.Seats.Players)
        {
            if (view.SeatOf(player.ServerSeatIndex) is not { } seat) continue;
            seat.ShowChips(player.UserChips, pace.Instant);
            seat.SetFolded(false, pace.Instant);
            seat.State.Hide(pace.Instant);
            seat.StartTurn(asked.decisionTime, table.Tournament.Template.UserDecisionTime);
        }
        view.UserSeat?.TellToWait(false);
        view.Dealer.LookAt(default);
        view.Dealer.TakeBets();
        if (!pace.Instant) view.Dealer.Talk();
        InviteBets();
        return Task.CompletedTask;
    }

    public Task Bet(BlackjackHandData hand, PokerPlayerData player)
    {
        pace.Play(SoundNames.BET_RAISE, oneShot: true);
        Answer(player, null);
        Lay(hand, player);
        if (player.IsClientUser && table.IsLastChance) view.Balloon.Hide();
        return Task.CompletedTask;
    }

    /// <summary>Deals the first card of every hand, and then the second ones. The dealer gets hers last.</summary>
    /// <param name="milliseconds">How long the deal should take; 0 for the usual time.</param>
    public async Task Deal(IReadOnlyList<BlackjackHandData> hands, long milliseconds)
    {
        var usual = 2 * hands.Count * NEXT_CARD + FIRST_CARD + LAST_CARD;
        var pause = milliseconds > 0 ? milliseconds / 1_000f / usual : 1;
        view.Balloon.Hide();
        view.Dealer.StopTakingBets();
        foreach (var seat in view.Seats)
        {
            seat.EndTurn(pace.Instant);
            seat.SetFolded(!table.HandsOf(seat.Player.ServerSeatIndex).Any(), pace.Instant);
        }
        ExplainSittingOut();
        // Before she deals, the dealer shows that no more bets are taken.
        await pace.Wait(BETS_END);
        if (!pace.Instant) view.Dealer.DealFromShoe();
        await pace.Wait(pause * FIRST_CARD);
        for (var card = 0; card < 2; card++)
            foreach (var hand in hands.OrderBy(static hand => hand.playerIndex)) await Throw(hand.PartialShallowCopy(card + 1), pause * NEXT_CARD);
        view.Dealer.EndDealing();
        view.Dealer.LookAt(default);
        foreach (var hand in hands.Where(hand => hand.blackjack && hand.playerIndex < table.Seats.Size)) payment.Mark(hand, HandStatus.Blackjack);
    }

    /// <summary>Takes back the warning that the player is about to lose their seat, because they have bought chips.</summary>
    public void KeepSeat()
    {
        if (table.OpenStakes.Count > 0) InviteBets();
        else if (table is { Hands.Count: > 0, IsUserIn: false }) ExplainSittingOut();
    }

    public Task StartTurn(BlackjackNextDecisionData asked, PokerPlayerData player)
    {
        foreach (var seat in view.Seats) seat.EndTurn(pace.Instant);
        foreach (var hand in table.Hands.Values)
        {
            var isNow = hand.id == asked.handId;
            // After a split, the light shows which of the player's two hands is meant.
            view.CardsOf(hand).SetSpotlight(isNow && table.HandsOf(hand.playerIndex).Count() > 1, pace.Instant);
            view.CardsOf(hand).SetDim(!isNow && hand.playerIndex != table.Seats.Size, pace.Instant);
        }
        if (player.IsClientUser) view.UserSeat?.ShowReason("");
        if (view.SeatOf(player.ServerSeatIndex) is not { } acting) return Task.CompletedTask;
        acting.State.Hide(pace.Instant);
        acting.StartTurn(asked.decisionTime, table.Tournament.Template.UserDecisionTime);
        view.Dealer.LookAt(player.IsClientUser ? default : acting.Position);
        return Task.CompletedTask;
    }

    public Task Stand(BlackjackHandData hand, PokerPlayerData player)
    {
        Answer(player, GameState.Stand);
        if (player.IsClientUser && table.Answer != BlackjackUserDecision.STAND) view.UserSeat?.ShowReason(Text.Key("TIME_UP_STAND"));
        view.CardsOf(hand).SetValue(HandTotals.Write(hand.handValues, onlyHighest: true), pace.Instant);
        return Task.CompletedTask;
    }

    public Task Hit(BlackjackHandData hand, PokerPlayerData player)
    {
        Answer(player, GameState.Hit);
        return Draw(hand, isLast: false);
    }

    public Task Double(BlackjackHandData hand, PokerPlayerData player)
    {
        pace.Play(SoundNames.BET_RAISE, oneShot: true);
        Answer(player, GameState.Double);
        Lay(hand, player);
        return Draw(hand, isLast: true);
    }

    /// <summary>Gives the second card a place and a bet of its own, and deals a new card to each hand.</summary>
    public async Task Split(BlackjackSplitData split, PokerPlayerData player)
    {
        pace.Play(SoundNames.BET_RAISE, oneShot: true);
        Answer(player, GameState.Split);
        var (first, second) = (view.Of(split.hand1), view.Of(split.hand2));
        var seconds = pace.Instant ? 0 : SLIDE;
        view.Split(player.SeatIndex, isSplit: true, seconds);
        first.Cards.Give(second.Cards, seconds);
        foreach (var hand in (BlackjackHandData[])[split.hand1, split.hand2]) Count(hand.PartialShallowCopy(1), onlyHighest: false);
        await pace.Wait(SLIDE);
        Lay(split.hand2, player);
        if (!pace.Instant) view.Dealer.DealFromShoe();
        await Throw(split.hand1, NEXT_CARD);
        await Throw(split.hand2, NEXT_CARD);
        view.Dealer.EndDealing();
    }

    /// <summary>Lets the dealer turn over her hidden card, look at it, and draw as many cards as the rules demand.</summary>
    public async Task DrawForDealer(BlackjackHandData hand)
    {
        pace.ShowdownBusy = true;
        foreach (var seat in view.Seats) seat.EndTurn(pace.Instant);
        view.DealerHand.SetDim(false, pace.Instant);
        foreach (var own in table.Hands.Values.Where(own => own.playerIndex != hand.playerIndex))
        {
            view.CardsOf(own).SetSpotlight(false, pace.Instant);
            view.CardsOf(own).SetDim(own.busted, pace.Instant);
            Count(own, onlyHighest: true);
        }
        view.Dealer.LookAt(view.DealerHand.Position);
        if (view.DealerHand.Count > 1) view.DealerHand.Reveal(1, hand.cards[1], pace.Instant ? 0 : TURN);
        await pace.Wait(TURN);
        Count(hand.PartialShallowCopy(2), onlyHighest: hand.cards.Count == 2);
        await pace.Wait(LOOK);
        for (var cards = 3; cards <= hand.cards.Count; cards++)
        {
            if (!pace.Instant) view.Dealer.DealFromShoe();
            await Throw(hand.PartialShallowCopy(cards), DRAW);
        }
        view.Dealer.EndDealing();
        Count(hand, onlyHighest: true);
        if (hand.blackjack) view.DealerHand.SetStatus(HandStatus.DealerBlackjack, pace.Instant);
        if (hand.busted) view.DealerHand.SetStatus(HandStatus.Bust, pace.Instant);
        if (hand.blackjack || hand.busted) await pace.Wait(0.6f);
    }

    /// <summary>Lets the dealer ask for bets, or warn a player who would lose their seat without one. Her words stay until the deal.</summary>
    private void InviteBets() => view.Balloon.Show(Text.Key(table.IsLastChance ? "BET_OR_LOSE_SEAT" : "PLACE_YOUR_BET_NOW"), view.Balloon.Hide);

    private void ExplainSittingOut() => view.UserSeat?.ShowReason(table switch
    {
        { IsUserIn: true } => "",
        { IsLastChance: true } => Text.Key("SEAT_LOST_AFTER_ROUND"),
        _ => Text.Key("WAIT_FOR_NEXT_ROUND"),
    });

    private async Task Draw(BlackjackHandData hand, bool isLast)
    {
        if (!pace.Instant) view.Dealer.DealFromShoe();
        await Throw(hand, NEXT_CARD);
        view.Dealer.EndDealing();
        Count(hand, onlyHighest: isLast);
        if (hand.busted) await payment.Bust(hand);
    }

    /// <summary>Throws the last card of a hand from the shoe.</summary>
    private async Task Throw(BlackjackHandData hand, float seconds)
    {
        var cards = view.CardsOf(hand);
        if (pace.Instant) cards.Lay(hand.cards);
        else
        {
            pace.Play(SoundNames.CARD_DEAL, oneShot: true);
            view.Dealer.LookAt(cards.Position, NEXT_CARD);
            cards.Throw(hand.cards[^1], view.Shoe);
        }
        await pace.Wait(seconds);
        Count(hand, onlyHighest: false);
    }

    private void Count(BlackjackHandData hand, bool onlyHighest) => view.CardsOf(hand).SetValue(HandTotals.Write(hand.handValues, onlyHighest), pace.Instant);

    private void Lay(BlackjackHandData hand, PokerPlayerData player)
    {
        var seat = view.SeatOf(player.ServerSeatIndex);
        seat?.ShowChips(player.UserChips, pace.Instant);
        var from = player.IsClientUser && view.PressedStake is { } pressed ? pressed : seat?.WorldPosition ?? default;
        view.Of(hand).Lay(hand.amountBet, from, pace.Instant);
    }

    private void Answer(PokerPlayerData player, GameState? state)
    {
        if (view.SeatOf(player.ServerSeatIndex) is not { } seat) return;
        seat.EndTurn(pace.Instant);
        if (state is { } data) seat.State.Show(data, pace.Instant);
    }
}
