namespace Quillfern.Server.Poker.Bots;

/// <summary>
/// What a stack is worth in a cup. Whoever has a third of all chips wins in one of three cases; who is second is settled among the others
/// in the same way.
/// </summary>
internal static class CupEquity
{
    /// <param name="prizes">From the first place on.</param>
    /// <param name="stacks">Of all who are still in. They are as before when this returns.</param>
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
