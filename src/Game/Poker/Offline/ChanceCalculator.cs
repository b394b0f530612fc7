namespace Quillfern.Game.Poker.Offline;

/// <param name="OwnRanking">What the holder's cards may be worth.</param>
/// <param name="OtherRanking">What an opponent's may be, of whom only the table cards are known.</param>
/// <param name="OtherHigh">The part of it that beats the hand which the holder has made.</param>
public sealed record InfoRO(double OwnRanking, double OtherRanking, double OtherHigh);

/// <summary>The names of a hand's rounds.</summary>
public static class States
{
    public const string PREFLOP = "preflop", FLOP = "flop", TURN = "turn", RIVER = "river";
}

/// <summary>
/// Names made hands and guesses at those to come, as a player does who counts outs. It works apart from <see cref="Cards.HandEvaluator"/>, by which
/// the tables pay, so that each can be held against the other.
/// </summary>
public sealed class ChanceCalculator
{
    // Each test leaves a large table of chances behind. They are used again.
    private readonly List<HandFunctionRO> m_Pool = [];
    private int m_Used;

    public static ChanceCalculator Instance { get; } = new();

    /// <summary>What some cards make by themselves. The records stay valid until the next question.</summary>
    public HandPercentagesRO GetBestHand(IReadOnlyList<CardInfo> cards) => GetChances(cards, 0);

    /// <summary>What some cards make with those that are still to come.</summary>
    public HandPercentagesRO GetChances(IReadOnlyList<CardInfo> cards, int toCome)
    {
        m_Used = 0;
        var counts = new CardCounts(cards);
        return GetHandPercentages(new(counts, counts), counts, toCome, 0);
    }

    /// <summary>How a player stands against one opponent: once for each of the next cards that this round looks ahead to.</summary>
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

    /// <param name="hidden">Cards that the holder has, though nobody knows them. They come like those of the table.</param>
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
            // A high card is worth what it is now.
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
