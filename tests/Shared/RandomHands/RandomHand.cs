/*
 * Tests a poker hand by keeping a second set of books. The constructor draws the table from a
 * seed, and Play then makes random moves until the hand is over. Each batch of events goes through
 * Check, which books the events one by one in m_Stacks, m_PutIn and m_Folded and then compares the
 * result with the hand's own stacks and pot. At the end, BookEnd compares the payments with those
 * of SlowShowdown. The events must be booked completely and in order, because each check builds on
 * the ones before.
 */
using Quillfern.Cards;
using Quillfern.Server.Poker;

namespace Quillfern.Shared.RandomHands;

/// <summary>
/// Plays one hand with random players, stacks and moves. Works out everybody's chips from the events, and compares them with the hand's
/// own.
/// </summary>
public sealed class RandomHand
{
    private readonly Random m_Random;
    private readonly PokerHand m_Hand;
    private readonly int m_Button;
    private readonly long[] m_Stacks;
    /// <summary>
    /// Chips that each seat has put in during the whole hand, not just in the current round. Their
    /// sum is the pot.
    /// </summary>
    private readonly long[] m_PutIn;
    private readonly bool[] m_Folded;
    private readonly List<Card> m_Table = [];
    private readonly long m_Total;
    private IReadOnlyList<IReadOnlyList<Card>> m_Cards = [];

    private RandomHand(int seed)
    {
        // The moves and the hand draw from this one source, so a seed repeats the whole hand. A
        // draw added or moved anywhere changes what the existing seeds play.
        m_Random = new(seed);
        var seats = m_Random.Next(2, 10);
        // Always even, from 2 to 118, so that the small blind is exactly half.
        var bigBlind = 2 * m_Random.Next(1, 60);
        var stacks = new long?[seats];
        for (var i = 0; i < seats; i++) stacks[i] = m_Random.Next(5) == 0 ? null : RandomStack(bigBlind);
        // A hand needs two players. If fewer came out, seats 0 and 1 get the same stack.
        if (stacks.Count(stack => stack is not null) < 2) stacks[0] = stacks[1] = RandomStack(bigBlind);
        do m_Button = m_Random.Next(seats); while (stacks[m_Button] is null);
        m_Stacks = [.. stacks.Select(stack => stack ?? 0)];
        m_Total = m_Stacks.Sum();
        m_PutIn = new long[seats];
        // Empty seats count as folded, so a move or a turn for one of them is noticed as a fault.
        m_Folded = [.. stacks.Select(stack => stack is null)];
        m_Hand = new(new(m_Button, stacks, bigBlind / 2, bigBlind, new(m_Random)));
    }

    /// <summary>Plays a hand, and throws if anything is wrong.</summary>
    /// <returns>The number of events in the hand.</returns>
    public static int Play(int seed)
    {
        try
        {
            return new RandomHand(seed).Play();
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            // The seed in the message is enough to play the failed hand again.
            throw new InvalidOperationException($"Hand {seed}: {error.Message}", error);
        }
    }

    private int Play()
    {
        var events = Check(m_Hand.Start());
        for (var step = 0; !m_Hand.IsOver; step++)
        {
            Ensure(step < 2000, "the hand does not end");
            // About one step in 40, a random seat leaves, whether or not it is empty, has folded
            // or has the turn.
            events += Check(m_Random.Next(40) == 0 ? m_Hand.Leave(m_Random.Next(m_Stacks.Length)) : Next());
        }
        return events;
    }

    private IReadOnlyList<HandEvent> Next()
    {
        if (m_Hand.IsRunningOut) return m_Hand.Continue();
        // With no turn and no cards to run out, the hand is waiting for players to show or hide
        // their cards.
        if (m_Hand.Turn is not { } turn) return m_Hand.Show(m_Random.Next(m_Stacks.Length), m_Random.Next(2) == 0);
        // Of 20 draws, 8 call and 2 raise with the whole stack. The five smaller raises start at
        // MinRaise, and the upper bound is exclusive: with MinRaise 40 and 90 chips, Max(40, 30) +
        // 1 leaves just 40. The last case draws from 1 to the whole stack, so it can fall below
        // MinRaise.
        return m_Random.Next(20) switch
        {
            0 => m_Hand.TimeOut(turn.Seat),
            1 or 2 => m_Hand.Act(turn.Seat, HandAction.Fold, 0),
            < 11 => m_Hand.Act(turn.Seat, HandAction.Call, 0),
            < 16 => m_Hand.Act(turn.Seat, HandAction.Raise, m_Random.NextInt64(turn.MinRaise, Math.Max(turn.MinRaise, turn.ChipAmount / 3) + 1)),
            16 or 17 => m_Hand.Act(turn.Seat, HandAction.Raise, turn.ChipAmount),
            18 => Refused(turn),
            _ => m_Hand.Act(turn.Seat, HandAction.Raise, m_Random.NextInt64(turn.ChipAmount) + 1),
        };
    }

