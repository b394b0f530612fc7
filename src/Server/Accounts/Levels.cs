using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Poker.Tables;

namespace Quillfern.Server.Accounts;

/// <summary>What each level asks for and pays. The client counts along with the same rows.</summary>
public static class Levels
{
    private const int LAST = 30, CHEST_EVERY = 5;
    private const long LEAST = 1_000, BIG_BLINDS = 2;

    /// <summary>From here on players sit at the dearest tables, where experience counts three times.</summary>
    private const int FIRST_LONG = 20;

    public static long XpNeeded(int level) => (level < FIRST_LONG ? 20L : 35) * level * (level + 4);

    /// <summary>Paid when the level is left: at least two big blinds of the dearest cash table that it has opened, and a chest for every fifth.</summary>
    public static Prize Reward(int level) => level % CHEST_EVERY == 0
        ? Prize.Item(ItemIds.GOLDEN_CHEST)
        : Prize.Chips(Math.Max(LEAST * level, BIG_BLINDS * CashKind.All.Last(table => table.Level <= level).BigBlind));

    /// <summary>The chips that somebody has got on his way up to a level.</summary>
    public static long ChipsUpTo(int level) =>
        Enumerable.Range(1, level - 1).Select(Reward).Where(static reward => reward.Type == Prize.CHIPS).Sum(static reward => reward.Value);

    /// <summary>Level and experience after a gain, and what the levels left on the way pay. The last level is never left.</summary>
    public static (int Level, long Xp, IReadOnlyList<Prize> Rewards) Gain(int level, long xp)
    {
        var rewards = new List<Prize>();
        while (level < LAST && xp >= XpNeeded(level))
        {
            xp -= XpNeeded(level);
            rewards.Add(Reward(level++));
        }
        return (level, Math.Min(xp, XpNeeded(level)), rewards);
    }

    public static IReadOnlyList<LevelData> All { get; } =
    [
        .. Enumerable.Range(1, LAST).Select(static level => new LevelData(level, (int)XpNeeded(level), [Reward(level)])),
    ];
}
