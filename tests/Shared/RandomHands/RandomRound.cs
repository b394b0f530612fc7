/*
 * Checks blackjack rounds by booking their events separately. Play starts a round and asks a given
 * function for a move as long as there is a turn: PlayWell passes the basic strategy, PlayWildly
 * passes Anything. Book takes stakes from m_Purses into m_Stakes, and Settle works out what each
 * hand is due and compares it with what the round paid. Once the round is over, m_Stakes must be
 * empty.
 */
using Quillfern.Cards;
using Quillfern.Server.Blackjack.Rules;

namespace Quillfern.Shared.RandomHands;

/// <summary>Plays random rounds, counts the chips by the rounds' events, and throws if a chip appears or disappears.</summary>
public sealed class RandomRound
{
    private const int STAKE = 100;

    private readonly Random m_Random;
    private readonly BlackjackRound m_Round;
    /// <summary>
    /// Open stakes by the hand's ID. An entry is removed when its hand is settled or its player
    /// leaves.
    /// </summary>
    private readonly Dictionary<int, long> m_Stakes = [];
    /// <summary>
    /// Each seat's gain or loss. Purses start at 0 and fall below it with the first stake.
    /// </summary>
    private readonly long[] m_Purses;
    private Card m_Open;

    private RandomRound(Random random, int seats)
    {
        m_Random = random;
        m_Purses = new long[seats];
        // The last seat always has a stake, so somebody plays. Each seat before it has one with a
        // chance of two in three.
        m_Round = new([.. Enumerable.Range(0, seats).Select(seat => seats == 1 || random.Next(3) > 0 ? STAKE : 0L).Take(seats - 1), STAKE], new(random));
    }

    /// <summary>Plays rounds with one player who makes no mistake.</summary>
    /// <returns>The chips that the house wins, with a stake of 100 in each round.</returns>
    public static long PlayWell(int seed, int rounds)
    {
        var random = new Random(seed);
        return Enumerable.Range(0, rounds).Sum(_ =>
        {
            var round = new RandomRound(random, 1);
            // The dealer's open card is known here, because Play books the start before it asks
            // for the first move.
            round.Play(turn => round.m_Round.Act(0, turn.Hand.Id, BasicStrategy.Choose(turn.Hand, round.m_Open, STAKE), STAKE));
            // The house wins what the player loses: a lost stake gives 100, a natural gives -150.
            return -round.m_Purses[0];
        });
    }

    /// <summary>Plays a round with up to six players who do anything, even what isn't allowed.</summary>
    public static void PlayWildly(int seed)
    {
        var random = new Random(seed);
        var round = new RandomRound(random, random.Next(1, 7));
        round.Play(round.Anything);
    }

    private void Play(Func<HandAsked, IReadOnlyList<RoundEvent>> move)
    {
        Book(m_Round.Start());
        while (m_Round.Turn is { } turn) Book(move(turn));
        Ensure(m_Round.IsOver && m_Stakes.Count == 0, "the round ends without an end");
    }

    private IReadOnlyList<RoundEvent> Anything(HandAsked turn)
    {
        var (seat, id) = (turn.Hand.Seat, turn.Hand.Id);
        if (m_Random.Next(30) == 0)
        {
            var leaver = m_Random.Next(m_Purses.Length);
            // Removed before the call, since a leaver's hands are no longer expected in the
            // settlement. The purse keeps the loss.
            foreach (var lost in m_Round.Hands.Where(hand => hand.Seat == leaver)) m_Stakes.Remove(lost.Id);
            return m_Round.Leave(leaver);
        }
        // Requests for another seat, for the neighbouring hand ID (4 becomes 5, 5 becomes 4), with
        // one chip too few, and with move number 7. None may bring an event or change the turn.
        RoundEvent[] wrong = [.. m_Round.Act(seat + 1, id, BlackjackMove.Hit, STAKE), .. m_Round.Act(seat, id ^ 1, BlackjackMove.Stand, STAKE),
            .. m_Round.Act(seat, id, BlackjackMove.Double, STAKE - 1), .. m_Round.Act(seat, id, BlackjackMove.Split, STAKE - 1),
            .. m_Round.Act(seat, id, (BlackjackMove)7, STAKE)];
        Ensure(wrong.Length == 0 && m_Round.Turn == turn, "a wrong move was carried out");
        // The move may still be one that this hand doesn't allow. Without events nothing is
        // booked, and Play goes on with the round's current turn.
        return m_Round.Act(seat, id, (BlackjackMove)m_Random.Next(4), STAKE);
    }

