using Quillfern.Cards;

namespace Quillfern.Server.Poker.Bots;

/// <summary>Plays the rest of a hand many times over with cards that nobody has seen.</summary>
internal static class Chances
{
    private const int TRIALS = 300;

    /// <summary>The share of the pot that the cards win on average.</summary>
    /// <param name="lowest">The value of the lowest cards in the deck.</param>
    /// <param name="picks">For each rival how choosy he was: he holds the best of so many pairs of cards.</param>
    public static double ToWin(IReadOnlyList<Card> cards, IReadOnlyList<Card> tableCards, ReadOnlySpan<int> picks, Random random, int lowest = 0)
    {
        CardSet own = CardSet.Of(cards), table = CardSet.Of(tableCards);
        var unseen = new UnseenCards(stackalloc CardSet[52], own | table | CardSet.Below(lowest), random);
        Span<CardSet> rivals = stackalloc CardSet[picks.Length];

        var won = 0.0;
        for (var trial = 0; trial < TRIALS; trial++)
        {
            unseen.Collect();
            for (var i = 0; i < picks.Length; i++) rivals[i] = unseen.DrawBestPair(table, picks[i]);
            var full = table;
            for (var i = tableCards.Count; i < 5; i++) full |= unseen.Draw();
            won += Share(full, own, rivals);
        }
        return won / TRIALS;
    }

    private static double Share(CardSet table, CardSet own, ReadOnlySpan<CardSet> rivals)
    {
        var mine = HandEvaluator.Evaluate(table | own);
        var sharers = 1;
        foreach (var rival in rivals)
        {
            var theirs = HandEvaluator.Evaluate(table | rival);
            if (theirs > mine) return 0;
            if (theirs == mine) sharers++;
        }
        return 1.0 / sharers;
    }
}
