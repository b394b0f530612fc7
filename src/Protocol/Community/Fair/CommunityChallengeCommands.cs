using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Community;

public sealed class CommunityGetChallengeInfoRequestData : HttpRequest<CommunityGetChallengeInfoResponseData>
{
    public override string Path => "team/get-team-challenge-info";

    public int CommunityId;

    protected override void Fields(JsonKeys keys)
    {
        CommunityId = keys.Int("teamId", CommunityId);
        keys.Bool("withUserScores", true);
        keys.Bool("withTeamRank", true);
    }
}

public sealed class CommunityGetChallengeInfoResponseData : HttpResult
{
    public override string Name => "GetTeamChallengeInfo";

    /// <summary>The present week of the player's club; null if the player has no club.</summary>
    public CommunityChallenge? Challenge;

    /// <summary>
    /// The result of the last week. Null if the player had no club at its end, has left that club since, or if the club earned no points.
    /// </summary>
    public CommunityChallengeResult? LastChallengeResult;

    /// <summary>Seconds after the end of the week until the result is known. Games then ask for it.</summary>
    public int PrizeProcessingTime;

    protected override void Fields(JsonKeys keys)
    {
        PrizeProcessingTime = keys.Int("prizeProcessingTime", PrizeProcessingTime);
        Challenge = keys.Record("challenge", Challenge);
        LastChallengeResult = keys.Record("lastChallengeResult", LastChallengeResult);
    }
}

/// <summary>
/// Fetches the player's chest of last week. If there is none, fetches this week's chest, provided that it already is the best possible one.
/// </summary>
public sealed class ClaimChallengeReward : HttpRequest<ChallengeRewardClaimed>
{
    public override string Path => "achievement/claim-team-challenge-achievement-community-changes20";

    /// <summary>The metal of the chest: a <see cref="CommunityChallengeTier.AchievementId"/>. This server knows it by itself.</summary>
    public int AchievementId;
    public int CommunityId;

    /// <inheritdoc cref="ClaimAchievement.OpensChest"/>
    public bool OpensChest;

    protected override void Fields(JsonKeys keys)
    {
        AchievementId = keys.Int("achievementId", AchievementId);
        CommunityId = keys.Int("teamId", CommunityId);
        OpensChest = keys.Bool("openChest", OpensChest, unless: false);
    }
}

public sealed class ChallengeRewardClaimed : HttpResult
{
    public override string Name => "ClaimTeamChallengeAchievementCommunityChanges20";

    /// <summary>The metal of the chest, and its size, from 1 on.</summary>
    public int AchievementId, Level;

    /// <summary>The chest.</summary>
    public IReadOnlyList<Prize> Rewards = [];

    /// <summary>
    /// What was in the chest. The player owns it already. Null if the server hasn't opened the chest, which is then among their belongings.
    /// </summary>
    public IReadOnlyList<Prize>? Contents;

    protected override void Fields(JsonKeys keys)
    {
        AchievementId = keys.Int("claimedAchievementId", AchievementId);
        Level = keys.Int("claimedAchievementLevel", Level);
        Rewards = keys.List("rewards", Rewards);
        Contents = keys.List("contents", Contents);
    }
}

/// <summary>Answers <see cref="ClaimChallengeReward"/> if there is no chest. Some servers send a chest like this, too.</summary>
public sealed class ChallengeRewardRefused : HttpResult
{
    public const string ALREADY_CLAIMED = "team_error_challenge_chest_already_claimed";

    public override string Name => "ClaimTeamChallengeAchievement";

    public bool IsDone;
    public string Message = "";

    /// <summary>The size of the chest, with the chest itself.</summary>
    public AchievementLevelData? Level;

    protected override void Fields(JsonKeys keys)
    {
        IsDone = keys.Bool("success", IsDone);
        Message = keys.Text("message", Message);
        Level = keys.Record("achievementLevel", Level);
    }
}

/// <summary>The player has used an item that gives points to their club.</summary>
public sealed class CommunityReceivePointsResponseData : HttpResult
{
    public override string Name => "TeamReceivePoints";

    public int CommunityId;
    public int Amount;

    protected override void Fields(JsonKeys keys) => (CommunityId, Amount) = (keys.Int("teamId", CommunityId), keys.Int("amount", Amount));
}

/// <summary>The points that a hand has brought to the club. Sent at the table, to the player who has earned them.</summary>
public sealed class CommunityChallengeProgress : SocketRecord
{
    public const string NAME = "team_challenge_progress";

    public int PlayerIndex;
    public int Progress;

    /// <summary>By how much a booster has multiplied the points. They are already multiplied.</summary>
    public int Multiplier = 1;

    protected override void Fields(SocketKeys keys)
    {
        PlayerIndex = keys.Int("player_index", PlayerIndex);
        Progress = keys.Int("progress", Progress);
        Multiplier = Math.Max(1, keys.Int("multiplier", Multiplier));
    }
}
