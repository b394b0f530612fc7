using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>Exchanges letters between friends over the social connection.</summary>
public sealed class PrivateTalk : PlayerManager<PrivateTalk>, IPrivateTalk
{
    private int[] m_Friends = [];

    /// <summary>Whether the letters have arrived, and new ones can be sent.</summary>
    public bool PrivateChatInitialized { get; private set; }

    IEvent IPrivateTalk.Changed => MessagingManager.Instance.OnChatUpdated;

    int IPrivateTalk.Unread => MessagingManager.Instance.GetUnreadMessagesByChannel(Channel.Private);

    int IPrivateTalk.UnreadFrom(int friend) => MessagingManager.Instance.FindChat(friend, Channel.Private)?.UnreadMessages ?? 0;

    long? IPrivateTalk.LatestWith(int friend) =>
        MessagingManager.Instance.FindChat(friend, Channel.Private) is { Messages: [.., var last] } ? last.Timestamp : null;

    /// <inheritdoc/>
    public void Open(int friend)
    {
        if (PrivateChatInitialized) PopupManager.Instance.Show(new ChatOpening(MessagingManager.Instance.GetChat(friend, Channel.Private)));
        else PopupManager.Instance.ShowMessage(Text.Key("CHAT_DISABLED"), Text.Key("CHAT_DISABLED_MAINTENANCE"));
    }

    protected override void OnCreate()
    {
        var line = SocialLayerManager.Instance;
        FriendsManager.Instance.Talk = this;
        MessagingManager.Instance.Carriers[Channel.Private] = Send;
        Hear(MessagingManager.Instance.OnChatRead, MarkAsRead);
        Hear(line.Joined, () => line.Send(PrivateChatCommands.INIT));
        line.Listen<PrivateChats>(PrivateChatCommands.INIT, Apply);
        line.Listen<PrivateChatMessageReceived>(PrivateChatCommands.RECEIVED, Receive);
        Hear(SocialLayerEvents.OnServerStatusChanged, CheckConnection);
        Hear(FriendsManager.Instance.OnFriendListUpdated, RemoveFormerFriends);
    }

    private static void MarkAsRead(Chat chat)
    {
        if (chat.Channel == Channel.Private)
            SocialLayerManager.Instance.Send(PrivateChatCommands.MARK_AS_READ, new MarkPrivateChatAsRead { ReceiverUserId = chat.ID });
    }

    private static bool Send(long to, Message message) =>
        SocialLayerManager.Instance.Say(PrivateChatCommands.SEND, new SendPrivateChatMessage { Message = message, ReceiverUserId = to });

    private static void Receive(PrivateChatMessageReceived data)
    {
        if (!data.IsDone || data.Message is not { } message)
            MessagingManager.Instance.TakeBack(data.ReceiverUserId, Channel.Private, data.Message, data.Reason, data.ChatBanUntil);
        else
            MessagingManager.Instance.AddMessage(
                UserManager.Instance.IsUser(message.Sender) ? data.ReceiverUserId : message.Sender, Channel.Private, message);
    }

    internal void Apply(PrivateChats data)
    {
        PrivateChatInitialized = true;
        MessagingManager.Instance.ChatBannedUntil = data.ChatBanUntil;
        foreach (var chat in data.Chats.Where(static chat => chat is { ReceiverUserId: > 0, Messages.Count: > 0 }))
            MessagingManager.Instance.ReplaceChat(Channel.Private, chat.ReceiverUserId, chat.LastReadTimestamp, chat.Messages);
    }

    /// <summary>
    /// When the connection is lost, closes what can't be used without it. What the player has written is kept. The talk at a table has another
    /// connection, so it stays open.
    /// </summary>
    private void CheckConnection()
    {
        if (!PrivateChatInitialized || SocialLayerManager.HasInstance && SocialLayerManager.Instance.IsUserConnectedToZone) return;
        PrivateChatInitialized = false;
        if (!PopupManager.HasInstance) return;
        if (GamesController.Instance.Active is null) PopupManager.Instance.Hide<ChatPopup>();
        PopupManager.Instance.Hide<InventoryPopup>();
        PopupManager.Instance.Hide<FriendListPopup>();
    }

    /// <summary>
    /// Removes the letters of players who are no longer friends. A new friend's first letter stays, even if it arrives before the list that
    /// names them.
    /// </summary>
    private void RemoveFormerFriends()
    {
        int[] friends = [.. FriendsManager.Instance.GetFriendList().Select(static friend => friend.UserId)];
        foreach (var former in m_Friends.Except(friends)) MessagingManager.Instance.RemoveChat(former, Channel.Private);
        m_Friends = friends;
    }
}
