/*
 * Turns the events of a poker game into animations on its view. The constructor subscribes to the
 * events, and those with a TableStep run through Play, which awaits the animation and then ends
 * the step. The methods read the current state from the table and the event data, and change
 * seats, bets, cards and pot on the view. Instant and Pause shorten animations and waits when the
 * queue asks for it. GatherBets, WrapUp and UpdateChips are shared by several of the steps.
 */
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>Plays what happens at a table on its view, and tells the table when each step has been seen.</summary>
internal sealed class TableShow
{
    private readonly PokerView m_View;
    private readonly PokerTable m_Table;

    /// <summary>
    /// The handlers capture this object, so the game's events keep it alive without a field
    /// elsewhere. Joining, chip updates and hiding the timer carry no step and act at once.
    /// </summary>
    public TableShow(PokerView view, PokerGame game)
    {
        (m_View, m_Table) = (view, game.Table);
        var events = game.Events;
        events.OnInitRoom += (step, room) => Play(step, () => Enter(room));
        events.OnDealerIndex += (step, seat) => Play(step, () => MoveButton(seat));
        events.OnNewHandStarted += (step, _) => Play(step, NewHand);
        events.OnDealCards += (step, deal) => Play(step, () => Deal(deal));
        events.OnTurnStart += (step, turn, player) => Play(step, () => StartTurn(turn, player));
        events.OnMove += (step, move, player) => Play(step, () => Move(move, player));
        events.OnNewRound += (step, _) => Play(step, NewRound);
        events.OnPlayerCardsRevealed += (step, _, player) => Play(step, () => Reveal(player));
        events.OnShowOrHideCards += (step, _, _) => Play(step, GatherBets);
        events.OnDevideWin += (step, division) => Play(step, () => Divide(division));
        events.OnUserLeft += (step, player) => Play(step, () => Leave(player));
        events.OnRebuyActivated += (step, player) => Play(step, () => UpdateChips(player));
        events.OnPlayerIsAway += (step, player) => Play(step, () => Tag(player, GameState.Away));
        events.OnUserJoined += player => m_View.AddSeat(player);
        events.OnChipsUpdated += player => UpdateChips(player);
        events.OnHideTimer += () => m_View.UserSeat?.EndTurn(instant: false);
    }

    /// <summary>
    /// Read afresh at each use, so a change in the queue takes effect in the middle of a step.
    /// </summary>
    private bool Instant => m_Table.Queue.InstantAnimation;

    /// <summary>
    /// Being async void, this returns to the event's caller at the first unfinished await. The
    /// caller can't await it, so step.End is what reports completion. Exceptions are caught here
    /// because nobody else could observe them.
    /// </summary>
    private async void Play(TableStep step, Func<Task> show)
    {
        try
        {
            await show();
        }
        catch (Exception fault)
        {
            Log.Error($"{step} can't be shown.", fault);
        }
        finally
        {
            // Runs after a failure too, so that a step which can't be shown is still reported as
            // ended.
            step.End();
        }
    }

    /// <summary>Seconds that end early when the table has to hurry.</summary>
    private Task Pause(float seconds)
    {
        // The deadline is in scaled stage time, so the wait follows the speed of the stage and not
        // the wall clock.
        var until = Stage.Current.Time.Scaled + seconds;
        return Waits.WaitUntil(() => Instant || Stage.Current.Time.Scaled >= until, m_View.DestroyToken);
    }

    private Task Enter(PokerRoomData room)
    {
        // Loops over a copy, because RemoveSeat changes the seats while the loop runs.
        foreach (var seat in m_View.Seats.ToArray())
            if (!room.playerData.Contains(seat.Player)) m_View.RemoveSeat(seat.Player.SeatIndex);
        foreach (var player in room.playerData)
        {
            var parts = m_View.AddSeat(player);
            if (player.CurrentBetAmount > 0) parts.Bet.Show(player.CurrentBetAmount, BetState.Default, instant: true);
            if (!player.HasCards) continue;
            parts.Cards.SetCards(player.UserCards);
            parts.Cards.Lay();
        }
        m_View.Cards.Clear();
        m_View.Cards.Show(m_Table.TableCards, default, instant: true);
        m_View.Pot.Show(m_Table.Pot, instant: true);
        MoveButton(room.convertedDealerSeatIndex);
        return Task.CompletedTask;
    }

