using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Community;

/// <summary>The fields that all answers about a club share: whether the request was carried out, and which club it is about.</summary>
public class CommunityBaseData : SocketRecord
{
    public bool IsDone;

    /// <summary>The reason for a refusal: one of the words of <see cref="CommunityRefusal"/>.</summary>
    public string Reason = "";
    public int CommunityId;

    public static T Refused<T>(string reason) where T : CommunityBaseData, new() => new() { Reason = reason };

    protected override void Fields(SocketKeys keys)
    {
        IsDone = keys.Bool("success", IsDone);
        Reason = keys.Text("reason", Reason, unless: "");
        CommunityId = keys.Int("teamId", CommunityId, unless: 0);
    }
}

public sealed class CommunityInitData : SocketRecord
{
    public CommunityData Community = new();

    /// <summary>The latest messages of the club's chat, oldest first.</summary>
    public List<Message> Messages = [];

    /// <summary>When the player joined the club, in server seconds. Older messages don't count as unread.</summary>
    public long JoinedAt;

    protected override void Fields(SocketKeys keys)
    {
        Community = keys.Json("teamData", Community) ?? new();
        JoinedAt = keys.Long("joinedAt", JoinedAt);
        Messages = keys.List("storedMessages", Messages);
        // As with SocialCommands.ON_SERVER_JOINED, games expect a list of users, and the real one follows by itself.
        keys.List<SFSGameServerUser>(PlayerStatusUpdate.USERS, []);
    }
}

/// <summary>The club with its new rosettes.</summary>
public sealed class CommunityTrophyUpdate : SocketRecord
{
    public CommunityData Community = new();

    protected override void Fields(SocketKeys keys) => Community = keys.Json("teamData", Community) ?? new();
}

public sealed class CommunityCreateData : CommunityBaseData
{
    /// <summary>The player's bank after the request. If the request was refused, nothing has been paid.</summary>
    public Balance? Bank;

    protected override void Fields(SocketKeys keys)
    {
        base.Fields(keys);
        Bank = Balance.Of(keys, Bank);
    }
}

/// <summary>
/// The changed club, sent to all its members. A refusal is sent only to the player who wanted the change, and contains no club.
/// </summary>
public sealed class CommunityEditData : CommunityBaseData
{
    public CommunityData? Community;

    protected override void Fields(SocketKeys keys)
    {
        base.Fields(keys);
        Community = keys.Json("team", Community);
    }
}

public sealed class CommunitySetBadgeData : CommunityBaseData
{
    /// <summary>The new banner. Null if the club can't use these parts. Such an answer counts as done, but has a reason.</summary>
    public CommunityBadge? Badge;

    protected override void Fields(SocketKeys keys)
    {
        base.Fields(keys);
        Badge = keys.Json("badge", Badge);
    }
}

public sealed class CommunityLeaveData : CommunityBaseData
{
    /// <summary>The name of a message about a member whom the people who run the game have removed.</summary>
    public const string REMOVAL = "onTeamMemberRemovedAdmin";

    public int UserId;

    /// <summary><see cref="REMOVAL"/>, or empty if the member has left.</summary>
    public string Name = "";

    protected override void Fields(SocketKeys keys)
    {
        base.Fields(keys);
        UserId = keys.Int("userLeftId", UserId, unless: 0);
        Name = keys.Text("name", Name, unless: "");
    }
}

public sealed class CommunityApplicationResponseData : CommunityBaseData
{
    public bool IsAccepted;

    protected override void Fields(SocketKeys keys)
    {
        base.Fields(keys);
        IsAccepted = keys.Bool("accepted", IsAccepted);
    }
}

public sealed class CommunityHandleApplicationData : CommunityBaseData
{
    public bool IsAccepted;

    /// <summary>The player who has asked to join the club.</summary>
    public int UserId;

    /// <summary>The new member; null if the club has declined them.</summary>
    public CommunityMember? Member;

    protected override void Fields(SocketKeys keys)
    {
        base.Fields(keys);
        IsAccepted = keys.Bool("accept", IsAccepted);
        UserId = keys.Int("applyingUserId", UserId, unless: 0);
        Member = keys.Json("teamUser", Member);
    }
}

/// <summary>Says whether the player's invitation to their club was sent.</summary>
public sealed class CommunitySendInviteData : CommunityBaseData
{
    protected override void Fields(SocketKeys keys)
    {
        base.Fields(keys);
        IsDone = keys.Bool("result", IsDone);
    }
}

public sealed class CommunityAcceptInviteData : CommunityBaseData
{
    /// <summary>The letter with the invitation.</summary>
    public int NotificationId;

    protected override void Fields(SocketKeys keys)
    {
        base.Fields(keys);
        NotificationId = keys.Int("notificationId", NotificationId);
    }
}

public sealed class CommunityKickMemberData : CommunityBaseData
{
    public int UserId;

    protected override void Fields(SocketKeys keys)
    {
        base.Fields(keys);
        UserId = keys.Int("memberUserId", UserId, unless: 0);
    }
}

public sealed class CommunityChangeRankData : CommunityBaseData
{
    public List<CommunityChangeRankMemberData> UpdatedRanks = [];

    protected override void Fields(SocketKeys keys)
    {
        base.Fields(keys);
        UpdatedRanks = keys.List("newRanks", UpdatedRanks);
    }
}

public sealed class CommunityChangeRankMemberData : SocketRecord
{
    public int UserId;
    public RankType UserRank;

    protected override void Fields(SocketKeys keys)
    {
        UserId = keys.Int("memberUserId", UserId);
        UserRank = CommunityEnums.RankOf(keys.Int("memberNewRank", (int)UserRank));
    }
}

public sealed class CommunityMemberUpdateData : SocketRecord
{
    public CommunityMember Member = new();

    /// <summary>The number of the fair's week in which the member has earned points; 0 for a new member.</summary>
    public int ChallengeId;

    /// <summary>The points of the whole club, if the member has earned some; otherwise 0.</summary>
    public int Progress;

    protected override void Fields(SocketKeys keys)
    {
        Member = keys.Json("teamUser", Member) ?? new();
        ChallengeId = keys.Int("challengeId", ChallengeId, unless: 0);
        Progress = keys.Int("progress", Progress, unless: 0);
    }
}
