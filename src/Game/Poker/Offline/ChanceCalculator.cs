namespace Quillfern.Game.Poker.Offline;

/// <param name="OwnRanking">The rating of the hands that the player may get.</param>
/// <param name="OtherRanking">The rating of the hands that an opponent may get. Their own cards are unknown.</param>
/// <param name="OtherHigh">
/// The part of the opponent's rating that comes from hands about as good as the player's current hand, or better.
/// </param>
public sealed record InfoRO(double OwnRanking, double OtherRanking, double OtherHigh);

/// <summary>The names of a hand's rounds.</summary>
public static class States
{
    public const string PREFLOP = "preflop", FLOP = "flop", TURN = "turn", RIVER = "river";
}

/// <summary>
/// Finds the hand that some cards already make, and estimates the chances of hands that further cards may complete. This class shares no
/// code with <see cref="Cards.HandEvaluator"/>, which decides who wins at the tables, so each of the two can be checked against the other.
/// </summary>
public sealed class ChanceCalculator
{
    // Records are reused, since each one holds a large table of chances.
    private readonly List<HandFunctionRO> m_Pool = [];
    private int m_Used;

    public static ChanceCalculator Instance { get; } = new();

    /// <summary>Returns the hand that some cards already make. The next call overwrites the result.</summary>
    public HandPercentagesRO GetBestHand(IReadOnlyList<CardInfo> cards) => GetChances(cards, 0);

    /// <summary>
    /// Returns the chances of all hands that some cards can make with those still to come. The next call overwrites the result.
    /// </summary>
    public HandPercentagesRO GetChances(IReadOnlyList<CardInfo> cards, int toCome)
    {
        m_Used = 0;
        var counts = new CardCounts(cards);
        return GetHandPercentages(new(counts, counts), counts, toCome, 0);
    }

    /// <summary>
    /// Compares a player with one opponent. Returns one entry for each number of further cards that the round looks ahead to: 0 and 5
    /// before the flop, 1 and 2 on the flop, 1 on the turn, and 0 on the river.
    /// </summary>
    public IReadOnlyList<InfoRO> GetInfo(
        int players, string round, IReadOnlyList<CardInfo> own, IReadOnlyList<CardInfo> table, IReadOnlyList<CardInfo>? excluded = null)
    {
        m_Used = 0;
        var known = new CardCounts([.. own, .. table, .. excluded ?? []]);
        var rankings = new HandRankings(players);
        var mine = GetPercentage(round, new([.. own, .. table]), known, 0);
        var theirs = GetPercentage(round, new(table), known, 2);
        return [.. mine.Zip(theirs, (me, other) =>
        {
            var ranking = rankings.GetHandRanking(other);
            return new InfoRO(
                rankings.GetHandRanking(me),
                ranking,
                me.Made?.FoundHand is { } made ? rankings.GetHandRanking(other, [.. made[..^1], made[^1] + 1]) : ranking);
        })];
    }

    /// <param name="hidden">
    /// The number of cards that the player holds but nobody else knows: 2 for an opponent, 0 for the local player. They are treated like
    /// cards that are still to come.
    /// </param>
    private IReadOnlyList<HandPercentagesRO> GetPercentage(string round, CardCounts held, CardCounts known, int hidden)
    {
        int[] ahead = round switch { States.PREFLOP or "" => [0, 5], States.FLOP => [1, 2], States.TURN => [1], _ => [0] };
        var tests = new HandOdds(held, known);
        return [.. ahead.Select(cards => GetHandPercentages(tests, held, hidden + cards, hidden))];
    }

    private HandPercentagesRO GetHandPercentages(HandOdds tests, CardCounts held, int toCome, int hidden)
    {
        var all = new HandPercentagesRO();
        for (var hand = HandValue.ROYAL_FLUSH; hand >= HandValue.HIGH_CARD; hand--)
        {
            var result = TakeRecord();
            all[hand] = result;
            // The chance of a high card doesn't count cards that are still to come.
            tests.Run(hand, hand == HandValue.HIGH_CARD ? hidden : toCome, result);
            if (result.FoundHand is null) continue;
            AddKickerCards(held, result);
            break;
        }
        return all;
    }

    private static void AddKickerCards(CardCounts held, HandFunctionRO result)
    {
        for (var value = CardCounts.ACE; value >= CardCounts.TWO && result.FoundHandCards.Count < 5; value--)
            if (held.Of(value).FirstOrDefault(card => !result.FoundHandCards.Contains(card)) is { } kicker)
                result.AddKicker(kicker);
    }

    private HandFunctionRO TakeRecord()
    {
        if (m_Used == m_Pool.Count) m_Pool.Add(new());
        var record = m_Pool[m_Used++];
        record.Reset();
        return record;
    }
}
