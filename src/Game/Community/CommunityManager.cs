using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Social;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Community;

/// <summary>
/// The player's club, the rules of all clubs, and whatever he asks of them. What has come of it, and what others do, is told by
/// <see cref="CommunityLine"/>.
/// </summary>
public sealed class CommunityManager : PlayerManager<CommunityManager>
{
    private const float BETWEEN_REFRESHES = 60;

    private readonly HashSet<int> m_Invited = [];
    private Seconds? m_Refreshed;
    private bool m_HasReminded;

    /// <summary>The club's points when its place was last asked for.</summary>
    private int m_PointsAtRefresh;

    public CommunityGetConfigResponseData Config { get; private set; } = new();

    /// <summary>-1 without a club.</summary>
    public int CommunityID { get; private set; } = -1;

    /// <summary>The club into which the player has been led since the start: its letter is no news to him.</summary>
    internal int SeenFromInside { get; set; }

    /// <summary>The club that has sent the player away before his eyes: its letter is no news to him. 0 for none.</summary>
    internal int SeenSendingAway { get; set; }

    /// <summary>Null without a club, and until it has been told of.</summary>
    public CommunityData? UserCommunity { get; private set; }

    /// <summary>The club that the player has asked to take him in; -1 for none.</summary>
    public int AppliedCommunityId
    {
        get;
        internal set
        {
            if (field == value) return;
            field = value;
            CommunityEvents.OnCommunityApplied.Raise();
        }
    } = -1;

    public bool UserInCommunity => UserCommunity is not null;

    /// <summary>Null without a club.</summary>
    public RankType? UserCommunityRank => UserCommunity?.GetMember((int)UserManager.Instance.Information.UserID)?.Rank;

    /// <summary>Whether the player may answer requests to join the club.</summary>
    public bool MayLetIn => UserCommunityRank is RankType.Founder or RankType.Manager;

    public bool CommunityAvailable => SocialLayerManager.Instance.IsUserConnectedToZone || UserInCommunity;

    public static bool CanJoinOrCreateCommunity => UserManager.Instance.Information.Level >= Instance.MinimumRequiredLevel;

    public int MinimumRequiredLevel => Math.Max(Config.Config.MinimumLevelRequiredCreatingCommunity, Config.Config.MinimumLevelRequiredJoiningCommunity);

    /// <summary>Whoever has no club is told of clubs once after each start.</summary>
    public bool TryRemind()
    {
        var isFirst = !m_HasReminded;
        m_HasReminded = true;
        return isFirst;
    }

    /// <summary>Joins an open club, and asks one that takes people in on request.</summary>
    public Task JoinCommunity(int id, CommunityType type) => type switch
    {
        CommunityType.Open => Ask(CommunityCommands.JOIN, new CommunityRequest { CommunityId = id }),
        CommunityType.InviteOnly => Ask(CommunityCommands.APPLY, new CommunityRequest { CommunityId = id }),
        _ => Task.CompletedTask,
    };

    public Task RevokeApplication() => Ask(CommunityCommands.REVOKE, new EmptyRecord());

    public Task HandleApplication(int userId, bool accept) =>
        Ask(CommunityCommands.HANDLE_APPLICATION, new HandleApplication { ApplyingUserId = userId, IsAccepted = accept });

    public Task CreateCommunity(CommunityPlan plan) => Ask(CommunityCommands.CREATE, plan);

    /// <summary>The end of the player's wish for a club of his own; null when it isn't on its way.</summary>
    public static Task? Founding => SocialLayerManager.Instance.Awaited(CommunityCommands.CREATE);

    public Task EditCommunity(CommunityPlan plan) => Ask(CommunityCommands.EDIT, plan);

    public Task SetCommunityBadge(CommunityBadge badge) => Ask(CommunityCommands.SET_BADGE, new SetCommunityBadge { Badge = badge });

    public Task LeaveCommunity() => Ask(CommunityCommands.LEAVE, new EmptyRecord());

    public Task KickUserFromCommunity(int userId) => Ask(CommunityCommands.KICK, new MemberRequest { UserId = userId });

    public Task SetMemberRank(int userId, RankType rank) =>
        Ask(CommunityCommands.CHANGE_RANK, new MemberRequest { UserId = userId, NewRank = rank });

    /// <summary>The player has invited him into his club already.</summary>
    public bool HasInvited(int userId) => m_Invited.Contains(userId);

    public async Task SendCommunityInvite(int userId)
    {
        m_Invited.Add(userId);
        if (!await Ask(CommunityCommands.INVITE, new InviteForCommunity { ReceiverId = userId })) m_Invited.Remove(userId);
    }

