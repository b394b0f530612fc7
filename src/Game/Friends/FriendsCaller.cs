using Quillfern.Engine;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Hud.Places;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Friends;

/// <summary>Shows the number of friend requests and unread letters on the friends button.</summary>
internal sealed class FriendsCaller : Component
{
    protected override void OnEnable()
    {
        Hear(ServerNotices.Instance.Changed, Count);
        if (FriendsManager.Instance.Talk is { } talk) HearAny(talk.Changed, Count);
        Count();
    }

    private void Count()
    {
        if (Node is RoundHUDButton button)
            button.People = ServerNotices.Instance.Of(FriendNotices.REQUEST).Count + (FriendsManager.Instance.Talk?.Unread ?? 0);
    }
}
