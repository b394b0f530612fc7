namespace Quillfern.Game.Blackjack.View;

/// <summary>Chooses which of a hand's totals the player sees. A hand with an ace has several totals.</summary>
public static class HandTotals
{
    private const int BEST = 21;

    /// <param name="values">All totals of a hand.</param>
    /// <param name="onlyHighest">Whether the hand is finished, so that only its best total counts.</param>
    /// <returns>"17", or "17/7" while both may count.</returns>
    public static string Write(IReadOnlyList<int> values, bool onlyHighest)
    {
        int[] totals = [.. values.Distinct().OrderDescending()];
        int[] good = [.. totals.Where(static total => total <= BEST)];
        if (good.Length == 0) return totals.Length == 0 ? "" : $"{totals[^1]}";
        return onlyHighest || good[0] == BEST ? $"{good[0]}" : string.Join('/', good);
    }
}
