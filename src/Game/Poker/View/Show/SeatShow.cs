/*
 * Puts players' seats on the poker view and keeps them in step with the table. Enter rebuilds the
 * whole picture from room data: it waits for the hand display, removes the old seats, adds each
 * player through Seat and then restores pot, button and table cards. Join, Leave, Update, MarkAway
 * and Mark each change one seat afterwards. They look the seat up by its index when called and do
 * nothing to a seat that isn't there. Animation speed and sounds go through the shared Pace.
 */
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>Shows who sits at the table, who comes and who leaves.</summary>
internal sealed class SeatShow(PokerView view, PokerTable table, Pace pace, BetShow bets, HandShow hand)
{
    /// <summary>Shows the table as it is now, and replaces what was shown before.</summary>
    public async Task Enter(PokerRoomData room)
    {
        await hand.FinishLatest();
        var before = view.Seats.ToArray();
        // Counted after the latest hand display has finished and before hand.Clear runs, since the
        // choice at the end of Enter compares it with the cards now on the table.
        var seen = view.Cards.Count;
        if (before.Length > 0) hand.Clear();
        foreach (var seat in before) view.Places.Remove(seat.Player.SeatIndex, view.Dealer.Hand, instant: true);
        // On a first entry the seats appear at the table's pace. When seats were shown before,
        // they are replaced without animation.
        foreach (var player in table.Seats.Players) Seat(player, room).Appear(pace.Instant || before.Length > 0);
        // The second amount leaves out the bets that still lie in front of the players. With a pot
        // of 500 and current bets of 50 and 100, it is 350.
        view.Pot.Show(table.Pot, table.Pot - table.Seats.Players.Sum(static player => player.CurrentBetAmount), instant: true);
        view.MoveButton(room.convertedDealerSeatIndex, instant: true);
        view.ShowHandRanking(table);
        // UserCards must be empty too, because a local player who has folded can still have cards
        // to look at and isn't waiting for a hand.
        view.UserSeat?.TellToWait(
            table.Seats.User is { HasCards: false, UserCards.Count: 0 } && table.Seats.Players.Any(static player => player.HasCards));
        // With three cards seen and three on the table, they are just laid. With a fourth on the
        // table, or on a first entry, hand.OpenLatest takes over.
        if (before.Length > 0 && table.TableCards.Count <= seen) view.Cards.Lay(table.TableCards);
        else hand.OpenLatest();
    }

    public void Join(PokerPlayerData player)
    {
        pace.Play(SoundNames.PLAYER_JOIN, oneShot: true);
        var seat = view.Places.Add(player, view.Dealer.Hand).Seat;
        if (IsLeftOut(player)) seat.SetFolded(true, instant: true);
        seat.Appear(pace.Instant);
    }

    public Task Leave(PokerPlayerData player)
    {
        if (!pace.Instant) pace.Play(SoundNames.PLAYER_LEAVE, oneShot: true);
        // The bet has to be dealt with before the seat is removed, because afterwards its parts
        // can't be looked up.
        if (view.Places.At(player.SeatIndex) is { } parts) bets.Leave(parts);
        view.Places.Remove(player.SeatIndex, view.Dealer.Hand, pace.Instant);
        if (table.Seats.Players.Count < 2) view.UserSeat?.TellToWait(false);
        return Task.CompletedTask;
    }

    public Task Update(PokerPlayerData player)
    {
        view.Places.At(player.SeatIndex)?.Seat.ShowChips(player.UserChips, pace.Instant);
        return Task.CompletedTask;
    }

    public Task MarkAway(PokerPlayerData player, bool away)
    {
        if (view.Places.At(player.SeatIndex)?.Seat is not { } seat) return Task.CompletedTask;
        // Coming back hides the tag only if it still says Away, so a tag that has replaced it
        // stays.
        if (away) seat.State.Show(GameState.Away, pace.Instant);
        else if (seat.State.Current == GameState.Away) seat.State.Hide(pace.Instant);
        return Task.CompletedTask;
    }

    public void Mark(PokerPlayerStatusData mark, PokerPlayerData player)
    {
        if (view.Places.At(player.SeatIndex)?.Seat is not { } seat) return;
        // At the player's own seat, the experience comes first, since its stars burst where the words would rise.
        if (seat is PokerUserView { Experience: { IsShowing: true } experience })
        {
            // Mark runs again from the start once the experience is gone, so the seat is looked up
            // anew and all checks are repeated.
            seat.DelayedAction(() => Mark(mark, player), new Until(() => !experience.IsShowing));
            return;
        }
        // A null result means there is nothing to announce. Otherwise it is the delay before sound
        // and words.
        if (seat.Status.Set(mark.type, mark.mode, pace.Instant || mark.isRepeated) is not { } wait) return;
        var isFire = mark.type == PokerPlayerStatusData.ON_FIRE;
        seat.DelayedAction(() =>
        {
            pace.Play(isFire ? SoundNames.ON_FIRE : SoundNames.CHIP_LEADER, oneShot: true);
            view.Float(Text.Key(isFire ? "ON_FIRE" : "CHIP_LEADER"), player.SeatIndex, 34);
        }, wait);
    }

    /// <summary>Returns whether the others play a hand without this player. The player then looks as if they had folded.</summary>
    private bool IsLeftOut(PokerPlayerData player) => !player.HasCards && table.Seats.Players.Any(static other => other.HasCards);

    private PokerPlayerView Seat(PokerPlayerData player, PokerRoomData room)
    {
        var parts = view.Places.Add(player, view.Dealer.Hand);
        if (player.CurrentBetAmount > 0) parts.Bet.Raise(player.CurrentBetAmount, default, bets.StateOf(player), instant: true);
        if (IsLeftOut(player)) parts.Seat.SetFolded(true, instant: true);
        if (player.IsAway) parts.Seat.State.Show(GameState.Away, instant: true);
        else if (player.LastMove is { } move) parts.Seat.State.Show(BetShow.StateOf(move), instant: true);
        // The local player still sees the cards that they have folded.
        if (player.HasCards || player.UserCards.Count > 0)
        {
            parts.Cards.SetCards(player.UserCards);
            parts.Cards.Lay();
            if (!player.HasCards) parts.Cards.Fold(default, instant: true);
        }
        // Seats are matched by server index here, unlike the places, which use SeatIndex. A turn
        // of zero seconds starts no countdown.
        var (acting, seconds) = room.turnData is { } turn && !UserManager.Instance.Server.RepeatsTurns
            ? (turn.ServerSeatIndex, turn.TurnTime) : (room.setPlayerInTurnIndex, room.setPlayerInTurnTime);
        if (player.ServerSeatIndex == acting && seconds > 0) parts.Seat.StartTurn(seconds, table.Tournament.Template.UserDecisionTime);
        return parts.Seat;
    }
}
