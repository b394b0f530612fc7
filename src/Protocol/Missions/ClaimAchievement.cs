using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Missions;

/// <summary>Opens the lowest chest that is reached. Which one that is, the server decides.</summary>
public sealed class ClaimAchievement : HttpRequest<AchievementClaimed>
{
    /// <summary>The code of the refusal when no chest is reached.</summary>
    public const int REFUSED = 504;

    public int AchievementId;

    public override string Path => "achievement/claim-achievement";

    protected override void Fields(JsonKeys keys) => AchievementId = keys.Int("achievementId", AchievementId);
}

public sealed class AchievementClaimed : HttpResult
{
    public int ClaimedAchievementId;

    /// <summary>How the points stand now, with one level only: the next one, or, when all are claimed, the last.</summary>
    public AchievementData? NextAchievement;

    /// <summary>What was in the chest, and is the player's by now.</summary>
    public IReadOnlyList<Prize> Rewards = [];

    /// <summary>The number of the level whose chest was opened.</summary>
    public int ClaimedLevel => NextAchievement?.Levels is [.., var last] ? last.Claimed ? last.Level : last.Level - 1 : 0;

    public override string Name => "ClaimAchievement";

    protected override void Fields(JsonKeys keys)
    {
        ClaimedAchievementId = keys.Int("claimedAchievementId", ClaimedAchievementId);
        NextAchievement = keys.Record("nextAchievement", NextAchievement);
        Rewards = keys.List("rewards", Rewards);
    }
}
