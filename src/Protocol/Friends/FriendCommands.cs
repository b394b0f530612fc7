using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Friends;

public static class FriendEvents
{
    /// <summary>Told over the social line: somebody has become a friend, or is none any more.</summary>
    public const string ON_UPDATED = "onFriendListUpdated";

    /// <summary>Over the social line, both ways: somebody calls a friend to his table.</summary>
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

    protected override void Fields(JsonKeys keys) => FriendsList = keys.List("friendList", FriendsList);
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

/// <summary>Asks somebody for his friendship, by his number or by the code at his door.</summary>
public sealed class SendFriendRequest : HttpRequest<FriendRequestSent>
{
    public override string Path => "notification/send-friend-request";

    /// <summary>0 with a code.</summary>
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

    /// <summary>The other one had asked already, so nobody has to answer.</summary>
    public bool AreFriends;

    /// <summary>Why the request was refused: one of the words of <see cref="FriendRefusal"/>.</summary>
    public string Message = "";

    protected override void Fields(JsonKeys keys)
    {
        IsDone = keys.Bool("result", IsDone);
        UserName = keys.Text("userName", UserName, unless: "");
        AreFriends = keys.Bool("areFriends", AreFriends, unless: false);
        Message = keys.Text("message", Message, unless: "");
    }
}

/// <summary>The words of the wire for requests that come to nothing.</summary>
public static class FriendRefusal
{
    public const string ONESELF = "CANNOT_ADD_YOURSELF_AS_FRIEND";
    public const string NOBODY = "FRIEND_NOT_FOUND";
    public const string FRIENDS_ALREADY = "you_are_already_friends_with_this_player";
    public const string TOO_MANY = "friend_limit_reached_limit";
    public const string TOO_SOON = "can_not_send_friend_request_again_so_soon";
}
