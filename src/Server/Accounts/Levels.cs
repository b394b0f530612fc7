using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Accounts;

/// <summary>What each level asks for and pays. The client counts along with the same rows.</summary>
public static class Levels
{
    private const int LAST = 30;

    public static long XpNeeded(int level) => 100L * level;

    /// <summary>Paid when the level is left.</summary>
    public static long Reward(int level) => 1_000L * level;

    /// <summary>Level and experience after a gain, and the chips that the levels left on the way pay. The last level is never left.</summary>
    public static (int Level, long Xp, long Reward) Gain(int level, long xp)
    {
        var reward = 0L;
        while (level < LAST && xp >= XpNeeded(level))
        {
            xp -= XpNeeded(level);
            reward += Reward(level++);
        }
        return (level, Math.Min(xp, XpNeeded(level)), reward);
    }

    public static IReadOnlyList<LevelData> All { get; } =
    [
        .. Enumerable.Range(1, LAST).Select(static level => new LevelData(level, (int)XpNeeded(level), [Prize.Chips(Reward(level))])),
    ];
}
