using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>Shows whose turn it is, what the player does, and the chips that go to the table and into the pot.</summary>
internal sealed class BetShow(PokerView view, PokerTable table, Pace pace)
{
    private const float TO_TABLE = 0.25f, TO_POT = 0.5f;

    /// <summary>The highest bet in this round among players who have left the table.</summary>
    private long m_HighestLeft;

    public Task StartTurn(PokerTurnStartData turn, PokerPlayerData player)
    {
        ShowPot(turn.PotAmount);
        foreach (var seat in view.Seats) seat.EndTurn(pace.Instant);
        if (view.Places.At(player.SeatIndex)?.Seat is not { } acting) return Task.CompletedTask;
        acting.ShowChips(player.UserChips, pace.Instant);
        acting.StartTurn(turn.TurnTime, table.Tournament.Template.UserDecisionTime);
        view.Dealer.LookAt(player.IsClientUser ? default : acting.Position, 0.5f);
        return Task.CompletedTask;
    }

    public Task Move(PokerMoveData move, PokerPlayerData player)
    {
        if (view.Places.At(player.SeatIndex) is not { } parts) return Task.CompletedTask;
        parts.Seat.EndTurn(pace.Instant);
        parts.Seat.State.Show(StateOf(move), pace.Instant);
        parts.Seat.ShowChips(player.UserChips, pace.Instant);
        if (move.type == PokerPlayer.Action.FOLD) return Fold(parts);
        if (move.money > 0) return Bet(parts, player, move);
        pace.Play(SoundNames.CALL_CHECK);
        return Task.CompletedTask;
    }

    /// <summary>Pushes the bets into the pot. Chips that nobody can match any more stay with their owner.</summary>
    /// <param name="isOver">Whether the hand is over, so that such chips have already been given back.</param>
    public async Task Gather(bool isOver = false)
    {
        var lying = view.Places.All.Where(parts => parts.Bet.Amount > 0 && (isOver || parts.Bet.State != BetState.Back)).ToArray();
        var (owner, uncalled) = isOver ? (null, 0) : Uncalled(lying);
        var pot = view.Pot.Amount - uncalled + lying.Sum(static parts => parts.Bet.State == BetState.Back ? parts.Bet.Amount : 0);
        m_HighestLeft = 0;
        var to = lying.Length > 0 ? view.Pot.MakeRoom(pot, pace.Instant) : default;
        foreach (var parts in lying)
        {
            if (parts != owner) parts.Bet.Push(to, pace.Instant);
            else
            {
                parts.Bet.SetState(BetState.Back);
                parts.Bet.Part(parts.Bet.Amount - uncalled, to, pace.Instant);
            }
        }
        if (lying.Length > 0) await pace.Wait(TO_POT);
        view.Pot.Show(pot, pot, pace.Instant);
    }

    /// <summary>Called when the connection is lost. The next bets may belong to another round, without the players who have left.</summary>
    public void ForgetRound() => m_HighestLeft = 0;

    /// <summary>Pushes the bet of a player who leaves into the pot.</summary>
    public void Leave(SeatParts parts)
    {
        m_HighestLeft = Math.Max(m_HighestLeft, parts.Bet.Amount);
        parts.Bet.Push(view.Pot.Chips.WorldPosition, pace.Instant);
    }

    private (SeatParts? Owner, long Amount) Uncalled(SeatParts[] lying)
    {
        if (lying.MaxBy(static parts => parts.Bet.Amount) is not { Seat.Player.UserHasFolded: false } highest) return (null, 0);
        var next = lying.Where(parts => parts != highest).Select(static parts => parts.Bet.Amount).Append(m_HighestLeft).Max();
        return highest.Bet.Amount > next ? (highest, highest.Bet.Amount - next) : (null, 0);
    }

    private Task Fold(SeatParts parts)
    {
        pace.Play(SoundNames.FOLD);
        parts.Seat.SetFolded(true, pace.Instant);
        parts.Cards.Fold(view.Dealer.Hand, pace.Instant);
        parts.Bet.SetState(BetState.Fold);
        return Task.CompletedTask;
    }

    private async Task Bet(SeatParts parts, PokerPlayerData player, PokerMoveData move)
    {
        var isAllIn = move.chipsLeft == 0;
        pace.Play(isAllIn ? SoundNames.ALL_IN : SoundNames.BET_RAISE, oneShot: true);
        var state = isAllIn ? BetState.AllIn : move.type == PokerPlayer.Action.SMALLBLIND ? BetState.ActionNeeded : BetState.Bet;
        parts.Bet.Raise(player.CurrentBetAmount, parts.Seat.WorldPosition, state, pace.Instant);
        if (isAllIn && !pace.Instant) parts.Seat.Bounce(1.11f);
        // Players who have put in less now have to answer.
        foreach (var other in view.Places.All)
            if (other.Bet.State is not (BetState.Fold or BetState.AllIn) && other.Bet.Amount < player.CurrentBetAmount)
                other.Bet.SetState(BetState.ActionNeeded);
        ShowPot(table.Pot);
        await pace.Wait(TO_TABLE);
    }

    private void ShowPot(long amount) =>
        view.Pot.Show(amount, amount - table.Seats.Players.Sum(static player => player.CurrentBetAmount), pace.Instant);

    /// <summary>Returns the state of a player's bet when the player returns to the table in the middle of a hand.</summary>
    public BetState StateOf(PokerPlayerData player) =>
        player.LastMove?.type == PokerPlayer.Action.FOLD ? BetState.Fold
        : player.UserAllIn ? BetState.AllIn
        : player.CurrentBetAmount < table.Seats.Players.Max(static other => other.CurrentBetAmount) ? BetState.ActionNeeded : BetState.Bet;

    /// <summary>Returns what the tag over the player's seat says about a move.</summary>
    public static GameState StateOf(PokerMoveData move) => move.type switch
    {
        PokerPlayer.Action.FOLD => GameState.Fold,
        PokerPlayer.Action.SMALLBLIND => GameState.SmallBlind,
        PokerPlayer.Action.BIGBLIND => GameState.BigBlind,
        PokerPlayer.Action.CALL when move.money == 0 => GameState.Check,
        _ when move.chipsLeft == 0 => GameState.AllIn,
        PokerPlayer.Action.CALL => GameState.Call,
        _ => move.costCall == 0 ? GameState.Bet : GameState.Raise,
    };
}
