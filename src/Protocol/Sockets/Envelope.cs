namespace Quillfern.Protocol.Sockets;

/// <summary>The actions of messages about the connection itself. Those without a comment have no fields, or are never used here.</summary>
public enum SystemAction : short
{
    /// <summary>A <see cref="HandshakeRequest"/>, and its <see cref="HandshakeAnswer"/>. A refusal has only a short "ec".</summary>
    Handshake = 0,

    /// <summary>A <see cref="LoginRequest"/>, and its <see cref="LoginAnswer"/>.</summary>
    Login = 1,
    Logout = 2,

    /// <summary>The server has put the client into a room: see <see cref="RoomEntry.ToJoined"/>.</summary>
    JoinRoom = 4,

    /// <summary>A <see cref="BuddyMessage"/>. Other kinds of messages from player to player aren't used.</summary>
    GenericMessage = 7,

    /// <summary>"r" is the room, an int.</summary>
    LeaveRoom = 14,
    ManualDisconnection = 26,
    Ping = 29,

    /// <summary>This and the following actions are about the buddy list: see <see cref="Buddy"/>.</summary>
    BuddyList = 200,
    BuddyAdded = 201,
    BuddyRemoved = 203,
    BuddyVariables = 204,
    BuddyOnline = 205,

    /// <summary>
    /// "r" is the room, an int, and "u" the user: an array of id, name, privilege and player id (both short), and an array of variables.
    /// </summary>
    UserEntersRoom = 1000,
    UserCount = 1001,

    /// <summary>"u" is the user's id, an int.</summary>
    UserGone = 1002,

    /// <summary>"r" is the room, an int.</summary>
    RoomRemoved = 1003,

    /// <summary>"r" is the room and "u" the user's id, both ints.</summary>
    UserLeavesRoom = 1004,

    /// <summary>The server closes the connection. "dr", a byte, is the reason: 0 idle, 1 kicked, 2 banned, 3 unknown.</summary>
    Disconnection = 1005,
}

/// <summary>
/// The outer layer of every message: an object with the members "c" (whether the message is for the system or for the game), "a" (the action)
/// and "p" (the payload).
/// </summary>
public abstract record Envelope
{
    private const sbyte SYSTEM = 0;
    private const sbyte EXTENSION = 1;
    private const short EXTENSION_CALL = 13;

    public SocketObject ToSocketObject()
    {
        var (controller, action, payload) = this switch
        {
            SystemMessage system => (SYSTEM, (short)system.Action, system.Payload),
            BuddyMessage message => (SYSTEM, (short)SystemAction.GenericMessage, message.ToPayload()),
            ExtensionMessage call => (EXTENSION, EXTENSION_CALL, new SocketObject
            {
                ["c"] = call.Command,
                ["r"] = call.Room,
                ["p"] = call.Payload,
            }),
            _ => throw new NotSupportedException(),
        };
        return new SocketObject { ["c"] = controller, ["a"] = action, ["p"] = payload };
    }

    public static Envelope Read(SocketObject message)
    {
        var payload = message.Object("p") ?? [];
        return (message.Byte("c", -1), message.Short("a", -1)) switch
        {
            (SYSTEM, (short)SystemAction.GenericMessage) when BuddyMessage.Of(payload) is { } said => said,
            (SYSTEM, var action) => new SystemMessage((SystemAction)action, payload),
            (EXTENSION, EXTENSION_CALL) =>
                new ExtensionMessage(payload.Text("c"), payload.Object("p") ?? [], payload.Int("r", ExtensionMessage.ZONE)),
            var (controller, action) => throw new SocketDataException($"Action {action} of controller {controller} has no handler."),
        };
    }
}

/// <summary>A message about the connection itself.</summary>
public sealed record SystemMessage(SystemAction Action, SocketObject Payload) : Envelope;

/// <summary>A message from one player to a friend in their buddy list. The server also sends it back to its sender.</summary>
/// <param name="Text">Says what the message is about.</param>
public sealed record BuddyMessage(string Text, SocketObject Data) : Envelope
{
    private const sbyte BUDDY = 5;

    /// <summary>The <see cref="Buddy.Id"/> of the friend; 0 in messages from the server.</summary>
    public int Receiver { get; init; }

    /// <summary>The <see cref="Buddy.Id"/> of the player who has written the message; 0 in messages to the server.</summary>
    public int Sender { get; init; }

    internal static BuddyMessage? Of(SocketObject payload) => payload.Byte("t") != BUDDY ? null
        : new(payload.Text("m"), payload.Object("p") ?? []) { Receiver = payload.Int("rc"), Sender = payload.Int("u") };

    internal SocketObject ToPayload() => new()
    {
        ["t"] = BUDDY,
        [Sender == 0 ? "rc" : "u"] = Sender == 0 ? Receiver : Sender,
        ["m"] = Text,
        ["p"] = Data,
    };
}

/// <summary>A command of the game, to a room or to the zone.</summary>
public sealed record ExtensionMessage(string Command, SocketObject Payload, int Room = ExtensionMessage.ZONE) : Envelope
{
    public const int ZONE = -1;
}
