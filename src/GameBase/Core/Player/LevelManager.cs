using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Purse;

namespace Quillfern.GameBase.Core.Player;

/// <summary>The table of levels, which is part of the game data.</summary>
public sealed class LevelManager : Singleton<LevelManager>
{
    public IReadOnlyList<LevelData> Levels { get; private set; } = [];

    public void ProcessLevelData(IReadOnlyList<LevelData> levels) => Levels = levels;

    public LevelData? GetLevelData(int level)
    {
        foreach (var row in Levels)
            if (row.Level == level) return row;
        return null;
    }

    public bool IsHighest(int level) => GetLevelData(level) is not null && GetLevelData(level + 1) is null;

    /// <summary>Returns the experience that is needed to get from one level to a higher one.</summary>
    public long ExperienceBetween(int from, int to) => Between(from, to).Sum(static row => (long)row.ExperienceNeeded);

    /// <summary>Returns the chips that the player receives on the way from one level to a higher one.</summary>
    public long ChipsBetween(int from, int to) => Between(from, to).Sum(static row => row.Chips);

    /// <summary>Returns the items that the player receives on the way from one level to a higher one. Equal items are added up.</summary>
    public IReadOnlyList<Prize> ThingsBetween(int from, int to) =>
    [
        .. Between(from, to).SelectMany(static row => row.Rewards).Where(static reward => reward.Type == Prize.ITEM)
            .GroupBy(static reward => reward.Value).Select(static same => Prize.Item((int)same.Key, same.Sum(static reward => reward.Amount))),
    ];

    private IEnumerable<LevelData> Between(int from, int to) => Levels.Where(row => from <= row.Level && row.Level < to);
}
