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
}
