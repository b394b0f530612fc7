using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Chat;

public enum MessageType
{
    /// <summary>A text that a player has written.</summary>
    Free,

    /// <summary>A short text that is an item. For this type and the next two, the message's value is the number of the item.</summary>
    ShortText,
    Emoticon,
    Sticker,

    /// <summary>
    /// This and the following types are messages from the server about events in a club. The sender is the player who has caused the event,
    /// or 0 if nobody has. All details are in the arguments.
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

    /// <summary>The sender has overtaken the member who had the most points this week.</summary>
    MVPChanged = 15,

    /// <summary>The sender invites all members to their table.</summary>
    JoinTable = 16,
    GoodHandWon = 17,

    /// <summary>A new week has begun, in an older form.</summary>
    Challenge = 19,

    /// <summary>The sender has reached a better metal for their own chest.</summary>
    TierUpgrade = 20,

    /// <summary>The sender's points have made the chests of all members larger.</summary>
    CommunityChestUnlocked = 24,
    BadgeUpdated = 26,

    /// <summary>A mission of the whole club has begun. This type and the following ones about missions and jail are never sent by this server.</summary>
    CommunityMissionActivated = 21,
    CommunityMissionCompleted = 22,
    CommunityMissionFailed = 23,
    CommunityMissionDeleted = 25,
    CommunitySentToJail = 27,
    CommunityReleasedFromJail = 28,
    CommunityJailMissionTimeExpired = 29,
    CommunityOutOfJailCardUsed = 33,

    /// <summary>The sender has earned the most points of all members in the last week.</summary>
    CommunityChallengeMVP = 30,
    CommunityChallengeStarted = 31,
    CommunityChallengeEnded = 32,
}

/// <summary>A message in the chat of a table, a club or two friends.</summary>
public sealed class Message : SocketRecord
{
    public string Value = "";
    public MessageType Type;

    /// <summary>The number of the player who has written the message. The server fills in this number and the time.</summary>
    public long Sender;

    /// <summary>When the message was written, in server seconds.</summary>
    public long Timestamp;

    /// <summary>
    /// Further data about the message, as texts. For messages from the server, see <see cref="Protocol.Community.TalkArguments"/>.
    /// </summary>
    public SocketObject Args = [];

    public Message() { }
    public Message(string value, MessageType type) => (Value, Type) = (value, type);

    /// <summary>The item that the message shows; 0 for free text.</summary>
    public int ItemId => Type != MessageType.Free && int.TryParse(Value, out var id) ? id : 0;

    /// <summary>Whether the sender has written the message, and not the server in the sender's name.</summary>
    public bool IsWritten => Type <= MessageType.Sticker;

    protected override void Fields(SocketKeys keys)
    {
        Value = keys.Text("value", Value);
        Type = (MessageType)keys.Int("type", (int)Type);
        Sender = keys.Long("sender", Sender, unless: 0);
        Timestamp = keys.Long("timestamp", Timestamp, unless: 0);
        Args = keys.Object("args", Args);
        if (Args.All(static argument => argument.Value.Type == WireType.Text)) return;
        // Some servers write numbers as they are.
        var texts = new SocketObject();
        foreach (var (name, value) in JsonText.Parse(Args.ToJson()).Flatten()) texts[name] = value;
        Args = texts;
    }
}
