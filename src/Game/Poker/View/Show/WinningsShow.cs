using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Tables.View;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>Shows who wins what, pot by pot.</summary>
internal sealed class WinningsShow(PokerView view, PokerTable table, Pace pace, BetShow bets, HandShow hand)
{
    /// <summary>Seconds for all pots together, after a showdown and after a hand without one.</summary>
    private const float SHOWDOWN = 3, QUICK = 1.4f;

    /// <summary>Seconds for all pots together when only bots still hold cards.</summary>
    private const float BRIEF_SHOWDOWN = 1.2f, BRIEF_QUICK = 0.7f;

    private const float LANDING = 0.75f;
    private const float BETWEEN_CHIPS = 0.09f, LONGEST_STREAM = 1.2f;

    /// <summary>Whether the local player has been asked to show their cards.</summary>
    private bool m_IsUserAsked;

    /// <summary>Counts down at the seat of another player who decides whether to show their cards.</summary>
    private SecondsRing? m_Deciding;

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
            PlayResult(division);
            await Pay(division);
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
        if (m_IsUserAsked && table.Seats.User is { } user
            && view.Places.At(user.SeatIndex) is { Cards: { AreThere: true, IsShown: false } } parts)
            await hand.Choose(parts, shown: false);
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

    /// <summary>Shows the winners of one pot after the other. Players who share a pot are shown together.</summary>
    private async Task Pay(Division division)
    {
        WinningPlayer[][] turns = [.. division.Winners.GroupBy(FirstPot).Select(static turn => turn.ToArray())];
        if (turns.Length == 0) return;
        var isShowdown = division.Winners.Any(static winner => winner.HandType.Length > 0);
        if (!pace.Instant) view.Dealer.React();
        // A villager may show their cards although all others have folded. The player then needs time to see them.
        var isByChoice = isShowdown && !table.Seats.IsContested;
        var (shown, quick) = table.Seats.AreBotsAlone && !isByChoice ? (BRIEF_SHOWDOWN, BRIEF_QUICK) : (SHOWDOWN, QUICK);
        foreach (var turn in turns) await Pay(turn, (isShowdown ? shown : quick) / turns.Length);
    }

    private async Task Pay(WinningPlayer[] winners, float seconds)
    {
        var key = LanguageKeys.GetHandTypeLanguageKey(winners[0].HandType);
        var amount = Amounts.Written(winners.Sum(static winner => winner.Amount));
        if (key.Length > 0 && winners[0].HasWinningCards)
        {
            view.Cards.Highlight([.. winners.SelectMany(static winner => winner.TableCards)], pace.Instant);
            // Often one pair beats another, so the ribbon also names the rank of the pair.
            var hand = key == "HANDRANKS_PAIR" ? BestHand.ShownNameOf(winners[0].HandType, winners[0].Best) : Text.Key(key);
            var sentence = winners.Length > 1 ? "HAND_SHARES" : "HAND_WINS";
            view.Ribbon.Show(Text.Key(sentence, ("HAND", hand), ("AMOUNT", amount)), pace.Instant);
        }
        view.Dealer.LookAt(winners is [{ Player.IsClientUser: false }] ? view.Layout[winners[0].Place].Seat : default, 0.5f);
        // The chips fly in the order in which they are taken from the pot.
        var chips = view.Pot.Chips.Kinds.Reverse().ToArray();
        foreach (var winner in winners) Celebrate(winner, chips, seconds, winners.Length > 1);
        await pace.Wait(Math.Min(LANDING, seconds));
        foreach (var winner in winners)
            if (view.Places.At(winner.Place)?.Seat is { } seat) seat.ShowChips(seat.ChipsShown + winner.Amount, pace.Instant);
        await pace.Wait(seconds - LANDING);
    }

    private static int FirstPot(WinningPlayer winner) => winner.Shares.Count == 0 ? 0 : winner.Shares[0].potIndex;

    private void Celebrate(WinningPlayer winner, int[] chips, float seconds, bool isShared)
    {
        var left = Math.Max(0, view.Pot.Amount - winner.Amount);
        if (view.Places.At(winner.Place) is not { } parts)
        {
            view.Pot.Show(left, left, pace.Instant);
            return;
        }
        parts.Seat.State.Show(GameState.Winner, pace.Instant);
        if (winner.HasWinningCards) parts.Cards.Highlight(winner.OwnCards);
        if (!pace.Instant)
        {
            parts.Seat.Bounce(1.11f);
            view.Shine(winner.Place, seconds, winner.HandType.Length > 0);
            // The ribbon already shows the amount of a single winner.
            if (!view.Ribbon.Active || isShared) view.Float("+" + Amounts.Written(winner.Amount), winner.Place);
            var interval = Math.Min(BETWEEN_CHIPS, LONGEST_STREAM / chips.Length);
            Fly(parts, chips, interval);
            view.Pot.Pay(left, interval);
        }
        else view.Pot.Show(left, left, instant: true);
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
