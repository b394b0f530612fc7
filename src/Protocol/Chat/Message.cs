using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Chat;

public enum MessageType
{
    /// <summary>A text that a player has written.</summary>
    Free,

    /// <summary>An item whose number is the value, like the next two.</summary>
    ShortText,
    Emoticon,
    Sticker,

    /// <summary>
    /// From here on, lines of the server about what has happened in a club. The sender is the player who has done it, everything else is in
    /// the arguments.
    /// </summary>
    PlayerKicked = 6,
    PlayerLeft = 7,
    PlayerRejected = 8,
    PlayerAccepted = 9,
    PlayerPromoted = 10,
    PlayerDemoted = 11,
    PlayerJoined = 12,

    /// <summary>The sender would like to join the club.</summary>
    RequestJoin = 13,
    ChangedRequirements = 14,

    /// <summary>The sender invites all members to their table.</summary>
    JoinTable = 16,
    GoodHandWon = 17,

    /// <summary>The sender's own chest is now of a better metal.</summary>
    TierUpgrade = 20,

    /// <summary>The sender's points have made everybody's chest larger.</summary>
    CommunityChestUnlocked = 24,
    BadgeUpdated = 26,

    /// <summary>The sender has earned the most points in the week that is over.</summary>
    CommunityChallengeMVP = 30,
    CommunityChallengeStarted = 31,
    CommunityChallengeEnded = 32,
}

/// <summary>A line of any conversation.</summary>
public sealed class Message : SocketRecord
{
    public string Value = "";
    public MessageType Type;

    /// <summary>The number of the player who has written the line. Filled in by the server, like the time.</summary>
    public long Sender;

    /// <summary>Server seconds.</summary>
    public long Timestamp;

    /// <summary>More about the line, as texts. For lines of the server, see <see cref="Protocol.Community.TalkArguments"/>.</summary>
    public SocketObject Args = [];

    public Message() { }
    public Message(string value, MessageType type) => (Value, Type) = (value, type);

    /// <summary>The item that the line shows; 0 for free text.</summary>
    public int ItemId => Type != MessageType.Free && int.TryParse(Value, out var id) ? id : 0;

    protected override void Fields(SocketKeys keys)
    {
        Value = keys.Text("value", Value);
        Type = (MessageType)keys.Int("type", (int)Type);
        Sender = keys.Long("sender", Sender, unless: 0);
        Timestamp = keys.Long("timestamp", Timestamp, unless: 0);
        Args = keys.Object("args", Args);
    }
}
