using System.Numerics;
using Quillfern.Engine;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>Shows how the cards of a hand are dealt, opened, shown and taken away.</summary>
internal sealed class HandShow(PokerView view, PokerTable table, Pace pace, BetShow bets)
{
    private const int FLOP = 3, ALL = 5;

    /// <summary>Seconds from the end of dealing until the last card is face up.</summary>
    private const float LAST_CARD_TURNS = 0.3f;

    /// <summary>Where the dealer looks between two hands.</summary>
    private static readonly Vector2 m_TowardsPlayer = new(0, -100);

    private Task m_Latest = Task.CompletedTask;

    public async Task MoveButton(int place)
    {
        await FinishLatest();
        WrapUp();
        view.MoveButton(place, pace.Instant);
        if (place >= 0 && !pace.Instant) pace.Play(SoundNames.DEALER_BUTTON_MOVE);
        view.Dealer.LookAt(default, 0.5f);
        if (!pace.Instant) view.Dealer.Shuffle();
    }

    public Task Begin()
    {
        foreach (var player in table.Seats.Players) view.Places.At(player.SeatIndex)?.Seat.ShowChips(player.UserChips, pace.Instant);
        view.Pot.Show(0, 0, pace.Instant);
        view.UserSeat?.TellToWait(false);
        return Task.CompletedTask;
    }

    public async Task Deal(PokerCardsData deal)
    {
        view.UserSeat?.TellToWait(table.Seats.User is { HasCards: false });
        // Players who get no cards look as if they had folded.
        foreach (var seat in view.Seats) seat.SetFolded(!seat.Player.HasCards, pace.Instant);
        if (!pace.Instant) view.Dealer.StartDealing();
        var next = Stage.Current.Time.Scaled + GamesDealerView.FIRST_CARD;
        await pace.WaitUntil(next);
        // Some servers name each seat only once, instead of once for each card.
        int[] seats = [.. deal.dealSequence.Distinct()];
        for (var i = 0; i < 2 * seats.Length; i++)
        {
            if (table.Seats.At(seats[i % seats.Length]) is { } player) DealCard(player, i / seats.Length);
            await pace.WaitUntil(next += GamesDealerView.NEXT_CARD);
        }
        view.Dealer.EndDealing();
        view.Dealer.LookAt(default);
        view.DelayedAction(() => view.ShowHandRanking(table), pace.Instant ? 0 : 0.65f);
        // The next step may ask the player for a decision, and they have to see both cards by then.
        await pace.Wait(LAST_CARD_TURNS);
    }

    public async Task OpenCards(PokerNewRoundData round)
    {
        await FinishLatest();
        foreach (var seat in view.Seats)
            if (seat.State.Current is not (GameState.AllIn or GameState.Away)) seat.State.Hide(pace.Instant);
        var gathered = bets.Gather();
        var first = Math.Max(0, table.TableCards.Count - round.cards.Count);
        if (pace.Instant) view.Cards.Lay(table.TableCards);
        else if (first == 0 && round.cards.Count == FLOP) await OpenFlop(table.TableCards);
        else await OpenOne(table.TableCards, first);
        await gathered;
        view.ShowHandRanking(table);
        foreach (var parts in view.Places.All) NameHand(parts, table.TableCards);
    }

    /// <summary>
    /// Shows the table cards to a player who has come during a hand. The latest of them are dealt in front of the player. Turns and moves
    /// don't wait for that.
    /// </summary>
    public void OpenLatest() => m_Latest = DealLatest();

    /// <summary>Waits until a player who has come during a hand sees all table cards, since something else is about to happen to them.</summary>
    public Task FinishLatest()
    {
        var latest = m_Latest;
        m_Latest = Task.CompletedTask;
        return latest;
    }

    public async Task Reveal(PokerPlayerData player)
    {
        if (player.UserCards.Count == 0) return;
        if (view.Places.At(player.SeatIndex) is not { Cards.IsShown: false } parts) return;
        await bets.Gather();
        // If all others have folded, the player shows these cards by choice.
        var isByChoice = !table.Seats.IsContested;
        if (isByChoice && player.IsClientUser)
        {
            await Choose(parts, shown: true);
            return;
        }
        // If hands have to be shown before all table cards are open, nobody can bet any more and only luck counts.
        if (!isByChoice && table.TableCards.Count < ALL) view.Backdrop.Darken(true, pace.Instant);
        view.Places.BringForward(parts, true, pace.Instant);
        parts.Cards.Reveal(player.UserCards, pace.Instant);
        view.DelayedAction(() => pace.Play(SoundNames.SHOW_HIDE_CARDS, oneShot: true), pace.Instant ? 0 : 0.35f);
        // The name of the hand appears once its cards have been turned. Table cards that the player hasn't seen yet don't count.
        view.DelayedAction(() => NameHand(parts, table.SeenCards), pace.Instant ? 0 : 0.55f);
        await pace.Wait(0.2f);
    }

