namespace Quillfern.Protocol.Friends;

/// <summary>Types of notices about friendships, which players see as letters.</summary>
public static class FriendNotices
{
    public const string REQUEST = "friendreq";
    public const string REQUEST_ACCEPTED = "friend_request_accepted";

    /// <summary>A friend invites the player to their table. This server sends a <see cref="GameInviteRequest"/> instead.</summary>
    public const string GAME_INVITE = "gameinvite";
}
