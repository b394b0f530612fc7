using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Chat;

/// <summary>Letters between two friends, over the social line.</summary>
public static class PrivateChatCommands
{
    /// <summary>Asks for all conversations, and brings them.</summary>
    public const string INIT = "privateChatInit";
    public const string SEND = "sendPrivateChatMessage";

    /// <summary>Brings a line to both sides, or gives it back to its writer and tells why it wasn't taken.</summary>
    public const string RECEIVED = "privateChatMessageReceived";
    public const string MARK_AS_READ = "markPrivateChatAsRead";
}

public sealed class PrivateChats : SocketRecord
{
    /// <summary>Server seconds; 0 for somebody who may write.</summary>
    public long ChatBanUntil;
    public List<PrivateChat> Chats = [];

    protected override void Fields(SocketKeys keys)
    {
        ChatBanUntil = keys.Long("chatBanUntil", ChatBanUntil);
        Chats = keys.List("collectionDataList", Chats);
    }
}

public sealed class PrivateChat : SocketRecord
{
    /// <summary>The other one in the conversation.</summary>
    public long ReceiverUserId;
    public long LastReadTimestamp;

    /// <summary>Oldest first.</summary>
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
    public bool IsDone;

    /// <summary>Why the line wasn't taken: one of the words of <see cref="ChatRefusal"/>.</summary>
    public string Reason = "";
    public long ChatBanUntil;

    /// <summary>Under whom the writer files it; the other one files it under the sender.</summary>
    public long ReceiverUserId;
    public Message? Message;

    protected override void Fields(SocketKeys keys)
    {
        IsDone = keys.Bool("success", IsDone);
        Reason = keys.Text("message", Reason, unless: "");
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

/// <summary>Why a line wasn't taken.</summary>
public static class ChatRefusal
{
    public const string BANNED = "chat_banned";

    /// <summary>The other one doesn't want to hear from the player.</summary>
    public const string MUTED = "privatechat_muted";

    /// <summary>The player has no such sticker left.</summary>
    public const string NOT_OWNED = "consumption_failed";

    /// <summary>The player says more than <see cref="TalkPace"/> lets pass.</summary>
    public const string TOO_FAST = "too_fast";
}
