using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Notices;

namespace Quillfern.Game.Friends;

/// <summary>Describes the letters about friend requests.</summary>
internal static class FriendLetters
{
    public static void AddTo(ServerNotices notices)
    {
        notices.Kinds[FriendNotices.REQUEST] = Request;
        notices.Kinds[FriendNotices.REQUEST_ACCEPTED] = Accepted;
    }

    /// <summary>Accepts a request. Tells the player if that fails.</summary>
    public static async Task Accept(Notice request)
    {
        var failed = new MessagePopupParams { Title = Text.Key("ACCEPT_REQUEST_FAILED"), Message = Text.Key("ACCEPT_REQUEST_FAILED_MESSAGE") };
        // Not every server reports by itself that the player has a new friend.
        if (await ServerNotices.Instance.Accept(request, failed)) FriendsManager.Instance.Refresh();
    }

    private static Notification Request(Notice notice) => Of(notice, "FRIEND_REQUEST_RECEIVED") with
    {
        Importance = ImportanceLevel.High,
        Action = static () => PopupManager.Instance.Show(new FriendList(ShowsRequests: true)),
        Buttons =
        [
            new(Text.Key("DECLINE"), "ui/btn_naked_small", () => ServerNotices.Instance.PutAway(notice)),
            new(Text.Key("ACCEPT"), "ui/btn_green_small", () => Accept(notice)),
        ],
    };

    private static Notification Accepted(Notice notice) => Of(notice, "FRIEND_REQUEST_ACCEPTED") with
    {
        // The letter may wait behind a window in which the new friends are already writing to each other.
        IsTrue = () => FriendsManager.Instance.Talk?.LatestWith(notice.User.ID) is not { } latest || latest < notice.Time / 1000,
        PutAway = () => ServerNotices.Instance.Forget(notice),
        WhenGone = () => ServerNotices.Instance.Forget(notice),
        Action = () => _ = ServerNotices.Instance.PutAway(notice),
        Buttons = [new(Text.Key("OK"), "ui/btn_blue_small", () => ServerNotices.Instance.PutAway(notice))],
    };

    private static Notification Of(Notice notice, string message) => new()
    {
        ID = ServerNotices.NameOf(notice),
        FireTime = notice.Time,
        Title = notice.User.ShownName,
        Message = Text.Key(message),
        Icon = size => new Face(notice.User.ID, notice.User.AvatarURL, size, notice.User.Level),
    };
}
