using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Friends;

/// <summary>The player's friends. Sends friend requests and ends friendships.</summary>
public sealed class FriendsManager : PlayerManager<FriendsManager>
{
    private IReadOnlyList<PlayerData> m_Friends = [];
    private readonly HashSet<int> m_Ended = [], m_Asked = [];

    /// <summary>Buddies for whom the list of friends has been fetched because it didn't contain them.</summary>
    private readonly HashSet<int> m_Unlisted = [];
    private bool m_IsLoaded;
    private Routine? m_Telling;

    /// <summary>
    /// Raised when a friend has been added or removed, and when a friend's data or the order of the list may have changed.
    /// </summary>
    public readonly Event OnFriendListUpdated = new();

    /// <summary>Raised with a friend's new place on the league ladder, while their data still has the old one.</summary>
    public readonly Event<PlayerData, LeaguePlace> LeagueChanging = new();

    /// <summary>Raised when somebody has become the player's friend.</summary>
    private readonly Event m_FriendAdded = new();

    /// <summary>The player's friend code in lower case, by which others can find them.</summary>
    public string ReferrerKey { get; private set; } = "";

    /// <summary>A villager who accepts every friend request, for players without friends.</summary>
    public (string Name, string Code) Neighbour { get; private set; } = ("", "");

    /// <summary>The letters between the player and their friends. Null if the chat has failed.</summary>
    public IPrivateTalk? Talk { get; set; }

    /// <summary>Returns the friends. Those who are online come first, then those with the highest league, then the richest.</summary>
    public IReadOnlyList<PlayerData> GetFriendList() =>
    [
        .. m_Friends.OrderByDescending(static friend => OnlineUsers.Instance.GetGameServerUser(friend.UserId) is not null)
            .ThenBy(static friend => friend.League.IsUnranked).ThenByDescending(static friend => friend.League).ThenByDescending(static friend => friend.Chips),
    ];

    public PlayerData? GetFriend(int userId) => m_Friends.FirstOrDefault(friend => friend.UserId == userId);

    public bool IsFriend(int userId) => GetFriend(userId) is not null;

    /// <summary>Whether the player has ended the friendship with this user since the game was started.</summary>
    public bool HasLeft(int userId) => m_Ended.Contains(userId);

    /// <summary>
    /// Whether the player has sent this user a friend request since the game was started. Usually, the server would refuse a second one.
    /// Requests by friend code aren't counted.
    /// </summary>
    public bool HasAsked(int userId) => m_Asked.Contains(userId);

    public async Task UpdateFriendList() => await Fetch(Delivery.Awaited);

    public void AskToRemove(int userId, string name) => PopupManager.Instance.Show(new DecisionPopupParams
    {
        Title = Text.Key("REMOVE_FRIEND"),
        Message = Text.Key("REMOVE_FRIEND_SURE", ("NAME", name)),
        NoText = Text.Key("KEEP_FRIEND"),
        YesText = Text.Key("REMOVE"),
        YesPicture = "ui/btn_red",
        YesAction = () => _ = RemoveFriend(userId),
    });

    public async Task RemoveFriend(int userId)
    {
        m_Ended.Add(userId);
        var reply = await ExternalCommunicationManager.Instance.Ask(new DeleteFriend { FriendId = userId });
        if (!reply.IsAnswered) m_Ended.Remove(userId);
        else if (!IsDestroyed) await Fetch(Delivery.Awaited);
    }

    /// <summary>Sends a friend request to the owner of a code, and tells the player how it went.</summary>
    /// <returns>Whether the request was successful. If not, the player can correct the code.</returns>
    public async Task<bool> SendFriendRequest(string friendCode) =>
        await Send(new SendFriendRequest { Code = friendCode.ToUpperInvariant() }) is { IsDone: true };

