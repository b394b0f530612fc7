using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Missions;

/// <summary>
/// Claims the lowest chest that the player has reached but not claimed yet, or the next ring or ticket. The server decides which one this is.
/// </summary>
public sealed class ClaimAchievement : HttpRequest<AchievementClaimed>
{
    /// <summary>The error code if there is nothing to claim.</summary>
    public const int REFUSED = 504;

    public int AchievementId;

    /// <summary>Whether the server opens the chest, too. Otherwise the player finds it among their belongings.</summary>
    public bool OpensChest;

    public override string Path => "achievement/claim-achievement";

    protected override void Fields(JsonKeys keys) =>
        (AchievementId, OpensChest) = (keys.Int("achievementId", AchievementId), keys.Bool("openChest", OpensChest, unless: false));
}

public sealed class AchievementClaimed : HttpResult
{
    public int ClaimedAchievementId;

    /// <summary>
    /// The player's points after the claim. It contains only one level: the next one to claim or, if all have been claimed, the last one.
    /// </summary>
    public AchievementData? NextAchievement;

    /// <summary>The chest, ring or ticket.</summary>
    public IReadOnlyList<Prize> Rewards = [];

    /// <summary>What was in the chest. The player owns it already. Null if the server hasn't opened the chest.</summary>
    public IReadOnlyList<Prize>? Contents;

    public override string Name => "ClaimAchievement";

    protected override void Fields(JsonKeys keys)
    {
        ClaimedAchievementId = keys.Int("claimedAchievementId", ClaimedAchievementId);
        NextAchievement = keys.Record("nextAchievement", NextAchievement);
        Rewards = keys.List("rewards", Rewards);
        Contents = keys.List("contents", Contents);
    }
}
