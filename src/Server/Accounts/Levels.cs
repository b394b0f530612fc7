using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Accounts;

/// <summary>The experience that each level needs, and the reward for completing it. Clients get the same table.</summary>
public static class Levels
{
    private const int LAST = 30, CHEST_EVERY = 5, CHESTS = 3;

    /// <summary>
    /// From this level on, a level needs 1.75 times the usual experience. By then, players sit at the most expensive tables, where they
    /// gain three times as much.
    /// </summary>
    private const int FIRST_LONG = 20;

    public static long XpNeeded(int level) => (level < FIRST_LONG ? 20L : 35) * level * (level + 4);

    /// <summary>
    /// Returns what a player gets for completing a level: a lucky chest for every fifth level, and chips for the other levels. The chips
    /// are worth at least two big blinds of the most expensive cash table that is open to players of this level.
    /// </summary>
    public static Prize Reward(int level) => level % CHEST_EVERY == 0
        ? Prize.Item(ItemIds.LUCKY_CHESTS + Math.Min(level / CHEST_EVERY, CHESTS) - 1)
        : Prize.Chips(level switch { < 7 => 1_000 * level, < 10 => 20_000, _ => 100_000 });

    /// <summary>Returns the chips that a player has got for all levels below this one.</summary>
    public static long ChipsUpTo(int level) =>
        Enumerable.Range(1, level - 1).Select(Reward).Where(static reward => reward.Type == Prize.CHIPS).Sum(static reward => reward.Value);

    /// <summary>
    /// Returns level and experience after a gain, and the rewards for the levels that it completes. The last level is never completed.
    /// </summary>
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