    /// <summary>Sends a friend request, and tells the player how it went.</summary>
    public async Task SendFriendRequest(int userId)
    {
        m_Asked.Add(userId);
        if (await Send(new SendFriendRequest { ReceiverId = userId }) is not ({ IsDone: true } or { Message: FriendRefusal.TOO_SOON })) m_Asked.Remove(userId);
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Load);
        // The player may have missed changes while the connection was lost.
        Hear(SocialLayerManager.Instance.Joined, Refresh);
        Hear(OnlineUsers.Instance.Changed, UpdateFriend);
        Hear(UserEvents.OnAvatarChanged, UpdateAvatar);
        SocialLayerManager.Instance.Listen<EmptyRecord>(FriendEvents.ON_UPDATED, _ => Refresh());
        Hear(SocialLayerManager.Instance.BuddyUpdated, FollowBuddy);
    }

    internal void Apply(FriendCodes codes) =>
        (ReferrerKey, Neighbour) = (codes.Own.ToLowerInvariant(), (codes.Neighbour, codes.NeighboursCode.ToLowerInvariant()));

    internal void Apply(FriendsData data)
    {
        m_Ended.ExceptWith(data.FriendsList.Select(static friend => friend.UserId).Where(id => !IsFriend(id)));
        m_Asked.ExceptWith(data.FriendsList.Select(static friend => friend.UserId));
        var hasNew = data.FriendsList.Any(friend => !IsFriend(friend.UserId));
        var withNewFaces = data.FriendsList.Where(friend => GetFriend(friend.UserId) is { } known && known.Avatar != friend.Avatar).ToArray();
        (m_Friends, m_IsLoaded) = (data.FriendsList, true);
        foreach (var friend in withNewFaces) UserEvents.OnAvatarChanged.Raise(friend.UserId, friend.Avatar);
        OnFriendListUpdated.Raise();
        if (hasNew) m_FriendAdded.Raise();
    }

    private void Load(GameData data)
    {
        Apply(HttpRecord.Read<FriendCodes>(data.All));
        LoadManager.Fetch(LoadState.FriendsLoaded, () => Fetch(Delivery.Awaited));
    }

    internal async void Refresh() => await Fetch(Delivery.Renewal);

    private async Task<bool> Fetch(Delivery delivery)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetFriendList(), delivery: delivery);
        if (IsDestroyed || !reply.IsResult(out var data)) return reply.IsAnswered;
        Apply(data);
        return true;
    }

    /// <summary>
    /// Fetches the list of friends if somebody has accepted the player's request or ended the friendship. Other servers only report that the
    /// buddy was added or removed.
    /// </summary>
    private void FollowBuddy(int userId)
    {
        if (m_IsLoaded && (IsFriend(userId) ? SocialLayerManager.Instance.Buddies.Find($"{userId}") is null : m_Unlisted.Add(userId))) Refresh();
    }

    private void UpdateFriend(int userId)
    {
        if (GetFriend(userId) is not { } friend) return;
        if (OnlineUsers.Instance.GetGameServerUser(userId) is { } user)
        {
            // Other servers only report the friend's league and tables.
            if (user.level > 0) (friend.NickName, friend.Level, friend.Chips) = (user.nickname, user.level, user.chips);
            if (user.league is { } place && place != friend.League) LeagueChanging.Raise(friend, place);
            friend.League = user.league ?? friend.League;
        }
        // After a lost connection, all friends are reported one by one.
        if (m_Telling is not { IsDone: false }) m_Telling = this.ActionOnEndOfFrames(OnFriendListUpdated.Raise);
    }

    /// <summary>Applies a friend's league that is newer than the list of friends. Does nothing for other players.</summary>
    public void TryUpdateFriendLeague(int userId, LeaguePlace place)
    {
        if (GetFriend(userId) is not { } friend || friend.League == place) return;
        friend.League = place;
        OnFriendListUpdated.Raise();
    }

    private void UpdateAvatar(long userId, string picture)
    {
        if (GetFriend((int)userId) is not { } friend || friend.Avatar == picture) return;
        friend.Avatar = picture;
        OnFriendListUpdated.Raise();
    }

    /// <returns>Null if the server hasn't said how it went.</returns>
    private async Task<FriendRequestSent?> Send(SendFriendRequest request)
    {
        // The other player may be somebody who was a friend before. Some servers keep former friends as buddies.
        m_Unlisted.Clear();
        var reply = await ExternalCommunicationManager.Instance.Ask(request);
        if (IsDestroyed || !reply.IsResult(out var sent)) return null;
        // The server says that the two are friends already, so the player's list of friends is outdated.
        if (sent.Message == FriendRefusal.FRIENDS_ALREADY) Refresh();
        PopupManager.Instance.Show(sent.AreFriends
            ? new MessagePopupParams { Title = sent.UserName, Message = Text.Key("FRIEND_REQUEST_ACCEPTED") }
            : sent.IsDone
            ? new MessagePopupParams
            {
                Title = Text.Key("FRIEND_REQUEST_SENT"),
                Message = Text.Key("FRIEND_REQUEST_SUCCESS", ("NICKNAME", sent.UserName)),
                ClosesWith = m_FriendAdded,
            }
            : new MessagePopupParams { Title = Text.Key("FRIEND_REQUEST_FAILED"), Message = Text.Key(WhyNot(sent.Message, request.Code.Length > 0)) });
        return sent;
    }

    /// <param name="isByCode">Whether the player has typed a friend code. If not, they have pressed a button in somebody's profile.</param>
    private static string WhyNot(string message, bool isByCode) => message switch
    {
        FriendRefusal.NOBODY => isByCode ? "FRIEND_REQUEST_NOT_FOUND" : "FRIEND_REQUEST_IMPOSSIBLE",
        FriendRefusal.ONESELF => "FRIEND_REQUEST_ADD_YOURSELF",
        FriendRefusal.TOO_SOON => "FRIEND_REQUEST_ALREADY_SENT",
        FriendRefusal.FRIENDS_ALREADY => "FRIEND_REQUEST_ALREADY_FRIENDS",
        FriendRefusal.TOO_MANY => "FRIEND_REQUEST_MAX_FRIENDS",
        _ => "FRIEND_REQUEST_FAILED_DEFAULT",
    };
}
