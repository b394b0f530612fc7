using Quillfern.Protocol.Purse;
using Quillfern.Server.Core;

namespace Quillfern.Server.Accounts;

/// <summary>
/// The unit of gifts and prizes, in chips. It grows with a player's chips and level, so that prizes are worth something to everybody. Chips
/// at tables count, too. Otherwise, prizes would be worth less while the player plays.
/// </summary>
public static class PrizeUnit
{
    private const long LEAST = 1_000;

    private static readonly (long Chips, int Level, long Unit)[] m_Steps = [(10_000_000, 10, 50_000), (2_000_000, 7, 10_000), (400_000, 4, 2_000)];

    public static long For(Account player) =>
        m_Steps.Where(step => player.Chips + player.ChipsAtTables >= step.Chips && player.Level >= step.Level)
            .Select(static step => step.Unit).FirstOrDefault(LEAST);

    /// <summary>Converts a prize for beginners into one for a player with another unit.</summary>
    public static Prize Raise(Prize prize, long unit) => prize.Type == Prize.CHIPS ? Prize.Chips(prize.Value * unit / LEAST) : prize;
}