    /// <summary>Shows how the local player, after everybody else has folded, shows their cards or keeps them hidden.</summary>
    public async Task Choose(SeatParts parts, bool shown)
    {
        parts.Cards.Choose(shown, pace.Instant);
        pace.Play(SoundNames.SHOW_HIDE_CARDS, oneShot: true);
        await pace.Wait(0.55f);
    }

    /// <summary>Removes what the last hand has left on the table, such as the cards and the tags with the players' moves.</summary>
    public void WrapUp()
    {
        view.Backdrop.Darken(false, pace.Instant);
        view.Ribbon.Hide(pace.Instant);
        view.UserSeat?.SetHandRanking("");
        foreach (var parts in view.Places.All)
        {
            if (!parts.Seat.Player.IsRebuying) parts.Seat.SetFolded(false, pace.Instant);
            if (parts.Seat.Player.IsAway) parts.Seat.State.Show(GameState.Away, pace.Instant);
            else parts.Seat.State.Hide(pace.Instant);
            parts.Cards.Sweep(view.Dealer.Hand, pace.Instant);
            view.Places.BringForward(parts, false, pace.Instant);
        }
        view.Dealer.LookAt(m_TowardsPlayer, 0.5f);
        view.Cards.Clear(pace.Instant);
        view.Pot.Show(0, 0, pace.Instant);
    }

    /// <summary>Removes at once what lies in the middle of the table, since the server has described the table again.</summary>
    public void Clear()
    {
        view.Backdrop.Darken(false, instant: true);
        view.Ribbon.Hide(instant: true);
        view.Cards.Clear(instant: true);
    }

    private void DealCard(PokerPlayerData player, int index)
    {
        if (view.Places.At(player.SeatIndex) is not { } parts) return;
        if (player.IsClientUser) parts.Cards.SetCards(player.UserCards);
        if (pace.Instant)
        {
            parts.Cards.Lay();
            return;
        }
        pace.Play(SoundNames.CARD_DEAL, oneShot: true);
        view.Dealer.LookAt(parts.Seat.Position, GamesDealerView.NEXT_CARD);
        parts.Cards.Throw(index, view.Dealer.Hand);
    }

    private async Task DealLatest()
    {
        // If the connection breaks meanwhile, the table may get other cards before these have been dealt.
        PokerCardData[] cards = [.. table.TableCards];
        if (pace.Instant || cards.Length < FLOP)
        {
            view.Cards.Lay(cards);
            return;
        }
        var first = cards.Length == FLOP ? 0 : cards.Length - 1;
        view.Cards.Lay(cards[..first]);
        if (first == 0) await OpenFlop(cards);
        else await OpenOne(cards, first);
    }

    private async Task OpenFlop(IReadOnlyList<PokerCardData> cards)
    {
        view.Dealer.LookAt(default);
        view.Dealer.LayFlop();
        await pace.Wait(GamesDealerView.FLOP_CARD);
        for (var i = 0; i < FLOP; i++)
        {
            ThrowOpen(i, cards[i], faceUp: false);
            await pace.Wait(GamesDealerView.NEXT_FLOP_CARD);
        }
        await pace.Wait(GamesDealerView.FLOP_TURN - GamesDealerView.FLOP_CARD - FLOP * GamesDealerView.NEXT_FLOP_CARD);
        if (!pace.Instant) pace.Play(SoundNames.DEAL_FLOP);
        for (var i = 0; i < FLOP; i++) view.Cards.Turn(i, 0.25f);
        await pace.Wait(0.3f);
    }

    private async Task OpenOne(IReadOnlyList<PokerCardData> cards, int index)
    {
        view.Dealer.LookAt(view.Layout.Card(index), 0.2f);
        view.Dealer.LayCard();
        await pace.Wait(GamesDealerView.ONE_CARD);
        ThrowOpen(index, cards[index], faceUp: true);
        await pace.Wait(0.35f);
    }

    private void ThrowOpen(int index, PokerCardData card, bool faceUp)
    {
        if (!pace.Instant) pace.Play(SoundNames.DEAL_TURN_RIVER, oneShot: true);
        view.Cards.Throw(index, card, view.Dealer.Hand, faceUp);
    }

    private static void NameHand(SeatParts parts, IEnumerable<PokerCardData> open)
    {
        if (parts.Cards.IsShown && !parts.Seat.Player.IsClientUser) parts.Cards.SetName(BestHand.ShownNameOf(parts.Seat.Player.UserCards, open));
    }
}
