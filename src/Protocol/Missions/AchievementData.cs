using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Missions;

/// <summary>The points of a list, and the chests that they lead to. Its number stays the same from one day or week to the next.</summary>
public sealed class AchievementData : HttpRecord
{
    public int AchievementId;

    /// <summary>One of <see cref="MissionTypes"/>.</summary>
    public string Type = "";

    /// <summary>Of a ring: the locations whose cups bring it.</summary>
    public IReadOnlyList<int> Locations = [];

    /// <summary>The points.</summary>
    public long Progress;

    /// <summary>Server seconds.</summary>
    public long EndTime;

    public IReadOnlyList<AchievementLevelData> Levels = [];

    /// <summary>The level that the next claim opens: of all that are reached the lowest.</summary>
    public AchievementLevelData? Claimable => Levels.FirstOrDefault(level => !level.Claimed && Progress >= level.Target);

    protected override void Fields(JsonKeys keys)
    {
        AchievementId = keys.Int("achievementId", AchievementId);
        Type = keys.Text("type", Type);
        Locations = keys.Ints("locations", Locations);
        Progress = keys.Long("progress", Progress);
        EndTime = keys.Long("endTime", EndTime);
        Levels = keys.List("levels", Levels);
    }
}

/// <summary>A chest on the way.</summary>
public sealed class AchievementLevelData : HttpRecord
{
    /// <summary>Counted from 1.</summary>
    public int Level;
    public string Title = "";
    public long PreviousLevelTarget;

    /// <summary>So many points in all.</summary>
    public long Target;
    public long BuyGoldValue;
    public bool Claimed;
    public int Image;
    public IReadOnlyList<int> Tags = [];
    public IReadOnlyList<Prize> Rewards = [];

    protected override void Fields(JsonKeys keys)
    {
        Level = keys.Int("level", Level);
        Title = keys.Text("title", Title);
        PreviousLevelTarget = keys.Long("previousLevelTarget", PreviousLevelTarget);
        Target = keys.Long("target", Target);
        BuyGoldValue = keys.Long("buyGoldValue", BuyGoldValue);
        Claimed = keys.Bool("claimed", Claimed);
        Image = keys.Int("image", Image);
        Tags = keys.Ints("tags", Tags);
        Rewards = keys.List("rewards", Rewards);
    }
}
