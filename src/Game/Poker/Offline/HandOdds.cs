namespace Quillfern.Game.Poker.Offline;

/// <summary>Finds the ways in which some cards, with those still to come, can make each kind of hand.</summary>
/// <param name="held">The cards that count towards the hand.</param>
/// <param name="known">All cards that can't come any more.</param>
internal sealed class HandOdds(CardCounts held, CardCounts known)
{
    private const int FIVE = 5, LOWEST_TOP = 5;

    private int Deck => 52 - known.Total;

    public void Run(HandValue hand, int toCome, HandFunctionRO result)
    {
        switch (hand)
        {
            case HandValue.ROYAL_FLUSH: GetChanceSuitedRun(hand, CardCounts.ACE, CardCounts.ACE, toCome, result); break;
            case HandValue.STRAIGHT_FLUSH: GetChanceSuitedRun(hand, CardCounts.KING, LOWEST_TOP, toCome, result); break;
            case HandValue.FOUR_OF_A_KIND: GetChanceSameKind(hand, 4, toCome, result); break;
            case HandValue.FULL_HOUSE: GetChanceFullHouse(toCome, result); break;
            case HandValue.FLUSH: GetChanceFlush(toCome, result); break;
            case HandValue.STRAIGHT: GetChanceStraight(toCome, result); break;
            case HandValue.THREE_OF_KIND: GetChanceSameKind(hand, 3, toCome, result); break;
            case HandValue.TWO_PAIR: GetChanceOfTwo(hand, 2, toCome, result); break;
            case HandValue.PAIR: GetChanceSameKind(hand, 2, toCome, result); break;
            default: GetChanceOfTwo(HandValue.HIGH_CARD, 1, toCome, result); break;
        }
    }

    private int Unseen(int value) => CardCounts.SUITS - known.OfValue(value);

    private static IEnumerable<int> Run(int top) => Enumerable.Range(0, FIVE).Select(step => top - step);

    private static IEnumerable<int> ValuesDown(int from) => Enumerable.Range(CardCounts.TWO, Math.Max(0, from - CardCounts.TWO + 1)).Reverse();

    private void GetChanceSuitedRun(HandValue hand, int highest, int lowest, int toCome, HandFunctionRO result)
    {
        for (var suit = 0; suit < CardCounts.SUITS; suit++)
        {
            if (held.OfSuit(suit) + toCome < FIVE) continue;
            var runs = new Runs(toCome);
            for (var top = highest; top >= lowest; top--)
            {
                if (runs.Missing(top, value => held.Has(value, suit)) is not { } missing) continue;
                Draw[] draws = [.. missing.Select(value => new Draw(1, known.Has(value, suit) ? 0 : 1))];
                if (!result.Add(Draw.Chance(draws, toCome, Deck), top)) continue;
                result.Find(hand, RunValues(top), Run(top).Select(value => new CardInfo(value == CardCounts.LOW_ACE ? CardCounts.ACE : value, suit)));
                return;
            }
        }
    }

    private void GetChanceStraight(int toCome, HandFunctionRO result)
    {
        if (held.Total + toCome < FIVE) return;
        var runs = new Runs(toCome);
        for (var top = CardCounts.ACE; top >= LOWEST_TOP; top--)
        {
            if (runs.Missing(top, value => held.OfValue(value) > 0) is not { } missing) continue;
            Draw[] draws = [.. missing.Select(value => new Draw(1, Unseen(value)))];
            if (!result.Add(Draw.Chance(draws, toCome, Deck), top)) continue;
            result.Find(HandValue.STRAIGHT, RunValues(top), Run(top).Select(value => held.Of(value).First()));
            return;
        }
    }

    private static IEnumerable<int> RunValues(int top) => Run(top).Select(static value => value == CardCounts.LOW_ACE ? CardCounts.ACE : value);

    private void GetChanceSameKind(HandValue hand, int count, int toCome, HandFunctionRO result)
    {
        foreach (var value in ValuesDown(CardCounts.ACE))
        {
            if (!result.Add(Draw.Chance([new(count - held.OfValue(value), Unseen(value))], toCome, Deck), value)) continue;
            result.Find(hand, Enumerable.Repeat(value, count), held.Of(value).Take(count));
            return;
        }
    }

