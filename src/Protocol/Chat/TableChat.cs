using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Chat;

/// <summary>Talk at a table, over its own line.</summary>
public static class TableChatCommands
{
    public const string SEND = "sendPokerTableMessage";
    public const string RECEIVED = "onSendPokerTableMessage";
}

public sealed class SendTableMessage : SocketRecord
{
    public Message Message = new();

    protected override void Fields(SocketKeys keys) => Message = keys.Record("message", Message) ?? new();
}

/// <summary>Comes to everybody at the table; a refusal, without a message, to the writer only.</summary>
public sealed class TableMessage : SocketRecord
{
    public Message? Message;

    /// <summary>One of the words of <see cref="ChatRefusal"/>.</summary>
    public string Reason = "";
    public long ChatBanUntil;

    protected override void Fields(SocketKeys keys)
    {
        Message = keys.Record("message", Message);
        Reason = keys.Text("error", Reason, unless: "");
        ChatBanUntil = keys.Long("chatBanUntil", ChatBanUntil, unless: 0);
    }
}
