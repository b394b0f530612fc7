using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Chat;

/// <summary>Commands for the chat between two friends, on the social connection.</summary>
public static class PrivateChatCommands
{
    /// <summary>Requests all conversations. The answer has the same name, and is a <see cref="PrivateChats"/>.</summary>
    public const string INIT = "privateChatInit";

    /// <summary>Sends a message to a friend, with a <see cref="Chat.SendPrivateChatMessage"/>.</summary>
    public const string SEND = "sendPrivateChatMessage";

    /// <summary>
    /// Brings a message to both friends, as a <see cref="PrivateChatMessageReceived"/>. If the message is refused, only its writer gets this
    /// command, with the reason.
    /// </summary>
    public const string RECEIVED = "privateChatMessageReceived";

    /// <summary>Marks all messages that a friend has sent so far as read, with a <see cref="MarkPrivateChatAsRead"/>.</summary>
    public const string MARK_AS_READ = "markPrivateChatAsRead";
}

public sealed class PrivateChats : SocketRecord
{
    /// <summary>The end of the player's chat ban, in server seconds; 0 if there is none.</summary>
    public long ChatBanUntil;
    public List<PrivateChat> Chats = [];

    protected override void Fields(SocketKeys keys)
    {
        ChatBanUntil = keys.Long("chatBanUntil", ChatBanUntil);
        if (!keys.Bool("chatBanned", ChatBanUntil > 0)) ChatBanUntil = 0;
        Chats = keys.List("collectionDataList", Chats);
    }
}

public sealed class PrivateChat : SocketRecord
{
    /// <summary>The friend with whom the player has this conversation.</summary>
    public long ReceiverUserId;
    public long LastReadTimestamp;

    /// <summary>The messages, oldest first.</summary>
    public List<Message> Messages = [];

    protected override void Fields(SocketKeys keys)
    {
        ReceiverUserId = keys.Long("receiverUserId", ReceiverUserId);
        LastReadTimestamp = keys.Long("lastReadTimestamp", LastReadTimestamp);
        Messages = keys.List("privateChatMessageDataList", Messages);
    }
}

public sealed class SendPrivateChatMessage : SocketRecord
{
    public Message Message = new();
    public long ReceiverUserId;

    protected override void Fields(SocketKeys keys)
    {
        Message = keys.Record("message", Message) ?? new();
        ReceiverUserId = keys.Long("receiverUserId", ReceiverUserId);
    }
}

public sealed class PrivateChatMessageReceived : SocketRecord
{
    /// <summary>Reasons that have other words here than in all other chats.</summary>
    private static readonly (string Usual, string Here)[] m_Reasons =
        [(ChatRefusal.BANNED, "privatechat_banned"), (ChatRefusal.NOT_OWNED, "consumption_fail")];

    public bool IsDone;

    /// <summary>The reason for a refusal: one of the words of <see cref="ChatRefusal"/>.</summary>
    public string Reason = "";
    public long ChatBanUntil;

    /// <summary>
    /// The player to whom the message was written. The writer's client shows it in the conversation with this player, the receiver's client
    /// in the one with the sender.
    /// </summary>
    public long ReceiverUserId;

    /// <summary>The message. If it was refused, the client puts it back into its field.</summary>
    public Message? Message;

    protected override void Fields(SocketKeys keys)
    {
        IsDone = keys.Success("success", IsDone);
        var reason = keys.Text("message", Array.Find(m_Reasons, known => known.Usual == Reason).Here ?? Reason, unless: "");
        reason = keys.Text("error", reason, unless: reason);
        Reason = Array.Find(m_Reasons, known => known.Here == reason).Usual ?? reason;
        ChatBanUntil = keys.Long("chatBanUntil", ChatBanUntil, unless: 0);
        ReceiverUserId = keys.Long("receiverUserId", ReceiverUserId, unless: 0);
        Message = keys.Record("privateChatMessageData", Message);
    }
}

public sealed class MarkPrivateChatAsRead : SocketRecord
{
    public long ReceiverUserId;

    protected override void Fields(SocketKeys keys) => ReceiverUserId = keys.Long("receiverUserId", ReceiverUserId);
}

/// <summary>Reasons why a chat message was refused.</summary>
public static class ChatRefusal
{
    public const string BANNED = "chat_banned";

    /// <summary>The receiver has muted the writer.</summary>
    public const string MUTED = "privatechat_muted";

    /// <summary>The player has no such sticker left, or doesn't own this short text or emoticon.</summary>
    public const string NOT_OWNED = "consumption_failed";

    /// <summary>The player writes more messages than <see cref="TalkPace"/> allows.</summary>
    public const string TOO_FAST = "too_fast";
}
