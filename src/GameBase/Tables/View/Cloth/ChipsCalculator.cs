namespace Quillfern.GameBase.Tables.View;

/// <summary>Turns amounts into chips of the kinds that suit a table. A kind is an index in <see cref="ChipValues"/>.</summary>
public static class ChipsCalculator
{
    /// <summary>The most chips for one amount. Nobody could count more chips, and a huge amount would need too many.</summary>
    private const int MOST_CHIPS = 100;

    private const int KINDS_AT_A_TABLE = 5;
    private const int HIGHEST_START = 10;

    /// <summary>The kind worth 50. The only smaller kind is used only at tables whose small blind needs it.</summary>
    private const int USUAL_LOWEST = 1;

    public static readonly IReadOnlyList<long> ChipValues =
    [
        25, 50, 200, 1_000, 5_000, 20_000, 100_000, 500_000, 2_000_000, 10_000_000, 50_000_000,
        200_000_000, 1_000_000_000, 5_000_000_000, 20_000_000_000,
    ];

    /// <summary>
    /// Returns the lowest kind of chip at a table: the highest one that isn't worth more than the small blind. For a very low or very high
    /// small blind, returns the nearest possible kind.
    /// </summary>
    public static int LowestKind(long smallBlind)
    {
        var kind = 0;
        while (kind < HIGHEST_START && ChipValues[kind + 1] <= smallBlind) kind++;
        return kind;
    }

    /// <summary>
    /// Returns the piles for an amount, the highest kinds first. A remainder that is worth less than the smallest chip is rounded up to one
    /// chip.
    /// </summary>
    /// <param name="amount">The amount that the chips are worth.</param>
    /// <param name="lowest">The table's lowest kind. Up to two kinds below it may still be used for the remainder.</param>
    /// <param name="maxRows">The most piles.</param>
    /// <param name="maxRowHeight">The most chips in a pile.</param>
    public static List<List<int>> GetChipsStack(long amount, int lowest, int maxRows, int maxRowHeight = 10)
    {
        var chips = Split(amount, Math.Max(Math.Min(lowest, USUAL_LOWEST), lowest - 2), lowest + KINDS_AT_A_TABLE - 1);
        var rows = OneKindEach(chips, maxRowHeight);
        if (rows.Count > maxRows) rows = Merge(chips, maxRowHeight, maxRows);
        if (rows.Count > maxRows) rows.RemoveRange(maxRows, rows.Count - maxRows);
        return rows;
    }

    private static List<(int Kind, int Count)> Split(long amount, int lowest, int highest)
    {
        var chips = new List<(int, int)>();
        var left = MOST_CHIPS;
        for (var kind = highest; kind >= lowest && amount > 0 && left > 0; kind--)
        {
            var (count, rest) = Math.DivRem(amount, ChipValues[kind]);
            if (kind == lowest && rest > 0) count++;
            count = Math.Min(count, left);
            if (count > 0) chips.Add((kind, (int)count));
            left -= (int)count;
            amount = rest;
        }
        return chips;
    }

    private static List<List<int>> OneKindEach(List<(int Kind, int Count)> chips, int maxRowHeight)
    {
        var rows = new List<List<int>>();
        foreach (var (kind, count) in chips)
            for (var i = 0; i < count; i++)
            {
                if (i % maxRowHeight == 0) rows.Add([]);
                rows[^1].Add(kind);
            }
        return rows;
    }

    /// <summary>Puts small chips on top of larger ones, so that there are fewer piles.</summary>
    private static List<List<int>> Merge(List<(int Kind, int Count)> chips, int maxRowHeight, int maxRows)
    {
        var rows = new List<List<int>>();
        for (var at = chips.Count - 1; at >= 0; at--)
        {
            var (kind, count) = chips[at];
            if (rows.Count == 0 || rows.Count + at + 1 <= maxRows) rows.Add([]);
            for (var i = 0; i < count; i++)
            {
                if (rows[^1].Count == maxRowHeight) rows.Add([]);
                rows[^1].Add(kind);
            }
        }
        foreach (var row in rows) row.Reverse();
        rows.Reverse();
        return rows;
    }
}
