using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Community;

/// <summary>
/// Knows the player's club and the rules of all clubs, and sends the player's requests. <see cref="CommunityLine"/> handles the answers,
/// and the changes that other members make.
/// </summary>
public sealed class CommunityManager : PlayerManager<CommunityManager>
{
    private const float BETWEEN_REFRESHES = 60;

    private Seconds? m_Refreshed;
    private bool m_HasReminded;
    private bool m_HasClub;

    /// <summary>The club's points when its data was last requested.</summary>
    private int m_PointsAtRefresh;

    public CommunityGetConfigResponseData Config { get; private set; } = new();

    /// <summary>-1 if the player has no club.</summary>
    public int CommunityID { get; private set; } = -1;

    /// <summary>Id of the club whose popup opened when the player joined it, so that they need no letter about it. 0 for none.</summary>
    internal int JoinedWhileOpen { get; set; }

    /// <summary>
    /// Id of the club that kicked the player out while its popup was open, so that they need no letter about it. 0 for none.
    /// </summary>
    internal int KickedOutWhileOpen { get; set; }

    /// <summary>Null if the player has no club, and until its data has arrived.</summary>
    public CommunityData? UserCommunity { get; private set; }

    /// <summary>Id of the club that the player has asked to join; -1 for none.</summary>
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

    /// <summary>The player's rank in their club; null if they have no club, and until its data has arrived.</summary>
    public RankType? UserCommunityRank => UserCommunity?.GetMember((int)UserManager.Instance.Information.UserID)?.Rank;

    /// <summary>Whether the player may answer requests to join the club.</summary>
    public bool MayLetIn => UserCommunityRank is RankType.Founder or RankType.Manager;

    public bool CommunityAvailable => SocialLayerManager.Instance.IsUserConnectedToZone || UserInCommunity;

    public static bool CanJoinOrCreateCommunity => UserManager.Instance.Information.Level >= Instance.MinimumRequiredLevel;

    public int MinimumRequiredLevel => Math.Max(Config.Config.MinimumLevelRequiredCreatingCommunity, Config.Config.MinimumLevelRequiredJoiningCommunity);

    /// <summary>Whether the player may be reminded that they have no club. They are reminded once after each start.</summary>
    public bool IsReminderDue => !m_HasReminded;

    /// <summary>Called when the player can read the reminder.</summary>
    public void RecordReminder() => m_HasReminded = true;

    /// <summary>Joins a club that is open to everybody, or sends a request to a club that decides who may join.</summary>
    public Task JoinCommunity(int id, CommunityType type) => type switch
    {
        CommunityType.Open => Ask(CommunityCommands.JOIN, new CommunityRequest { CommunityId = id }),
        CommunityType.InviteOnly => Ask(CommunityCommands.APPLY, new CommunityRequest { CommunityId = id }),
        _ => Task.CompletedTask,
    };

    public Task RevokeApplication() => Ask(CommunityCommands.REVOKE, new EmptyRecord());

    /// <param name="message">The number of the application in the club's chat.</param>
    public Task HandleApplication(int userId, bool accept, string message) =>
        Ask(CommunityCommands.HANDLE_APPLICATION, new HandleApplication { ApplyingUserId = userId, IsAccepted = accept, MessageId = message });

    public Task CreateCommunity(CommunityPlan plan) => Ask(CommunityCommands.CREATE, plan);

    /// <summary>
    /// A task that ends when the server has answered the player's request to found a club. Null if no such request is on its way.
    /// </summary>
    public static Task? Founding => SocialLayerManager.Instance.Awaited(CommunityCommands.CREATE);

    /// <returns>False if there was no answer.</returns>
    public Task<bool> EditCommunity(CommunityPlan plan) => Ask(CommunityCommands.EDIT, plan);

    /// <returns>False if there was no answer.</returns>
    public Task<bool> SetCommunityBadge(CommunityBadge badge) => Ask(CommunityCommands.SET_BADGE, new SetCommunityBadge { Badge = badge });

    public Task LeaveCommunity() => Ask(CommunityCommands.LEAVE, new EmptyRecord());

    public Task KickUserFromCommunity(int userId) => Ask(CommunityCommands.KICK, new MemberRequest { UserId = userId });

    public Task SetMemberRank(int userId, RankType rank) =>
        Ask(CommunityCommands.CHANGE_RANK, new MemberRequest { UserId = userId, NewRank = rank });

    public Task SendCommunityInvite(int userId) => Ask(CommunityCommands.INVITE, new InviteForCommunity { ReceiverId = userId, CommunityId = CommunityID });

    public Task AcceptCommunityInvite(int notificationId) =>
        Ask(CommunityCommands.ACCEPT_INVITE, new AcceptCommunityInvite { NotificationId = notificationId });

    /// <summary>Returns null if the search fails.</summary>
    public async Task<CommunitySearchResponseData?> SearchCommunity(CommunitySearchRequestData wanted) => await Fetch(wanted);

    /// <summary>Returns null if the club doesn't exist any more, or if the request fails.</summary>
    public Task<CommunityData?> GetProfile(int id) => GetProfile(id, Delivery.Awaited);

    /// <summary>Requests the data of a club that the player wants to see. Without an answer, the club may still exist.</summary>
    public async Task<(bool IsAnswered, CommunityData? Club)> Visit(int id)
    {
        var answer = await Fetch(new CommunityGetProfileRequestData { CommunityId = id });
        return (answer is not null, answer?.Community);
    }

