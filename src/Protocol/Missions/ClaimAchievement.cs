using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Missions;

/// <summary>Opens the lowest chest that the player has reached but not opened yet. The server decides which one this is.</summary>
public sealed class ClaimAchievement : HttpRequest<AchievementClaimed>
{
    /// <summary>The error code if there is no chest to open.</summary>
    public const int REFUSED = 504;

    public int AchievementId;

    public override string Path => "achievement/claim-achievement";

    protected override void Fields(JsonKeys keys) => AchievementId = keys.Int("achievementId", AchievementId);
}

public sealed class AchievementClaimed : HttpResult
{
    public int ClaimedAchievementId;

    /// <summary>
    /// The player's points after the claim. It contains only one level: the next one to claim or, if all have been claimed, the last one.
    /// </summary>
    public AchievementData? NextAchievement;

    /// <summary>The contents of the chest. The player owns them already.</summary>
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
