namespace Quillfern.Protocol.Sockets;

public enum SystemAction : short
{
    Handshake = 0,
    Login = 1,
    Logout = 2,
    JoinRoom = 4,
    GenericMessage = 7,
    LeaveRoom = 14,
    ManualDisconnection = 26,
    Ping = 29,
    BuddyList = 200,
    BuddyAdded = 201,
    BuddyRemoved = 203,
    BuddyVariables = 204,
    BuddyOnline = 205,
    UserEntersRoom = 1000,
    UserCount = 1001,
    UserGone = 1002,
    RoomRemoved = 1003,
    UserLeavesRoom = 1004,
    Disconnection = 1005,
}

/// <summary>The outer layer of every message. It says whether the message is for the system or for the game.</summary>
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
