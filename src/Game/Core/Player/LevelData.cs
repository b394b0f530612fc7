namespace Quillfern.Game.Core.Player;

/// <summary>A reward as the server describes it: "chips", "xp" and other kinds.</summary>
public readonly record struct RewardData(string Type, long Value);

/// <summary>A row of the level table: what it takes to leave the level, and what leaving it pays.</summary>
public sealed record LevelData(int Level, int ExperienceNeeded, IReadOnlyList<RewardData> Rewards)
{
    public long Chips => Rewards.Where(static reward => reward.Type == "chips").Sum(static reward => reward.Value);
}
