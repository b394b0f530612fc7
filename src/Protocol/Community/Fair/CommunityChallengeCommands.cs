using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Community;

public sealed class CommunityGetChallengeInfoRequestData : HttpRequest<CommunityGetChallengeInfoResponseData>
{
    public override string Path => "team/get-team-challenge-info";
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

    protected override void Fields(JsonKeys keys)
    {
        Challenge = keys.Record("challenge", Challenge);
        LastChallengeResult = keys.Record("lastChallengeResult", LastChallengeResult);
    }
}

/// <summary>
/// Opens the player's chest of last week. If there is none, opens this week's chest, provided that it already is the best possible one.
/// </summary>
public sealed class ClaimChallengeReward : HttpRequest<ChallengeRewardClaimed>
{
    public override string Path => "achievement/claim-team-challenge-achievement-community-changes20";
}

public sealed class ChallengeRewardClaimed : HttpResult
{
    public override string Name => "ClaimTeamChallengeAchievementCommunityChanges20";

    public int ItemId;

    /// <summary>The contents of the chest. The player owns them already. Null if there was no chest to open.</summary>
    public IReadOnlyList<Prize>? Rewards;

    protected override void Fields(JsonKeys keys)
    {
        ItemId = keys.Int("itemId", ItemId);
        Rewards = keys.List("rewards", Rewards);
    }
}

/// <summary>The player has used an item that gives points to their club.</summary>
public sealed class CommunityReceivePointsResponseData : HttpResult
{
    public override string Name => "TeamReceivePoints";

    public int Amount;

    protected override void Fields(JsonKeys keys) => Amount = keys.Int("amount", Amount);
}

/// <summary>The points that a hand has brought to the club. Sent at the table, to the player who has earned them.</summary>
public sealed class CommunityChallengeProgress : SocketRecord
{
    public const string NAME = "team_challenge_progress";

    public int PlayerIndex;
    public int Progress;

    protected override void Fields(SocketKeys keys)
    {
        PlayerIndex = keys.Int("player_index", PlayerIndex);
        Progress = keys.Int("progress", Progress);
    }
}
