namespace Quillfern.Game.Poker.Offline;

/// <summary>Some cards that a hand still needs, such as two more hearts.</summary>
/// <param name="Needed">How many of these cards are needed.</param>
/// <param name="Outs">How many such cards are left in the deck.</param>
internal readonly record struct Draw(int Needed, int Outs)
{
    private const int DECK = 52, MOST = 7;

    private static readonly long[,] m_Patterns = Count();

    /// <summary>
    /// Returns the chance in percent that all needed cards come. The result is a little too high, since a deal with more suitable cards
    /// than needed counts more than once.
    /// </summary>
    /// <param name="draws">The needed cards.</param>
    /// <param name="toCome">The number of cards that are still dealt.</param>
    /// <param name="deck">The number of cards left in the deck.</param>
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
