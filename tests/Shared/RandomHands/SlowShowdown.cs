using Quillfern.Cards;

namespace Quillfern.Shared.RandomHands;

/// <summary>
/// Works out the winnings of a hand in the simplest way, to check the server's. Only the cards are the server's own code.
/// </summary>
internal static class SlowShowdown
{
    public sealed record Hand(int Seat, long PutIn, bool IsIn, IReadOnlyList<Card> Cards);

    /// <summary>Returns what each seat gets, uncalled bets included.</summary>
    /// <param name="hands">In seat order from the button.</param>
    public static Dictionary<int, long> Pay(IReadOnlyList<Hand> hands, IReadOnlyList<Card> table)
    {
        var owed = hands.ToDictionary(hand => hand.Seat, _ => 0L);
        var left = hands.ToDictionary(hand => hand.Seat, hand => hand.PutIn);
        var players = hands.Where(hand => hand.IsIn).ToList();
        while (left.Values.Any(chips => chips > 0))
        {
            var able = players.Where(hand => left[hand.Seat] > 0).ToList();
            // If all others have left, a player can win without having put in anything.
            if (able.Count == 0) able = players;
            var layer = able.Min(hand => left[hand.Seat]);
            if (able.All(hand => left[hand.Seat] == layer)) layer = long.MaxValue;

            var pot = 0L;
            foreach (var seat in left.Keys)
            {
                var taken = Math.Min(layer, left[seat]);
                left[seat] -= taken;
                pot += taken;
            }
            var best = able.Count == 1 ? able : [.. able.GroupBy(hand => Strength([.. hand.Cards, .. table])).MaxBy(group => group.Key)!];
            for (var i = 0; i < best.Count; i++) owed[best[i].Seat] += pot / best.Count + (i < pot % best.Count ? 1 : 0);
        }
        return owed;
    }

    /// <summary>Rates the best of the 21 ways to leave out two of seven cards.</summary>
    public static long Strength(Card[] seven)
    {
        var best = 0L;
        for (var i = 0; i < 7; i++)
            for (var j = i + 1; j < 7; j++)
                best = Math.Max(best, StrengthOfFive([.. seven.Where((_, place) => place != i && place != j)]));
        return best;
    }

    private static long StrengthOfFive(Card[] five)
    {
        var groups = five.GroupBy(card => card.Value).OrderByDescending(group => group.Count()).ThenByDescending(group => group.Key).ToArray();
        int[] values = [.. groups.Select(group => group.Key)];
        var flush = five.All(card => card.Suit == five[0].Suit);
        var straight = values.Length == 5 && values[0] - values[4] == 4;
        if (values is [12, 3, 2, 1, 0]) (straight, values) = (true, [3]);
        var category = (groups[0].Count(), groups.Length) switch
        {
            _ when straight && flush => 8,
            (4, _) => 7,
            (3, 2) => 6,
            _ when flush => 5,
            _ when straight => 4,
            (3, _) => 3,
            (2, 3) => 2,
            (2, _) => 1,
            _ => 0,
        };
        return Enumerable.Range(0, 5).Aggregate((long)category, (sum, i) => sum * 13 + (i < values.Length ? values[i] : 0));
    }
}
