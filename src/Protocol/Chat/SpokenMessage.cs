using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Chat;

/// <summary>Said aloud at a table or in a club.</summary>
public sealed class SpokenMessage : SocketRecord
{
    public Message Message = new();

    protected override void Fields(SocketKeys keys) => Message = keys.Record("message", Message) ?? new();
}

/// <summary>Comes to everybody who may hear it; one that isn't taken goes back to the writer only, with the reason.</summary>
public sealed class HeardMessage : SocketRecord
{
    public Message? Message;

    /// <summary>One of the words of <see cref="ChatRefusal"/>; empty for what is heard.</summary>
    public string Reason = "";
    public long ChatBanUntil;

    protected override void Fields(SocketKeys keys)
    {
        Message = keys.Record("message", Message);
        Reason = keys.Text("error", Reason, unless: "");
        ChatBanUntil = keys.Long("chatBanUntil", ChatBanUntil, unless: 0);
    }
}