    private void GetChanceFullHouse(int toCome, HandFunctionRO result)
    {
        foreach (var three in ValuesDown(CardCounts.ACE))
        {
            if (3 - held.OfValue(three) > toCome) continue;
            foreach (var pair in ValuesDown(CardCounts.ACE))
            {
                if (pair == three || !result.Add(ChanceOf(three, 3, pair, 2, toCome), three, pair)) continue;
                result.Find(HandValue.FULL_HOUSE, [three, pair, three, three, pair], held.Of(three).Take(3).Concat(held.Of(pair).Take(2)));
                return;
            }
        }
    }

    /// <summary>Finds two pairs, or the two highest single cards.</summary>
    private void GetChanceOfTwo(HandValue hand, int count, int toCome, HandFunctionRO result)
    {
        foreach (var higher in ValuesDown(CardCounts.ACE))
            foreach (var lower in ValuesDown(higher - 1))
            {
                if (!result.Add(ChanceOf(higher, count, lower, count, toCome), higher, lower)) continue;
                result.Find(
                    hand,
                    Enumerable.Repeat((int[])[higher, lower], count).SelectMany(static both => both),
                    held.Of(higher).Take(count).Concat(held.Of(lower).Take(count)));
                return;
            }
    }

    private double ChanceOf(int first, int firstCount, int second, int secondCount, int toCome) => Draw.Chance(
        [new(firstCount - held.OfValue(first), Unseen(first)), new(secondCount - held.OfValue(second), Unseen(second))], toCome, Deck);

    private void GetChanceFlush(int toCome, HandFunctionRO result)
    {
        var total = 0.0;
        for (var suit = 0; suit < CardCounts.SUITS; suit++)
        {
            if (held.OfSuit(suit) + toCome < FIVE) continue;
            total += ChanceOfFlush(suit, CardCounts.ACE, toCome, anyTop: true);
            foreach (var top in ValuesDown(CardCounts.ACE))
            {
                if (top <= LOWEST_TOP) break;
                var isHeld = held.Has(top, suit);
                if (!isHeld && known.Has(top, suit)) continue;
                if (result.Add(ChanceOfFlush(suit, top, toCome, anyTop: false), top))
                {
                    int[] values = [.. ValuesDown(top).Where(value => held.Has(value, suit)).Take(FIVE)];
                    result.Find(HandValue.FLUSH, values, values.Select(value => new CardInfo(value, suit)));
                }
                if (isHeld) break;
            }
        }
        // The chances by highest card leave some flushes out and count others twice, so the total is calculated separately.
        result.Total = total;
    }

    private double ChanceOfFlush(int suit, int top, int toCome, bool anyTop)
    {
        var needed = FIVE - ValuesDown(top).Count(value => held.Has(value, suit));
        if (anyTop || held.Has(top, suit))
            return Draw.Chance([new(needed, ValuesDown(anyTop ? top : top - 1).Count(value => !known.Has(value, suit)))], toCome, Deck);
        // The highest card isn't held yet, so it has to come as well.
        return Draw.Chance([new(1, 1), new(needed - 1, ValuesDown(top - 1).Count(value => !known.Has(value, suit)))], toCome, Deck);
    }

    /// <summary>
    /// Finds the values that a straight still needs. If the same values complete two straights, only the higher straight counts.
    /// </summary>
    private sealed class Runs(int toCome)
    {
        private readonly List<int[]> m_Seen = [];

        /// <summary>
        /// Returns the missing values of the straight that goes down from <paramref name="top"/>. Null if too many are missing, or if they
        /// have already counted for a higher straight.
        /// </summary>
        public int[]? Missing(int top, Func<int, bool> isHeld)
        {
            int[] missing = [.. Run(top).Where(value => !isHeld(value))];
            if (missing.Length > toCome || missing.Length > 0 && m_Seen.Exists(seen => seen.SequenceEqual(missing))) return null;
            m_Seen.Add(missing);
            return missing;
        }
    }
}
