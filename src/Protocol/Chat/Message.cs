using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Chat;

public enum MessageType
{
    /// <summary>Written by a player.</summary>
    Free,

    /// <summary>A thing of the catalogue, like the two that follow; its number is the value.</summary>
    ShortText,
    Emoticon,
    Sticker,

    /// <summary>From here on the server tells what has happened in a club. Who has done it is the sender, the rest stands in the arguments.</summary>
    PlayerKicked = 6,
    PlayerLeft = 7,
    PlayerRejected = 8,
    PlayerAccepted = 9,
    PlayerPromoted = 10,
    PlayerDemoted = 11,
    PlayerJoined = 12,

    /// <summary>The sender would like to become a member.</summary>
    RequestJoin = 13,
    ChangedRequirements = 14,

    /// <summary>The sender calls everybody to his table.</summary>
    JoinTable = 16,
    GoodHandWon = 17,

    /// <summary>The sender's own chest is of a better metal now.</summary>
    TierUpgrade = 20,

    /// <summary>By the sender's points everybody's chest is larger now.</summary>
    CommunityChestUnlocked = 24,
    BadgeUpdated = 26,

    /// <summary>The sender has done most in the week that is over.</summary>
    CommunityChallengeMVP = 30,
    CommunityChallengeStarted = 31,
    CommunityChallengeEnded = 32,
}

/// <summary>Something that somebody says, in whichever conversation.</summary>
public sealed class Message : SocketRecord
{
    public string Value = "";
    public MessageType Type;

    /// <summary>Set by the server, like the time.</summary>
    public long Sender;

    /// <summary>Server seconds.</summary>
    public long Timestamp;

    /// <summary>What else belongs to it, as texts.</summary>
    public SocketObject Args = [];

    public Message() { }
    public Message(string value, MessageType type) => (Value, Type) = (value, type);

    /// <summary>The thing that it shows; 0 for free text.</summary>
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
