using Quillfern.Protocol.Accounts;

namespace Quillfern.Game.Core.Player;

/// <summary>The level table as the game data brought it.</summary>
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

    /// <summary>What the player is paid on his way from one level to a higher one.</summary>
    public long ChipsBetween(int from, int to) => Levels.Where(row => from <= row.Level && row.Level < to).Sum(static row => row.Chips);
}