    public Task AcceptCommunityInvite(int notificationId) =>
        Ask(CommunityCommands.ACCEPT_INVITE, new AcceptCommunityInvite { NotificationId = notificationId });

    /// <summary>Null when there was no answer.</summary>
    public async Task<CommunitySearchResponseData?> SearchCommunity(CommunitySearchRequestData wanted) => await Fetch(wanted);

    /// <summary>Null when there is no such club any more, or no answer.</summary>
    public async Task<CommunityData?> GetProfile(int id) => (await Fetch(new CommunityGetProfileRequestData { CommunityId = id }))?.Community;

    /// <summary>What the others have done meanwhile: not everybody tells it at once. Without the line there is no other way to know the club.</summary>
    public async Task RefreshOwnClub(bool bypassCooldown = false)
    {
        if (CommunityID <= 0 || UserInCommunity && !bypassCooldown && m_Refreshed?.IsOver() == false) return;
        (m_Refreshed, m_PointsAtRefresh) = (new Seconds(BETWEEN_REFRESHES), ClubPoints);
        if (await GetProfile(CommunityID) is { } club && !IsDestroyed && club.CommunityId == CommunityID) Apply(club);
    }

    /// <summary>Asks for the club's place among all clubs if its points have changed, at most once a minute.</summary>
    public void RefreshPlace()
    {
        if (ClubPoints != m_PointsAtRefresh) _ = RefreshOwnClub();
    }

    private static int ClubPoints => CommunityChallengeManager.Instance.CurrentChallenge?.Progress ?? 0;

    /// <summary>What the player may sew with: for his club, or for one that he is about to found.</summary>
    public async Task<CommunityGetBadgePartsResponseData?> GetBadgeParts() =>
        await Fetch(new CommunityGetBadgePartsRequestData { CommunityId = Math.Max(0, CommunityID) });

    protected override void OnCreate()
    {
        _ = new CommunityLine(this);
        Hear(ItemEvents.OnAllItemsLoaded, Load);
        Hear(LoadEvents.OnGameDataRead, ReadClub);
        Hear(UserEvents.OnAvatarChanged, UpdateAvatar);
        Hear(UserEvents.OnNameChanged, UpdateName);
        Hear(SocialLayerManager.Instance.Joined, OpenRoom);
    }

    /// <summary>The player belongs to a club, or to none any more. What there is to know of the club is on its way.</summary>
    internal void Enter(int id)
    {
        if (id == CommunityID) return;
        (CommunityID, UserCommunity, SeenSendingAway) = (id, null, 0);
        m_Invited.Clear();
        CommunityEvents.OnCommunityUpdated.Raise();
        OpenRoom();
    }

    internal void Apply(CommunityData community)
    {
        (CommunityID, UserCommunity) = (community.CommunityId, community);
        CommunityEvents.OnCommunityUpdated.Raise();
    }

    internal void Apply(CommunityGetConfigResponseData config) => Config = config;

    private static async Task<T?> Fetch<T>(HttpRequest<T> request) where T : HttpResult, new()
    {
        var server = ExternalCommunicationManager.Instance;
        return server.TokenIsSet && (await server.Ask(request)).IsResult(out var answer) ? answer : null;
    }

    private void UpdateAvatar(long userId, string picture) => UserCommunity?.GetMember((int)userId)?.AvatarUrl = picture;

    private void UpdateName(long userId, string name)
    {
        if (UserCommunity?.GetMember((int)userId) is not { } member) return;
        member.Name = name;
        CommunityEvents.OnCommunityUpdated.Raise();
    }

    private void ReadClub(GameData data) => Enter(data.User.Int("teamId", -1));

    private void OpenRoom()
    {
        if (CommunityID > 0) SocialLayerManager.Instance.Send(CommunityCommands.JOIN_ROOM, new CommunityRequest { CommunityId = CommunityID });
    }

    private void Load() => LoadManager.Fetch(LoadState.CommunityConfigLoaded, async () =>
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new CommunityGetConfigRequestData());
        if (!IsDestroyed && reply.IsResult(out var config)) Apply(config);
        return reply.IsAnswered;
    });

    /// <summary>Ends when the answer has come, or nothing has come for long. What has come of it is told by <see cref="CommunityLine"/>.</summary>
    /// <returns>False when nothing has come.</returns>
    private async Task<bool> Ask(string command, SocketRecord request)
    {
        if (await SocialLayerManager.Instance.Ask(command, request) is not null) return true;
        if (!IsDestroyed) PopupManager.Instance.ShowMessage(Text.Key("UNAVAILABLE"), Text.Key("COMMUNITY_UNAVAILABLE"));
        return false;
    }
}
