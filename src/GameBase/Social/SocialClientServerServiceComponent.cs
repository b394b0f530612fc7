using Quillfern.Engine;
using Quillfern.GameBase.Net.Socket;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Social;

/// <summary>
/// A connection to the social server. Unlike a connection to a table, it is ready when the server has accepted the player. The only room is
/// that of the player's club, which they enter later.
/// </summary>
public sealed class SocialClientServerServiceComponent : BaseClientServerServiceComponent
{
    private const double BETWEEN_ROOM_PINGS = 45;

    private string m_ClubRoom = "";
    private double m_LastRoomPing = double.NegativeInfinity;

    public SocialClientServerServiceComponent() => Zone = SocialCommands.ZONE;

    /// <summary>The player's friends. The list is kept for the next connection, until the server sends it again.</summary>
    public BuddyList Buddies { get; init; } = new();

    /// <summary>Raised with the user id of a friend who was added to the buddy list, changed there, or removed from it.</summary>
    public event Action<int>? OnBuddyUpdated;

    /// <summary>Raised with each message that a friend sends to the player.</summary>
    public event Action<Buddy, BuddyMessage>? OnBuddyMessage;

    /// <summary>Raised when the server has accepted the player, so that requests can be sent.</summary>
    public event Action? OnServerJoined;

    /// <summary>Raised with the name and content of each message that this class doesn't handle itself.</summary>
    public event Action<string, SocketObject>? OnCommand;

    protected override string Title => "The social connection";
    protected override float DisconnectAfterSeconds => 20;

    /// <summary>
    /// Social servers may send a message, or a part of it, as JSON text, and its numbers with any type. The common message about an error is
    /// always JSON text, which is read later.
    /// </summary>
    protected override SocketObject Unpack(string command, SocketObject payload)
    {
        if (command == TableCommands.ON_ERROR) return payload;
        var message = payload.WithLooseNumbers();
        if (payload.Contains(JSON))
            foreach (var (key, value) in SocketObject.FromJson(payload.Text(JSON))) message[key] = value;
        return message;
    }

    /// <summary>Overridden to request no room: after the log-in, the server sends the next message without being asked.</summary>
    protected override void HandleLogin() { }

    protected override void HandleRoom(RoomEntry room) => m_ClubRoom = room.Name;

    protected override void HandleBuddies(SystemMessage change)
    {
        foreach (var buddy in Buddies.Apply(change)) OnBuddyUpdated.Raise(buddy.UserId);
    }

    protected override void HandleBuddyMessage(BuddyMessage message)
    {
        // The server also sends back the player's own messages, which aren't from a buddy.
        if (Buddies.Find(message.Sender) is { } sender) OnBuddyMessage.Raise(sender, message);
    }

    /// <summary>Sends an invitation to a table as a message to the friend, and everything else as a request to the server.</summary>
    protected override void SendAtOnce(SocketObject payload, string request)
    {
        if (request != FriendEvents.GAME_INVITE) base.SendAtOnce(payload, request);
        else SendToBuddy(new(request, payload) { Receiver = Buddies.Find($"{payload.Int("recipient")}")?.Id ?? Buddy.OFFLINE });
    }

    protected override RoomEntry? RoomFor(string request) => CommunityCommands.InRoom.Contains(request) ? FindRoom(m_ClubRoom) : null;

    /// <summary>Pings the club's room less often than the server.</summary>
    protected override void InvokePublicPing()
    {
        if (FindRoom(m_ClubRoom) is not { } room || Stage.Current.Time.Real - m_LastRoomPing <= BETWEEN_ROOM_PINGS) return;
        m_LastRoomPing = Stage.Current.Time.Real;
        Ping(room);
    }

    protected override bool OnExtensionResponse(string command, SocketObject payload)
    {
        if (base.OnExtensionResponse(command, payload)) return true;
        switch (command)
        {
            case SocialCommands.ON_ZONE_JOINED:
                SendAtOnce([], SocialCommands.JOIN_SERVER);
                Enter();
                break;
            case SocialCommands.ON_SERVER_JOINED:
                Arrived();
                OnServerJoined.Raise();
                break;
            default:
                OnCommand.Raise(command, payload);
                break;
        }
        // A server may already say who is online when the player joins it, or their club.
        if (command != PlayerStatusUpdate.NAME && payload.Contains(PlayerStatusUpdate.USERS)) OnCommand.Raise(PlayerStatusUpdate.NAME, payload);
        return true;
    }
}
