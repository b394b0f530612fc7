using System.Numerics;

namespace Quillfern.Cards;

/// <summary>Finds the best hand in up to seven cards. Works on sets of values (one bit each) and allocates nothing.</summary>
public static class HandEvaluator
{
    private const uint VALUES = 0x1FFF;

    public static HandRank Evaluate(CardSet cards)
    {
        var bits = cards.Bits;
        uint clubs = (uint)bits & VALUES, diamonds = (uint)(bits >> 16) & VALUES;
        uint hearts = (uint)(bits >> 32) & VALUES, spades = (uint)(bits >> 48);

        // If five cards have the same suit, the other two can't complete four of a kind or a full house.
        if (BitOperations.PopCount(clubs) >= 5) return Suited(clubs);
        if (BitOperations.PopCount(diamonds) >= 5) return Suited(diamonds);
        if (BitOperations.PopCount(hearts) >= 5) return Suited(hearts);
        if (BitOperations.PopCount(spades) >= 5) return Suited(spades);

        var any = clubs | diamonds | hearts | spades;
        var odd = clubs ^ diamonds ^ hearts ^ spades;
        var four = clubs & diamonds & hearts & spades;
        var three = odd & (clubs & diamonds | hearts & spades);
        var two = any & ~odd & ~four;
        if (four != 0) return new(HandCategory.FourOfAKind, four, Highest(any & ~four));
        return three == 0 && two == 0 ? Unpaired(any) : Grouped(any, three, two);
    }

    /// <summary>
    /// Writes the cards of the best hand in the order in which people read them: pairs and other groups first, then kickers. Returns how
    /// many cards it has written.
    /// </summary>
    public static int BestFive(CardSet cards, Span<Card> five)
    {
        var rank = Evaluate(cards);
        var pool = rank.Category is HandCategory.Flush or HandCategory.StraightFlush or HandCategory.RoyalFlush ? LongestSuit(cards) : cards;
        var count = 0;
        if (rank.Category is HandCategory.Straight or HandCategory.StraightFlush or HandCategory.RoyalFlush)
        {
            var top = BitOperations.Log2(rank.Made);
            for (var i = 0; i < 5; i++) Pick(pool, (top - i + 13) % 13, 1, five, ref count);
            return count;
        }
        for (var rest = rank.Made; rest != 0; rest &= ~Highest(rest)) Pick(pool, BitOperations.Log2(rest), 4, five, ref count);
        var each = rank.Category == HandCategory.FullHouse ? 2 : 1;
        for (var rest = rank.Kickers; rest != 0; rest &= ~Highest(rest)) Pick(pool, BitOperations.Log2(rest), each, five, ref count);
        return count;
    }

    private static HandRank Suited(uint values) => RunTop(values) switch
    {
        0 => new(HandCategory.Flush, Highest(values, 5)),
        1 << 12 => new(HandCategory.RoyalFlush, 1 << 12),
        var top => new(HandCategory.StraightFlush, top),
    };

    private static HandRank Unpaired(uint any) =>
        RunTop(any) is not 0 and var top ? new(HandCategory.Straight, top) : new(HandCategory.HighCard, Highest(any, 5));

    private static HandRank Grouped(uint any, uint three, uint two)
    {
        if (three != 0)
        {
            var trips = Highest(three);
            var pair = Highest((three | two) & ~trips);
            if (pair != 0) return new(HandCategory.FullHouse, trips, pair);
        }
        if (RunTop(any) is not 0 and var top) return new(HandCategory.Straight, top);
        if (three != 0) return new(HandCategory.ThreeOfAKind, three, Highest(any & ~three, 2));
        var pairs = Highest(two, 2);
        return BitOperations.PopCount(pairs) == 2
            ? new(HandCategory.TwoPairs, pairs, Highest(any & ~pairs))
            : new(HandCategory.Pair, pairs, Highest(any & ~pairs, 3));
    }

    /// <summary>
    /// Returns the highest value of the best straight, as a bit; 0 if there is no straight. The ace also counts below the two.
    /// </summary>
    private static uint RunTop(uint values)
    {
        var withLowAce = values << 1 | values >> 12;
        var starts = withLowAce & withLowAce >> 1 & withLowAce >> 2 & withLowAce >> 3 & withLowAce >> 4;
        return Highest(starts) << 3;
    }

    private static uint Highest(uint values) => values == 0 ? 0 : 1u << BitOperations.Log2(values);

    private static uint Highest(uint values, int count)
    {
        for (var surplus = BitOperations.PopCount(values) - count; surplus > 0; surplus--) values &= values - 1;
        return values;
    }

    private static CardSet LongestSuit(CardSet cards)
    {
        for (var mask = (ulong)VALUES; ; mask <<= 16)
            if (BitOperations.PopCount(cards.Bits & mask) >= 5) return new(cards.Bits & mask);
    }

    private static void Pick(CardSet pool, int value, int most, Span<Card> five, ref int count)
    {
        for (var suit = Suit.Clubs; suit <= Suit.Spades && most > 0; suit++)
        {
            var card = new Card(suit, value);
            if (!pool.Contains(card)) continue;
            five[count++] = card;
            most--;
        }
    }
}
