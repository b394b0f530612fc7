using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Community;

/// <summary>A request that only needs the number of a club.</summary>
public sealed class CommunityRequest : SocketRecord
{
    public int CommunityId;

    protected override void Fields(SocketKeys keys) => CommunityId = keys.Int("teamId", CommunityId);
}

/// <summary>
/// The data of a club that a player founds, or changes as its founder. For a change, the server ignores the name and the banner.
/// </summary>
public sealed class CommunityPlan : SocketRecord
{
    public string Name = "";
    public string Description = "";
    public CommunityType Type;
    public long MinimumChips;
    public int MinimumLevel;
    public int LocationId;
    public CommunityBadge Badge = new();

    protected override void Fields(SocketKeys keys)
    {
        Name = keys.Text("name", Name);
        Description = keys.Text("description", Description);
        Type = (CommunityType)keys.Int("type", (int)Type);
        MinimumChips = keys.Long("minChips", MinimumChips);
        MinimumLevel = keys.Int("minLevel", MinimumLevel);
        LocationId = keys.Int("locationId", LocationId);
        Badge = keys.Json("communityBadge", Badge) ?? new();
    }
}

public sealed class SetCommunityBadge : SocketRecord
{
    public CommunityBadge Badge = new();

    protected override void Fields(SocketKeys keys) => Badge = new(
        keys.Int("bgColorId", Badge.BackgroundColorId),
        keys.Int("patternId", Badge.PatternId),
        keys.Int("patternColorId", Badge.PatternColorId),
        keys.Int("tokenId", Badge.TokenId));
}

public sealed class HandleApplication : SocketRecord
{
    public int ApplyingUserId;
    public bool IsAccepted;

    /// <summary>The number of the application in the club's chat.</summary>
    public string MessageId = "";

    protected override void Fields(SocketKeys keys)
    {
        ApplyingUserId = keys.Int("applyingUserId", ApplyingUserId);
        IsAccepted = keys.Bool("accept", IsAccepted);
        MessageId = keys.Text(TalkArguments.ID, MessageId, unless: "");
    }
}

/// <summary>A request about another member of the player's club.</summary>
public sealed class MemberRequest : SocketRecord
{
    private const int NO_RANK = -1;

    public int UserId;

    /// <summary>The member's new rank; -1 in requests that don't change the rank.</summary>
    public RankType NewRank = (RankType)NO_RANK;

    protected override void Fields(SocketKeys keys)
    {
        UserId = keys.Int("memberUserId", UserId);
        NewRank = (RankType)keys.Int("memberNewRank", (int)NewRank, unless: NO_RANK);
    }
}

public sealed class InviteForCommunity : SocketRecord
{
    public int ReceiverId;
    public int CommunityId;

    protected override void Fields(SocketKeys keys)
    {
        ReceiverId = keys.Int("receiverId", ReceiverId);
        CommunityId = keys.Int("teamId", CommunityId, unless: 0);
    }
}

public sealed class AcceptCommunityInvite : SocketRecord
{
    public int NotificationId;

    protected override void Fields(SocketKeys keys) => NotificationId = keys.Int("notificationId", NotificationId);
}