    private Task MoveButton(int place)
    {
        // The previous hand is cleared away even if the place is negative. Such a place only hides
        // the button, and the method returns before the layout is indexed with it.
        WrapUp();
        m_View.Button.Active = place >= 0;
        if (place < 0) return Task.CompletedTask;
        m_View.Button.TweenPosition(m_View.Layout[place].Button, Instant ? 0 : 0.5f, Ease.InOutQuad).Replacing();
        return Task.CompletedTask;
    }

    private Task NewHand()
    {
        // UpdateChips returns a task that is already completed, so there is nothing to wait for
        // and the result is dropped.
        foreach (var player in m_Table.Seats.Players) _ = UpdateChips(player);
        m_View.Pot.Show(0, Instant);
        return Task.CompletedTask;
    }

    private async Task Deal(PokerCardsData deal)
    {
        m_View.Dealer.Play("deal_start", "deal");
        await Pause(0.233f);
        for (var i = 0; i < deal.dealSequence.Count; i++)
        {
            // A seat in the sequence without a player or a place on the view is passed over, and
            // costs no pause either.
            if (m_Table.Seats.At(deal.dealSequence[i]) is not { } player || m_View.At(player.SeatIndex) is not { } parts) continue;
            // Only the local player's cards are given their values here. Those of others get
            // theirs in Reveal.
            if (player.IsClientUser) parts.Cards.SetCards(player.UserCards);
            // The first half of the sequence is thrown as card 0, the second half as card 1. With
            // 12 entries, entries 0 to 5 are first cards and 6 to 11 second cards.
            parts.Cards.Throw(i < deal.dealSequence.Count / 2 ? 0 : 1, m_View.Dealer.Hand);
            await Pause(0.11f);
        }
        m_View.Dealer.Play("deal_end");
        await Pause(0.3f);
        ShowHandRanking();
    }

    private Task StartTurn(PokerTurnStartData turn, PokerPlayerData player)
    {
        m_View.Pot.Show(turn.PotAmount, Instant);
        // Every seat's turn is ended first, so that at most the one started below counts down. If
        // that player has no place on the view, none does.
        foreach (var seat in m_View.Seats) seat.EndTurn(Instant);
        if (m_View.At(player.SeatIndex) is not { } parts) return Task.CompletedTask;
        parts.Seat.StartTurn(turn.TurnTime);
        m_View.Dealer.LookAt(player.IsClientUser ? default : parts.Seat.Position);
        return UpdateChips(player);
    }

    private async Task Move(PokerMoveData move, PokerPlayerData player)
    {
        if (m_View.At(player.SeatIndex) is not { } parts) return;
        parts.Seat.EndTurn(Instant);
        parts.Seat.State.Show(StateOf(move), Instant);
        if (move.type == PokerPlayer.Action.FOLD)
        {
            parts.Seat.SetFolded(true, Instant);
            parts.Cards.Sweep(m_View.Dealer.Hand, Instant);
            parts.Bet.SetState(BetState.Fold);
        }
        else if (move.money > 0)
        {
            // The label shows the player's CurrentBetAmount, not the money of this move. A move
            // without money that isn't a fold, such as a check, leaves bet and pot as they are.
            parts.Bet.Show(player.CurrentBetAmount, move.chipsLeft == 0 ? BetState.AllIn : BetState.Bet, Instant);
            m_View.Pot.Show(m_Table.Pot, Instant);
        }
        await UpdateChips(player);
        await Pause(0.25f);
    }

    private async Task NewRound()
    {
        // All-in and fold outlast the betting round, while tags such as call or raise belong to
        // the round that has just ended.
        foreach (var seat in m_View.Seats)
            if (seat.State.Current is not (GameState.AllIn or GameState.Fold)) seat.State.Hide(Instant);
        // The bets reach the pot before the new table cards appear.
        await GatherBets();
        m_View.Cards.Show(m_Table.TableCards, m_View.Dealer.Hand, Instant);
        ShowHandRanking();
        await Pause(0.5f);
    }

