namespace Quillfern.Game.Poker.Offline;

/// <summary>Cards that a hand still needs.</summary>
/// <param name="Needed">How many of these cards are needed.</param>
/// <param name="Outs">The number of cards in the deck that would do.</param>
internal readonly record struct Draw(int Needed, int Outs)
{
    private const int DECK = 52, MOST = 7;

    private static readonly long[,] m_Patterns = Count();

    /// <summary>
    /// Returns the chance in percent that all needed cards come. The remaining cards may be any, so a deal that brings more than is needed
    /// counts more than once, and the chance is a little too high.
    /// </summary>
    /// <param name="toCome">The number of cards that are still dealt.</param>
    /// <param name="deck">The number of cards from which they are dealt.</param>
    public static double Chance(ReadOnlySpan<Draw> draws, int toCome, int deck)
    {
        var (ways, needed) = (1.0, 0);
        foreach (var draw in draws)
        {
            if (draw.Needed <= 0) continue;
            if (draw.Needed > draw.Outs) return 0;
            ways *= Patterns(draw.Outs, draw.Needed);
            needed += draw.Needed;
        }
        if (needed == 0) return HandFunctionRO.MADE;
        return needed > toCome ? 0 : ways * Patterns(deck - needed, toCome - needed) * 100 / Patterns(deck, toCome);
    }

    /// <summary>Returns in how many ways <paramref name="taken"/> cards can be taken from <paramref name="from"/>.</summary>
    public static long Patterns(int from, int taken) => m_Patterns[from, taken];

    private static long[,] Count()
    {
        var patterns = new long[DECK + 1, MOST + 1];
        for (var from = 0; from <= DECK; from++)
        {
            patterns[from, 0] = 1;
            for (var taken = 1; taken <= Math.Min(from, MOST); taken++) patterns[from, taken] = patterns[from - 1, taken - 1] + patterns[from - 1, taken];
        }
        return patterns;
    }
}
