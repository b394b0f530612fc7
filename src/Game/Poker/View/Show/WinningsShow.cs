using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>Shows who wins what. All pots are paid at once.</summary>
internal sealed class WinningsShow(PokerView view, PokerTable table, Pace pace, BetShow bets, HandShow hand)
{
    /// <summary>Seconds for which the result of a hand stays on the table, and one in which nobody has shown their cards.</summary>
    private const float RESULT = 3, UNSEEN_RESULT = 1.6f;

    private const float LANDING = 0.75f;
    private const float BETWEEN_CHIPS = 0.09f, LONGEST_STREAM = 1.2f;

    /// <summary>Whether the local player has been asked to show their cards.</summary>
    private bool m_IsUserAsked;

    /// <summary>Counts down at the seat of another player who decides whether to show their cards.</summary>
    private SecondsRing? m_Deciding;

    /// <summary>The local player's seat if their cards lie there and only they can see them, else null.</summary>
    private SeatParts? Unseen => table.Seats.User is { } user
        && view.Places.At(user.SeatIndex) is { Cards: { AreThere: true, IsShown: false } } parts ? parts : null;

    public async Task AskToShow(PokerShowOrHideCardsData asked, PokerPlayerData? player)
    {
        // A lesson still talks about the player's cards, so they aren't turned over.
        m_IsUserAsked = player is { IsClientUser: true } && !table.Tournament.IsTutorial;
        await bets.Gather();
        foreach (var seat in view.Seats) seat.State.Hide(instant: true);
        if (player is null || view.Places.At(player.SeatIndex)?.Seat is not { } winner) return;
        winner.State.Show(GameState.Winner, pace.Instant);
        view.Dealer.LookAt(player.IsClientUser ? default : winner.Position, 0.5f);
        if (player.IsClientUser) return;
        winner.Marks.Add(m_Deciding = new SecondsRing(90));
        m_Deciding.Start(asked.time);
        m_Deciding.DelayedAction(m_Deciding.Destroy, asked.time);
    }

    /// <summary>Called when the connection is lost. The next result may belong to another hand.</summary>
    public void ForgetQuestion() => m_IsUserAsked = false;

    /// <summary>Turns the local player's cards as soon as they have decided whether to show them.</summary>
    public void Choose(bool areShown)
    {
        if (!m_IsUserAsked) return;
        m_IsUserAsked = false;
        if (Unseen is { } parts) _ = hand.Choose(parts, areShown);
    }

    public async Task Divide(Division division)
    {
        pace.ShowdownBusy = true;
        m_Deciding?.Destroy();
        try
        {
            foreach (var seat in view.Seats)
            {
                seat.EndTurn(pace.Instant);
                // The tags with the players' last moves disappear. Those of the winner and of absent players stay.
                if (seat.State.Current is not (GameState.Away or GameState.Winner)) seat.State.Hide(pace.Instant);
            }
            await HideUnseen();
            await GiveBack(division.Data);
            await bets.Gather(isOver: true);
            await hand.FinishLatest();
            PlayResult(division);
            if (division.Winners.Count > 0) await Pay(division);
            foreach (var player in table.Seats.Players) view.Places.At(player.SeatIndex)?.Seat.ShowChips(player.UserChips, pace.Instant);
            // A lesson still explains the winning cards, and no other hand follows.
            if (table.Tournament.IsTutorial) return;
            hand.WrapUp();
            // The only opponent is out of chips, and the player has to wait until they buy in again.
            if (!table.Tournament.IsKnockout && table.Seats.Players.Where(static player => !player.IsClientUser).ToArray() is [{ UserChips: 0 } broke])
                view.UserSeat?.ShowReason(Text.Key("X_IS_BUYING_IN", ("NAME", broke.UserName)));
        }
        finally
        {
            pace.ShowdownBusy = false;
        }
    }

    private async Task HideUnseen()
    {
        if (m_IsUserAsked && Unseen is { } parts) await hand.Choose(parts, shown: false);
        m_IsUserAsked = false;
    }

