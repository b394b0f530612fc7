using Quillfern.Engine;
using Quillfern.Game.Chat;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Notices;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Friends;

/// <summary>Shows on the friends button how many friend requests and unread letters there are.</summary>
internal sealed class FriendsCaller : Component
{
    protected override void OnEnable()
    {
        Hear(ServerNotices.Instance.Changed, Count);
        Hear(MessagingManager.Instance.OnChatUpdated, Count);
        Count();
    }

    private void Count(Chat.Chat chat) => Count();

    private void Count()
    {
        if (Node is RoundHUDButton button)
            button.People = ServerNotices.Instance.Of(FriendNotices.REQUEST).Count + MessagingManager.Instance.GetUnreadMessagesByChannel(Channel.Private);
    }
}
