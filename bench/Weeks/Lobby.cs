using Quillfern.Server.Poker.Tables;

namespace Quillfern.Weeks;

/// <summary>What the game offers to a player who only presses its large buttons.</summary>
internal static class Lobby
{
    private const int BEGINNER = 2, PRACTISED = 10, STEPS = 18;

    public static CashKind Table(long chips, int level)
    {
        CashKind[] open = [.. CashKind.All.Where(kind => kind.Level <= level)];
        if (level <= BEGINNER) return open[0];
        return open.FirstOrDefault(kind => chips >= kind.BankLow && chips < kind.BankHigh) ?? (chips >= open[^1].BankHigh ? open[^1] : open[0]);
    }

    /// <summary>
    /// Returns the buy-in that the game suggests: to players below level 10 the smallest one, to others the largest that leaves them enough
    /// chips for another buy-in of the smallest size.
    /// </summary>
    public static long BuyIn(CashKind table, long chips, int level)
    {
        var step = (table.MaxBuyIn - table.MinBuyIn) / STEPS;
        var least = table.MinBuyIn / step;
        var value = table.MaxBuyIn / step;
        if (level < PRACTISED) value = least;
        while (value > least && (value + least) * step > chips) value--;
        return Math.Clamp(value * step, table.MinBuyIn, table.MaxBuyIn);
    }
}