    /// <summary>Gives back the part of the highest bet that nobody has matched.</summary>
    private async Task GiveBack(PokerDevideWinningsData data)
    {
        var back = data.maxBettingPlayerGetsBack;
        if (back <= 0 || table.Seats.At(data.maxBettingPlayerGetsBackAtIndex) is not { } player) return;
        if (view.Places.At(player.SeatIndex) is not { } parts) return;
        // Usually these chips still lie in front of the player, and not in the pot.
        var pot = view.Pot.Amount - Math.Max(0, back - (parts.Bet.State == BetState.Back ? parts.Bet.Amount : 0));
        parts.Bet.Part(back, parts.Seat.WorldPosition, pace.Instant);
        parts.Seat.ShowChips(parts.Seat.ChipsShown + back, pace.Instant);
        view.Pot.Show(pot, Math.Min(view.Pot.Chips.Amount, pot), pace.Instant);
        await pace.Wait(0.3f);
    }

    private void PlayResult(Division division)
    {
        var user = table.Seats.User;
        if (user is null) return;
        if (division.Winners.Any(winner => winner.Player == user)) pace.Play(SoundNames.PLAYER_WIN);
        else if (HasLost(division)) pace.Play(SoundNames.PLAYER_LOSE);
    }

    private bool HasLost(Division division) =>
        table.Seats.User is { IsAway: false } user
            && view.Places.At(user.SeatIndex) is { Cards.AreThere: true } && division.Winners.All(winner => winner.Player != user);

    private async Task Pay(Division division)
    {
        if (!pace.Instant) view.Dealer.React();
        // The strongest hand comes first. It has no name if nobody had to show their cards.
        var hand = LanguageKeys.GetHandTypeLanguageKey(division.Winners[0].HandType);
        if (table.Seats.IsContested && hand.Length > 0) view.Ribbon.Show(Text.Key(hand), pace.Instant);
        if (division.TableCards.Count > 0) view.Cards.Highlight(division.TableCards, pace.Instant);
        view.Dealer.LookAt(division.Winners is [{ Player.IsClientUser: false } only] ? view.Layout[only.Place].Seat : default, 0.5f);
        // The chips fly in the order in which they are taken from the pot.
        var chips = view.Pot.Chips.Kinds.Reverse().ToArray();
        var interval = Math.Min(BETWEEN_CHIPS, LONGEST_STREAM / chips.Length);
        var seconds = division.IsUnseen ? UNSEEN_RESULT : RESULT;
        foreach (var winner in division.Winners) Celebrate(winner, chips, interval, seconds);
        if (pace.Instant) view.Pot.Show(0, 0, instant: true);
        else view.Pot.Pay(interval);
        await pace.Wait(LANDING);
        foreach (var winner in division.Winners)
            if (view.Places.At(winner.Place)?.Seat is { } seat) seat.ShowChips(seat.Player.UserChips, pace.Instant);
        await pace.Wait(seconds - LANDING);
    }

    private void Celebrate(WinningPlayer winner, int[] chips, float interval, float seconds)
    {
        if (view.Places.At(winner.Place) is not { } parts) return;
        parts.Seat.State.Show(GameState.Winner, pace.Instant);
        if (winner.HasWinningCards) parts.Cards.Highlight(winner.OwnCards);
        if (pace.Instant) return;
        parts.Seat.Bounce(1.11f);
        view.Shine(winner.Place, seconds, winner.HandType.Length > 0);
        view.Float("+" + Amounts.Written(winner.Amount), winner.Place);
        Fly(parts, chips, interval);
    }

    private void Fly(SeatParts parts, int[] chips, float interval)
    {
        pace.Play(SoundNames.CHIPS_FLY);
        var (from, to) = (view.Pot.Chips.WorldPosition, parts.Seat.WorldPosition);
        var bend = 0.15f + Random.Shared.NextSingle() * 0.1f;
        var flown = 0;
        foreach (var (kind, count) in chips.CountBy(static kind => kind))
        {
            view.Chips.Animate(from, to, 0.75f, interval, count, Ease.InOutSine, kind, bend, flown * interval);
            flown += count;
        }
    }
}
