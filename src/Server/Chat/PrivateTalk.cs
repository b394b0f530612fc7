using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Friends;
using Quillfern.Server.Social;

namespace Quillfern.Server.Chat;

/// <summary>Letters between friends. The writer sees his own line when it comes back.</summary>
internal sealed class PrivateTalk(Services services, SocialLine line, FriendsFeature friends, ChatRules rules, MuteStore mutes)
{
    private readonly PrivateChatStore m_Store = new(services.Database, services.Clock);

    /// <summary>Called with the writer and the receiver of each line.</summary>
    public event Action<int, int>? Said;

    public void Begin()
    {
        line.On<EmptyRecord>(PrivateChatCommands.INIT, (player, _) =>
            line.Tell(player, PrivateChatCommands.INIT, new PrivateChats { ChatBanUntil = rules.BanOf(player), Chats = m_Store.Of(player) }));
        line.On<SendPrivateChatMessage>(PrivateChatCommands.SEND, Send);
        line.On<MarkPrivateChatAsRead>(PrivateChatCommands.MARK_AS_READ, (player, request) => m_Store.Read(player, (int)request.ReceiverUserId));
        friends.Parted += m_Store.Forget;
    }

    /// <summary>Stores a line, and tells it to both.</summary>
    public void Say(int receiver, Message message)
    {
        m_Store.Add(receiver, message);
        line.Tell([(int)message.Sender, receiver], PrivateChatCommands.RECEIVED, new PrivateChatMessageReceived { IsDone = true, ReceiverUserId = receiver, Message = message });
    }

    private void Send(int player, SendPrivateChatMessage request)
    {
        var receiver = (int)request.ReceiverUserId;
        if (!friends.AreFriends(player, receiver)) return;
        var why = mutes.HasMuted(receiver, player) ? ChatRefusal.MUTED : "";
        var message = why.Length == 0 ? rules.Take(player, request.Message, out why) : null;
        if (message is not null)
        {
            Say(receiver, message);
            Said?.Invoke(player, receiver);
        }
        else if (why.Length > 0) line.Tell(player, PrivateChatCommands.RECEIVED, new PrivateChatMessageReceived { Reason = why, ChatBanUntil = rules.BanOf(player) });
    }
}