    private void Book(IReadOnlyList<RoundEvent> events)
    {
        // Lives for one batch only, so the dealer's play must come in the same batch as the
        // settlement and before it.
        IReadOnlyList<Card> dealer = [];
        foreach (var told in events)
        {
            switch (told)
            {
                case RoundStarted start:
                    Ensure(start.Dealer.Cards.Count == 1, "the dealer shows his hidden card");
                    m_Open = start.Dealer.Cards[0];
                    foreach (var hand in start.Hands) Pay(hand.Seat, hand.Id, STAKE);
                    break;
                case HandAsked asked:
                    Ensure(Count(asked.Hand.Cards) < 21, "a finished hand is asked");
                    break;
                case HandPlayed { Move: BlackjackMove.Double } doubled:
                    // Doubling adds to the stake of the same hand, from 100 to 200, whereas a
                    // split opens a stake under a new ID.
                    Pay(doubled.Hand.Seat, doubled.Hand.Id, STAKE);
                    break;
                case HandSplit split:
                    Pay(split.Second.Seat, split.Second.Id, STAKE);
                    break;
                case DealerPlayed played:
                    dealer = played.Hand.Cards;
                    break;
                case RoundSettled end:
                    foreach (var hand in end.Hands) Settle(hand, dealer);
                    break;
            }
        }
    }

    private void Pay(int seat, int hand, long chips)
    {
        m_Purses[seat] -= chips;
        m_Stakes[hand] = m_Stakes.GetValueOrDefault(hand) + chips;
    }

    private void Settle(BlackjackHand hand, IReadOnlyList<Card> dealer)
    {
        Ensure(m_Stakes.Remove(hand.Id, out var stake) && stake == hand.Stake, "the stake differs from what was laid down");
        // A split hand with 21 in two cards is no natural. The second hand of a split has the odd
        // ID after the first, so hand 4 is out once hand 5 exists, and hand 5 is out for being
        // odd.
        var isNatural = hand.Cards.Count == 2 && Count(hand.Cards) == 21 && hand.Id % 2 == 0 && !m_Round.Hands.Any(other => other.Id == hand.Id + 1);
        // With a stake of 100, a natural against 20 is due 250, 20 against a bust 200, and equal
        // strengths 100.
        var (own, his) = (Strength(hand.Cards, isNatural), Strength(dealer, dealer.Count == 2 && Count(dealer) == 21));
        // A hand above 21 has lost, even if the dealer busts after it.
        var due = own > 0 && own > his ? isNatural ? stake * 5 / 2 : stake * 2 : own > 0 && own == his ? stake : 0;
        Ensure(hand.Won == due, $"{string.Join(' ', hand.Cards)} against {string.Join(' ', dealer)} brings {hand.Won}, not {due}");
        m_Purses[hand.Seat] += hand.Won;
    }

    /// <summary>
    /// A natural ranks as 22, above any other 21, and a bust as 0.
    /// </summary>
    private static int Strength(IReadOnlyList<Card> cards, bool isNatural) => isNatural ? 22 : Count(cards) is <= 21 and var count ? count : 0;

    private static int Count(IReadOnlyList<Card> cards)
    {
        // Values 0 to 8 are the cards 2 to 10, 9 to 11 count 10, and 12 is the ace. Aces start as
        // 11 and drop to 1 one at a time while the count is above 21: two aces and a 9 make 31,
        // then 21.
        var count = cards.Sum(static card => card.Value switch { 12 => 11, > 8 => 10, _ => card.Value + 2 });
        for (var aces = cards.Count(static card => card.Value == 12); aces > 0 && count > 21; aces--) count -= 10;
        return count;
    }

    private static void Ensure(bool holds, string fault)
    {
        if (!holds) throw new InvalidOperationException(fault);
    }
}
