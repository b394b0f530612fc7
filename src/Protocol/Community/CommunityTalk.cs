using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Community;

/// <summary>What the arguments of the club's own lines are called.</summary>
public static class TalkArguments
{
    /// <summary>By which a line is taken back.</summary>
    public const string ID = "zMessageId";

    public const string SENDER = "senderName";
    public const string RECEIVER = "receiverName";
    public const string RANK = "newRank";
    public const string GAME = "gameId";
    public const string LOCATION = "locationId";
    public const string HAND = "handType";
    public const string CHIPS = "chips";

    /// <summary>The metal or the size that has been reached.</summary>
    public const string TIER = "languageKeyTierName";
    public const string LEVEL = "title";
}

public sealed class SendCommunityMessage : SocketRecord
{
    public Message Message = new();

    protected override void Fields(SocketKeys keys) => Message = keys.Record("message", Message) ?? new();
}

/// <summary>A line to all members, or to its writer why it wasn't taken.</summary>
public sealed class CommunityMessage : SocketRecord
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

public sealed class CommunityLineRemoved : SocketRecord
{
    public string Id = "";

    protected override void Fields(SocketKeys keys) => Id = keys.Text(TalkArguments.ID, Id);
}

/// <summary>Calls all members to a table where the player sits.</summary>
public sealed class CallMembersToTable : SocketRecord
{
    public int GameId;

    protected override void Fields(SocketKeys keys) => GameId = keys.Int(TalkArguments.GAME, GameId);
}