    /// <summary>
    /// Requests the club's data. If it is known already, that happens once a minute at most, unless <paramref name="bypassCooldown"/> is
    /// true. The server doesn't report every change, and reports none without the social connection.
    /// </summary>
    public async Task RefreshOwnClub(bool bypassCooldown = false)
    {
        if (CommunityID <= 0 || UserInCommunity && !bypassCooldown && m_Refreshed?.IsOver() == false) return;
        (m_Refreshed, m_PointsAtRefresh) = (new Seconds(BETWEEN_REFRESHES), ClubPoints);
        // While the known data is on the screen, the player doesn't notice that it is requested again.
        var delivery = UserInCommunity || bypassCooldown ? Delivery.Renewal : Delivery.Awaited;
        if (await GetProfile(CommunityID, delivery) is { } club && !IsDestroyed && club.CommunityId == CommunityID) Apply(club);
    }

    /// <summary>Requests the club's rank among all clubs if its points have changed, once a minute at most.</summary>
    public void RefreshPlace()
    {
        if (ClubPoints != m_PointsAtRefresh) _ = RefreshOwnClub();
    }

    private static int ClubPoints => CommunityChallengeManager.Instance.CurrentChallenge?.Progress ?? 0;

    /// <summary>
    /// Returns the badge parts that the player can use for their club, or for a club that they are about to found. If the server doesn't name
    /// those for their club, the emblems include only their own pieces of the board and the one on the club's badge.
    /// </summary>
    public async Task<CommunityGetBadgePartsResponseData> GetBadgeParts() =>
        (CommunityID > 0 ? await Fetch(new CommunityGetBadgePartsRequestData { CommunityId = CommunityID }) : null) ?? Config.PartsWith(
            from piece in ItemManager.Instance.ItemList
            where piece.AppearanceType == AppearanceTypes.TOKEN
                && (InventoryManager.Instance.IsItemOwned(piece.ItemId) || piece.ItemId == UserCommunity?.Badge.TokenId)
            select new CommunityBadgePart { PartId = piece.ItemId, Type = CommunityBadgePartType.Token, ImageUrl = piece.ImageUrl });

    protected override void OnCreate()
    {
        _ = new CommunityLine(this);
        Hear(ItemEvents.OnAllItemsLoaded, Load);
        Hear(LoadEvents.OnGameDataRead, ReadClub);
        Hear(CommunityEvents.OnCommunityUpdated, RefreshMissions);
        Hear(UserEvents.OnAvatarChanged, UpdateAvatar);
        Hear(UserEvents.OnNameChanged, UpdateName);
        Hear(SocialLayerManager.Instance.Joined, OpenRoom);
    }

    /// <summary>Sets the player's club, or -1 for none. The club's data follows later.</summary>
    internal void Enter(int id)
    {
        if (id == CommunityID) return;
        (CommunityID, UserCommunity, KickedOutWhileOpen) = (id, null, 0);
        CommunityEvents.OnClubChanged.Raise();
        CommunityEvents.OnCommunityUpdated.Raise();
        OpenRoom();
    }

    internal void Apply(CommunityData community)
    {
        foreach (var member in community.Members) ReportFace(member);
        (CommunityID, UserCommunity) = (community.CommunityId, community);
        CommunityEvents.OnCommunityUpdated.Raise();
    }

    internal void Apply(CommunityGetConfigResponseData config) => Config = config;

    private static async Task<CommunityData?> GetProfile(int id, Delivery delivery) =>
        (await Fetch(new CommunityGetProfileRequestData { CommunityId = id }, delivery))?.Community;

    private static async Task<T?> Fetch<T>(HttpRequest<T> request, Delivery? delivery = null) where T : HttpResult, new()
    {
        var server = ExternalCommunicationManager.Instance;
        return server.TokenIsSet && (await server.Ask(request, delivery: delivery)).IsResult(out var answer) ? answer : null;
    }

    /// <summary>Lets everything that shows a member show their new portrait. Must be called before the member's new data is stored.</summary>
    internal void ReportFace(CommunityMember member)
    {
        if (!UserManager.Instance.IsUser(member.UserId) && member.AvatarUrl.Length > 0
            && UserCommunity?.GetMember(member.UserId) is { } known && known.AvatarUrl != member.AvatarUrl)
            UserEvents.OnAvatarChanged.Raise(member.UserId, member.AvatarUrl);
    }

    private void UpdateAvatar(long userId, string picture) => UserCommunity?.GetMember((int)userId)?.AvatarUrl = picture;

    private void UpdateName(long userId, string name)
    {
        if (UserCommunity?.GetMember((int)userId) is not { } member) return;
        member.Name = name;
        CommunityEvents.OnCommunityUpdated.Raise();
    }

    private void ReadClub(GameData data) => Enter(HttpRecord.Read<ClubOfPlayer>(data.All).Id);

    /// <summary>
    /// Fetches the daily missions again when the player has joined or left a club, since one of them pays club points to members, and
    /// experience to others.
    /// </summary>
    private void RefreshMissions()
    {
        var hadClub = m_HasClub;
        m_HasClub = CommunityID > 0;
        if (m_HasClub != hadClub && MissionCollectionManager.Instance is { Daily.Achievement: not null } missions) missions.RefreshDailyRewards();
    }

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

    /// <summary>
    /// Sends a request and waits for the answer, which <see cref="CommunityLine"/> handles. Shows a message if there is none.
    /// </summary>
    /// <returns>False if there was no answer.</returns>
    private async Task<bool> Ask(string command, SocketRecord request)
    {
        if (await SocialLayerManager.Instance.Ask(command, request, answer: CommunityCommands.Answers[command]) is not null) return true;
        if (!IsDestroyed) PopupManager.Instance.ShowMessage(Text.Key("UNAVAILABLE"), Text.Key("COMMUNITY_UNAVAILABLE"));
        return false;
    }
}