    private async Task GatherBets()
    {
        // Without an active bet there is nothing to watch, so the half second is skipped.
        var any = false;
        foreach (var seat in m_View.Seats)
        {
            if (m_View.At(seat.Player.SeatIndex)?.Bet is not { Active: true } bet) continue;
            any = true;
            bet.FadeAmount();
            bet.TweenPosition(m_View.Layout.Pot, Instant ? 0 : 0.5f, Ease.InOutQuad);
        }
        if (any) await Pause(0.5f);
        foreach (var seat in m_View.Seats)
        {
            // Looked up again, because seats can change during the pause.
            if (m_View.At(seat.Player.SeatIndex)?.Bet is not { } bet) continue;
            // The pause can end before the movement does. A tween still running would drag the bet
            // away from the place it is given below.
            Tween.Kill(bet);
            bet.Hide();
            bet.Position = m_View.Layout[seat.Player.SeatIndex].Bet;
        }
    }

    private Task Reveal(PokerPlayerData player)
    {
        // The local player's cards are left alone, and so is a player whose cards aren't known.
        if (player.IsClientUser || player.UserCards.Count == 0 || m_View.At(player.SeatIndex) is not { } parts) return Task.CompletedTask;
        // WrapUp moves the cards back again.
        m_View.BringCardsForward(parts, true);
        parts.Cards.Reveal(player.UserCards, Instant);
        return Task.CompletedTask;
    }

    private async Task Divide(Division division)
    {
        // Unhurried, the result takes up to 4.25 seconds: 0.5 for gathering bets, 0.75 until the
        // chips are updated and 3 more before the table is cleared. Without bets it is 3.75.
        await GatherBets();
        foreach (var winner in division.Winners) m_View.At(winner.Place)?.Seat.State.Show(GameState.Winner, Instant);
        if (division.TableCards.Count > 0) m_View.Cards.Highlight(division.TableCards);
        await Pause(0.75f);
        foreach (var player in m_Table.Seats.Players) _ = UpdateChips(player);
        m_View.Pot.Show(0, Instant);
        await Pause(3);
        WrapUp();
    }

    /// <summary>
    /// Ends the display of a hand. Divide calls it after the result and MoveButton before moving
    /// the button, so it has to cope with a table that is already clear.
    /// </summary>
    private void WrapUp()
    {
        m_View.UserSeat?.SetHandRanking("");
        foreach (var seat in m_View.Seats)
        {
            seat.SetFolded(false, Instant);
            seat.State.Hide(Instant);
            if (m_View.At(seat.Player.SeatIndex) is not { } parts) continue;
            parts.Cards.Sweep(m_View.Dealer.Hand, Instant);
            m_View.BringCardsForward(parts, false);
        }
        m_View.Cards.Clear();
    }

    private Task Leave(PokerPlayerData player)
    {
        m_View.RemoveSeat(player.SeatIndex);
        return Task.CompletedTask;
    }

    private Task UpdateChips(PokerPlayerData player)
    {
        // Without a seat on the view nothing happens, so callers needn't check first.
        m_View.At(player.SeatIndex)?.Seat.ShowChips(player.UserChips, Instant);
        return Task.CompletedTask;
    }

    private Task Tag(PokerPlayerData player, GameState state)
    {
        m_View.At(player.SeatIndex)?.Seat.State.Show(state, Instant);
        return Task.CompletedTask;
    }

    private void ShowHandRanking()
    {
        // A local player who has folded keeps the ranking shown last until WrapUp empties it. If
        // BestHand finds no name, the text is emptied here.
        if (m_Table.Seats.User is { UserHasFolded: false } user && m_View.UserSeat is { } seat)
            seat.SetHandRanking(BestHand.NameOf(user.UserCards, m_Table.TableCards) is { } key ? Text.Key(key) : "");
    }

    /// <summary>
    /// The order of the cases matters. A fold comes before the test for an empty stack, so it is
    /// never shown as all-in, while a blind that takes the last chips is. A call without money is a
    /// check. Of the remaining moves, one with a costCall of 0 is a bet, and one with a costCall of
    /// 40 a raise.
    /// </summary>
    private static GameState StateOf(PokerMoveData move) => move.type switch
    {
        PokerPlayer.Action.FOLD => GameState.Fold,
        _ when move.chipsLeft == 0 => GameState.AllIn,
        PokerPlayer.Action.SMALLBLIND => GameState.SmallBlind,
        PokerPlayer.Action.BIGBLIND => GameState.BigBlind,
        PokerPlayer.Action.CALL => move.money == 0 ? GameState.Check : GameState.Call,
        _ => move.costCall == 0 ? GameState.Bet : GameState.Raise,
    };
}