    private IReadOnlyList<HandEvent> Refused(TurnStarted turn)
    {
        // The next seat, which doesn't have the turn. It may be empty.
        var other = (turn.Seat + 1) % m_Stacks.Length;
        HandEvent[] events = [
            .. m_Hand.Act(turn.Seat, HandAction.Raise, turn.ChipAmount + 1), .. m_Hand.Act(turn.Seat, HandAction.Raise, -1),
            .. m_Hand.Act(turn.Seat, (HandAction)m_Random.Next(6, 20), turn.MinRaise), .. m_Hand.Act(turn.Seat, HandAction.BigBlind, 0),
            .. m_Hand.Act(other, HandAction.Fold, 0), .. m_Hand.TimeOut(other), .. m_Hand.Show(turn.Seat, true), .. m_Hand.Continue()];
        // All these requests must bring no events and leave the same turn open.
        Ensure(events.Length == 0 && m_Hand.Turn == turn, "a wrong request was carried out");
        return events;
    }

    private int Check(IReadOnlyList<HandEvent> events)
    {
        foreach (var told in events)
        {
            Book(told);
            Ensure(m_Stacks.All(stack => stack >= 0), "a stack is below zero");
            Ensure(m_Stacks.Sum() + m_PutIn.Sum() == m_Total, "chips have come or gone");
        }
        // Compared only after the whole batch, because the hand is already at its end while the
        // single events are still being booked.
        Ensure(m_Hand.Stacks.SequenceEqual(m_Stacks), "the hand's stacks differ from what it told");
        Ensure(m_Hand.Pot == m_PutIn.Sum(), "the hand's pot differs from what it told");
        return events.Count;
    }

    private void Book(HandEvent told)
    {
        switch (told)
        {
            case Moved move:
                Ensure(!m_Folded[move.Seat] && move.Money >= 0, "a move that nobody could make");
                m_Stacks[move.Seat] -= move.Money;
                m_PutIn[move.Seat] += move.Money;
                // Set after the check above, so that the fold itself is still a valid move.
                m_Folded[move.Seat] = move.Action == HandAction.Fold;
                Ensure(m_Stacks[move.Seat] == move.ChipsLeft, "the move tells a wrong stack");
                break;
            case Dealt deal:
                m_Cards = deal.Cards;
                break;
            case TurnStarted turn:
                Ensure(!m_Folded[turn.Seat] && m_Stacks[turn.Seat] > 0, "a turn for somebody who can't act");
                Ensure(turn.ChipAmount == m_Stacks[turn.Seat] && turn.PotAmount == m_PutIn.Sum(), "the turn tells wrong amounts");
                break;
            case RoundDealt round:
                m_Table.AddRange(round.Cards);
                // Before new cards come, everyone still in the hand must have put in as much as
                // the highest. Those with no chips left are exempt: 60 against 100 is fine if the
                // stack is 0.
                Ensure(m_Stacks.Index().All(seat => seat.Item == 0 || m_Folded[seat.Index] || m_PutIn[seat.Index] == m_PutIn.Max()), "somebody owes a call");
                Ensure(m_Table.Concat(m_Cards.SelectMany(cards => cards)).GroupBy(card => card).All(same => same.Count() == 1), "a card came twice");
                break;
            case Divided end:
                BookEnd(end);
                break;
        }
    }

    private void BookEnd(Divided end)
    {
        // Seats in order from the one after the button, which comes last: with button 3 of 5
        // seats, 4, 0, 1, 2, 3. Folded players stay in, since their chips are part of what is paid
        // out.
        var hands = Enumerable.Range(1, m_Stacks.Length).Select(step => (m_Button + step) % m_Stacks.Length).Where(seat => m_Cards[seat].Count > 0)
            .Select(seat => new SlowShowdown.Hand(seat, m_PutIn[seat], !m_Folded[seat], m_Cards[seat])).ToArray();
        var owed = SlowShowdown.Pay(hands, m_Table);
        Ensure(end.Results.Count == hands.Length, "somebody is missing in the results");
        foreach (var result in end.Results)
        {
            // Chips given back are part of what a seat gets but not of its bet. Who put in 500 and
            // gets 200 back must have a Betted of 300.
            var back = end.GivenBackSeat == result.Seat ? end.GivenBack : 0;
            var paid = result.Wins.Sum(win => win.Amount) + back;
            Ensure(paid == owed[result.Seat], $"seat {result.Seat} got {paid}, not {owed[result.Seat]}");
            Ensure(result.Betted + back == m_PutIn[result.Seat], "the result tells a wrong bet");
            m_Stacks[result.Seat] += paid;
        }
        // The pot now lies in the stacks. Left here, it would count twice in Check's total.
        Array.Clear(m_PutIn);
    }

    /// <summary>
    /// Upper bounds are exclusive. With a big blind of 10 the ranges are 1 to 19, 1 to 299 and 200
    /// to 1999, so some stacks can't even pay the blind.
    /// </summary>
    private long RandomStack(int bigBlind) => m_Random.Next(3) switch
    {
        0 => m_Random.Next(1, 2 * bigBlind),
        1 => m_Random.Next(1, 30 * bigBlind),
        _ => m_Random.Next(20 * bigBlind, 200 * bigBlind),
    };

    private static void Ensure(bool holds, string fault)
    {
        if (!holds) throw new InvalidOperationException(fault);
    }
}
