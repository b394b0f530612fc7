using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Chat;

/// <summary>Said aloud at a table or in a club.</summary>
public sealed class SpokenMessage : SocketRecord
{
    public Message Message = new();

    protected override void Fields(SocketKeys keys) => Message = keys.Record("message", Message) ?? new();
}

/// <summary>Comes to everybody who may hear it; a refusal, without a message, to the writer only.</summary>
public sealed class HeardMessage : SocketRecord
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
