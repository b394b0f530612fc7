namespace Quillfern.Server.Poker.Bots;

/// <summary>
/// Works out what a stack is worth in a cup. A player with a third of all chips wins one time in three, and the remaining places are
/// decided among the other players in the same way.
/// </summary>
internal static class CupEquity
{
    /// <param name="prizes">The prizes, from first place on.</param>
    /// <param name="stacks">
    /// The stacks of everybody who is still in. They change during the calculation, but are as before at its end.
    /// </param>
    /// <param name="own">The index of the stack whose worth is wanted.</param>
    public static double Worth(ReadOnlySpan<long> prizes, Span<long> stacks, int own)
    {
        var all = 0L;
        foreach (var stack in stacks) all += stack;
        if (prizes.IsEmpty || all == 0) return 0;
        var worth = (double)stacks[own] / all * prizes[0];
        if (prizes.Length == 1) return worth;
        for (var winner = 0; winner < stacks.Length; winner++)
        {
            var chips = stacks[winner];
            if (winner == own || chips == 0) continue;
            stacks[winner] = 0;
            worth += (double)chips / all * Worth(prizes[1..], stacks, own);
            stacks[winner] = chips;
        }
        return worth;
    }
}
