/*
 * Connects the private chat commands of the social line with the store. A player's line passes the
 * checks for friendship, mutes and chat rules in Send, then goes to Say, which stores and delivers
 * it. Say itself checks nothing, and VillageLetters and ChatFeature call it directly, so such
 * callers answer for what they pass. Begin has to run before any command is handled.
 */
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Friends;
using Quillfern.Server.Social;

namespace Quillfern.Server.Chat;

/// <summary>The chats between two friends. Writers get their own lines back, too.</summary>
internal sealed class PrivateTalk(SocialLine line, FriendsFeature friends, ChatRules rules, MuteStore mutes, PrivateChatStore store)
{
    public void Begin()
    {
        line.On<EmptyRecord>(PrivateChatCommands.INIT, (player, _) => SendAll(player));
        line.On<SendPrivateChatMessage>(PrivateChatCommands.SEND, Send);
        line.On<MarkPrivateChatAsRead>(PrivateChatCommands.MARK_AS_READ, (player, request) =>
        {
            // The id comes from the client, so a read time is stored just for actual friends.
            if (friends.AreFriends(player, (int)request.ReceiverUserId)) store.Read(player, (int)request.ReceiverUserId);
        });
        friends.Parted += store.Delete;
    }

    /// <summary>Sends a player all their private chats, and until when they may not write.</summary>
    public void SendAll(int player) =>
        line.Send(player, PrivateChatCommands.INIT, new PrivateChats { ChatBanUntil = rules.BanOf(player), Chats = store.Of(player) });

    /// <summary>Stores a line, and sends it to both friends.</summary>
    public void Say(int receiver, Message message)
    {
        // Comes before sending, because the store may move the message's timestamp forward.
        store.Add(receiver, message);
        line.Send([(int)message.Sender, receiver], PrivateChatCommands.RECEIVED, new PrivateChatMessageReceived
        {
            IsDone = true,
            ReceiverUserId = receiver,
            Message = message,
        });
    }

    private void Send(int player, SendPrivateChatMessage request)
    {
        var receiver = (int)request.ReceiverUserId;
        if (!friends.AreFriends(player, receiver)) return;
        // Asked before the rules, because Accept can use up a sticker, which a muted writer thus
        // keeps.
        var why = mutes.HasMuted(receiver, player) ? ChatRefusal.MUTED : "";
        var message = why.Length == 0 ? rules.Accept(player, request.Message, out why) : null;
        // A refusal goes back to the writer alone, with the text as sent. If the reason is empty,
        // nobody hears anything.
        if (message is not null) Say(receiver, message);
        else if (why.Length > 0) line.Send(player, PrivateChatCommands.RECEIVED, new PrivateChatMessageReceived
        {
            Reason = why,
            ChatBanUntil = rules.BanOf(player),
            ReceiverUserId = receiver,
            Message = request.Message,
        });
    }
}
