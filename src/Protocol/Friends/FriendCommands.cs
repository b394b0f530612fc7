using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Friends;

public static class FriendEvents
{
    /// <summary>Sent on the social connection when the player has gained or lost a friend.</summary>
    public const string ON_UPDATED = "onFriendListUpdated";

    /// <summary>The message to a buddy by which a player invites a friend to their table.</summary>
    public const string GAME_INVITE = "game_invite";
}

public sealed class GetFriendList : HttpRequest<FriendsData>
{
    public override string Path => "user/get-friend-list";
}

public sealed class FriendsData : HttpResult
{
    public override string Name => "GetFriendList";

    public IReadOnlyList<PlayerData> FriendsList = [];

    protected override void Fields(JsonKeys keys) => FriendsList = [.. keys.List("friendList", FriendsList).DistinctBy(static friend => friend.UserId)];
}

public sealed class DeleteFriend : HttpRequest<FriendDeleted>
{
    public override string Path => "user/delete-friend";

    public int FriendId;

    protected override void Fields(JsonKeys keys) => FriendId = keys.Int("friendId", FriendId);
}

public sealed class FriendDeleted : HttpResult
{
    public override string Name => "DeleteFriend";

    protected override void Fields(JsonKeys keys) { }
}

/// <summary>Sends a friend request. The other player is named by their number or by their code.</summary>
public sealed class SendFriendRequest : HttpRequest<FriendRequestSent>
{
    public override string Path => "notification/send-friend-request";

    /// <summary>The other player's number; 0 if a code is given.</summary>
    public int ReceiverId;
    public string Code = "";

    protected override void Fields(JsonKeys keys)
    {
        ReceiverId = keys.Int("receiverUserId", ReceiverId);
        Code = keys.Text("referralCode", Code);
    }
}

public sealed class FriendRequestSent : HttpResult
{
    public override string Name => "SendFriendRequest";

    public bool IsDone;
    public string UserName = "";

    /// <summary>Whether the two players are friends now, because the other player had already sent a request.</summary>
    public bool AreFriends;

    /// <summary>The reason for a refusal: one of the words of <see cref="FriendRefusal"/>.</summary>
    public string Message = "";

    protected override void Fields(JsonKeys keys)
    {
        IsDone = keys.Bool("result", IsDone);
        UserName = keys.Name("userName", UserName, unless: "");
        AreFriends = keys.Bool("areFriends", AreFriends, unless: false);
        Message = keys.Text("message", Message, unless: "");
    }
}

/// <summary>Reasons why a friend request was refused, as they are sent.</summary>
public static class FriendRefusal
{
    public const string ONESELF = "CANNOT_ADD_YOURSELF_AS_FRIEND";
    public const string NOBODY = "FRIEND_NOT_FOUND";
    public const string FRIENDS_ALREADY = "you_are_already_friends_with_this_player";
    public const string TOO_MANY = "friend_limit_reached_limit";
    public const string TOO_SOON = "can_not_send_friend_request_again_so_soon";
}
