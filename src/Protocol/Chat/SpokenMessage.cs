using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Chat;

/// <summary>A chat message that a player writes at a table or in a club.</summary>
public sealed class SpokenMessage : SocketRecord
{
    public Message Message = new();

    protected override void Fields(SocketKeys keys) => Message = keys.Record("message", Message) ?? new();
}

/// <summary>
/// A chat message at a table, sent to everybody there. If the message is refused, only its writer gets it back, with the reason.
/// </summary>
public class ChatMessage : SocketRecord
{
    public Message? Message;

    /// <summary>The reason for a refusal: one of the words of <see cref="ChatRefusal"/>. Otherwise empty.</summary>
    public string Reason = "";
    public long ChatBanUntil;

    protected sealed override void Fields(SocketKeys keys)
    {
        Reason = keys.Text("error", Reason, unless: "");
        ChatBanUntil = keys.Long("chatBanUntil", ChatBanUntil, unless: 0);
        // In its usual place, a refused message would count as said.
        Message = Reason.Length > 0 ? keys.Record("refused", Message) : Said(keys);
    }

    /// <summary>Reads or writes a message that isn't refused.</summary>
    protected virtual Message? Said(SocketKeys keys) => keys.Record("message", Message);
}

/// <summary>A chat message in a club. It isn't an object of its own: its fields belong directly to the payload.</summary>
public sealed class ClubMessage : ChatMessage
{
    protected override Message Said(SocketKeys keys) => keys.Among(Message ?? new());
}

/// <summary>What a player with an older client has said at a table. It is always an item.</summary>
public sealed class ItemSaid : SocketRecord
{
    public int ItemId = -1;
    public int UserId = -1;

    /// <summary>The kind of item: "Emoji", "ShortText" or "Sticker". Some clients write "SHORT_TEXT".</summary>
    public string ChatType = "";

    protected override void Fields(SocketKeys keys)
    {
        ItemId = keys.Int("itemId", ItemId);
        UserId = keys.Int("userId", UserId);
        ChatType = keys.Text("chatType", ChatType);
    }
}
