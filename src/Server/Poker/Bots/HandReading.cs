/*
 * Turns the stream of hand events into one guess per seat, which Of returns. Watch must see the
 * events in order: HandStarted resets the state, TurnStarted stores the situation, and the Moved
 * that follows is judged against it. Each judged move first updates the player's reputation, which
 * outlives the hand, and the resulting share then tightens the guess, which lasts until the next
 * hand starts.
 */
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Poker.Bots;

/// <summary>
/// Guesses from the players' moves what cards they hold. A player who seldom raises, for example, has good cards when they do.
/// </summary>
/// <param name="reputationOf">Returns the reputation of the player at a seat.</param>
public sealed class HandReading(Func<int, Reputation> reputationOf)
{
    private const double MOST_PICKS = 20;

    private readonly Dictionary<int, Guess> m_Guesses = [];
    /// <summary>
    /// Stacks at the start of the hand by seat, without those who folded. Bets don't reduce them.
    /// </summary>
    private readonly Dictionary<int, long> m_Stacks = [];
    private TurnStarted? m_Turn;
    private bool m_IsBeforeFlop = true;
    private int m_Raises, m_YetToAct;

    public Guess Of(int seat) => m_Guesses.GetValueOrDefault(seat, Guess.Anything);

    public void Watch(HandEvent handEvent)
    {
        switch (handEvent)
        {
            case HandStarted start:
                m_Guesses.Clear();
                m_Stacks.Clear();
                foreach (var (seat, chips) in start.Stacks.Index())
                    if (chips > 0) m_Stacks[seat] = chips;
                (m_Turn, m_IsBeforeFlop, m_Raises, m_YetToAct) = (null, true, 0, m_Stacks.Count);
                break;
            case TurnStarted turn:
                m_Turn = turn;
                break;
            case RoundDealt:
                (m_IsBeforeFlop, m_Raises) = (false, 0);
                break;
            case Moved move when m_Turn is { } turn && turn.Seat == move.Seat:
                // Counted down before the reading, so that UsualPush sees only the players after
                // this one. It can fall below zero when players act again.
                m_YetToAct--;
                if (m_IsBeforeFlop) ReadBeforeFlop(turn, move, reputationOf(move.Seat));
                else ReadAfterFlop(turn, move, reputationOf(move.Seat));
                // Removed only after the reading, because UsualPush looks up the mover's own
                // stack.
                if (move.Action == HandAction.Fold) m_Stacks.Remove(move.Seat);
                if (move.Action == HandAction.Raise) m_Raises++;
                m_Turn = null;
                break;
        }
    }

    private void ReadBeforeFlop(TurnStarted turn, Moved move, Reputation player)
    {
        var isRaise = move.Action == HandAction.Raise;
        // A raise of at least half the stack counts as all in.
        var isPush = isRaise && move.ChipsLeft <= move.Money;
        // Without the option to raise, not raising says nothing about the player's habits.
        if (turn.MaxRaise > turn.CostCall)
        {
            var push = UsualPush(turn);
            player.Pushes.Record(isPush, push);
            if (isPush) Narrow(move.Seat, player.Pushes.Share(push));
            var raise = UsualRaise();
            if (!isPush) player.Raises.Record(isRaise, raise);
            if (isRaise && !isPush) Narrow(move.Seat, player.Raises.Share(raise));
        }
        // A free check or a raise tells nothing about how readily the player pays.
        if (turn.CostCall == 0 || isRaise) return;
        var stay = UsualCall(turn);
        player.Stays.Record(move.Action == HandAction.Call, stay);
        if (move.Action == HandAction.Call) Narrow(move.Seat, player.Stays.Share(stay));
    }

    private double UsualPush(TurnStarted turn)
    {
        var rivals = m_Stacks.Where(stack => stack.Key != turn.Seat).Max(static stack => stack.Value);
        var depth = (double)Math.Min(m_Stacks[turn.Seat], rivals) / turn.RaiseSteps;
        // Earlier raisers count as possible callers too.
        return PushBook.Instance.Share(depth, Math.Max(m_YetToAct, 1) + m_Raises);
    }

    /// <summary>
    /// Returns the share of hands with which players usually raise. Raising again takes much better cards than the first raise.
    /// </summary>
    private double UsualRaise() => m_Raises switch { 0 => 0.18, 1 => 0.07, _ => 0.04 };

    /// <summary>
    /// Up to one big blind gives 0.55; four big blinds give about 0.24.
    /// </summary>
    private static double UsualCall(TurnStarted turn) => 0.55 / Math.Pow(Math.Max(1, (double)turn.CostCall / turn.RaiseSteps), 0.6);

    private void ReadAfterFlop(TurnStarted turn, Moved move, Reputation player)
    {
        var isBet = move.Action == HandAction.Raise;
        if (turn.MaxRaise > turn.CostCall)
        {
            var bet = turn.CostCall == 0 ? 0.35 : 0.12;
            player.Bets.Record(isBet, bet);
            if (isBet) Believe(move.Seat, player.Bets.Share(bet));
        }
        if (turn.CostCall == 0 || isBet) return;
        // Dearer calls are rarer: 50 into a pot of 100 gives about 0.48.
        var stay = 0.75 - 0.8 * turn.CostCall / (turn.PotAmount + turn.CostCall);
        player.Stays.Record(move.Action == HandAction.Call, stay);
        if (move.Action == HandAction.Call) Believe(move.Seat, player.Stays.Share(stay));
    }

    /// <summary>
    /// The smallest share stays, so later loose moves never widen the guess.
    /// </summary>
    private void Narrow(int seat, double share) => m_Guesses[seat] = Of(seat) with { Share = Math.Min(Of(seat).Share, share) };

    /// <summary>
    /// Evidence multiplies: two bets with a share of 0.35 raise Picks from 1 to about 2.3, then
    /// 5.2. Shares of 0.8 or more change nothing.
    /// </summary>
    private void Believe(int seat, double share) =>
        m_Guesses[seat] = Of(seat) with { Picks = Math.Clamp(0.8 / share * Of(seat).Picks, Of(seat).Picks, MOST_PICKS) };
}
