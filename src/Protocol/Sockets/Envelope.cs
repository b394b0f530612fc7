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
            (SYSTEM, var action) => new SystemMessage((SystemAction)action, payload),
            (EXTENSION, EXTENSION_CALL) =>
                new ExtensionMessage(payload.Text("c"), payload.Object("p") ?? [], payload.Int("r", ExtensionMessage.ZONE)),
            var (controller, action) => throw new SocketDataException($"Action {action} of controller {controller} has no handler."),
        };
    }
}

/// <summary>A message about the connection itself.</summary>
public sealed record SystemMessage(SystemAction Action, SocketObject Payload) : Envelope;

/// <summary>A command of the game, to a room or to the zone.</summary>
public sealed record ExtensionMessage(string Command, SocketObject Payload, int Room = ExtensionMessage.ZONE) : Envelope
{
    public const int ZONE = -1;
}
