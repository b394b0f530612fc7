using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Missions;

/// <summary>
/// Claims the chest that a player has earned in a hunt. During the hunt, this is the chest in the mansion, at the end of all checkpoints;
/// after the hunt, it is the chest of the last checkpoint that the player has reached. Players get only one of these chests, unless they
/// restart the hunt.
/// </summary>
public sealed class ClaimHunt : HttpRequest<HuntClaimed>
{
    public int AchievementId;
    public int GameEventId;

    /// <inheritdoc cref="ClaimAchievement.OpensChest"/>
    public bool OpensChest;

    public override string Path => "achievement/claim-blitz-achievement";

    protected override void Fields(JsonKeys keys)
    {
        AchievementId = keys.Int("achievementId", AchievementId);
        GameEventId = keys.Int("gameEventId", GameEventId);
        OpensChest = keys.Bool("openChest", OpensChest, unless: false);
    }
}

public sealed class HuntClaimed : HttpResult
{
    public int ClaimedAchievementId;
    public int ClaimedGameEventId;
    public int ClaimedAchievementLevel;

    /// <summary>The chest.</summary>
    public IReadOnlyList<Prize> Rewards = [];

    /// <inheritdoc cref="AchievementClaimed.Contents"/>
    public IReadOnlyList<Prize>? Contents;

    public override string Name => "ClaimBlitzAchievement";

    protected override void Fields(JsonKeys keys)
    {
        ClaimedAchievementId = keys.Int("claimedAchievementId", ClaimedAchievementId);
        ClaimedGameEventId = keys.Int("claimedGameEventId", ClaimedGameEventId);
        ClaimedAchievementLevel = keys.Int("claimedAchievementLevel", ClaimedAchievementLevel);
        Rewards = keys.List("rewards", Rewards);
        Contents = keys.List("contents", Contents);
    }
}

/// <summary>Restarts a hunt that the player has finished.</summary>
public sealed class ResetHunt : HttpRequest<HuntReset>
{
    /// <summary>The error code if the hunt can't be restarted.</summary>
    public const int REFUSED = 505;

    public int GameEventId;

    public override string Path => "game-event/reset-blitz-progress";

    protected override void Fields(JsonKeys keys)
    {
        GameEventId = keys.Int("gameEventId", GameEventId);
        keys.Bool("refreshBlitz", true);
    }
}

public sealed class HuntReset : HttpResult
{
    public override string Name => "ResetBlitzProgress";

    protected override void Fields(JsonKeys keys) { }
}
