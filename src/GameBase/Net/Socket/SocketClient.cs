using System.Collections.Concurrent;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Sockets;

namespace Quillfern.GameBase.Net.Socket;

/// <summary>
/// A client of one socket server. Network threads only queue what happens. <see cref="ProcessEvents"/> then changes the client's state and
/// raises the events, in order and on the game thread.
/// </summary>
public sealed class SocketClient
{
    private readonly ConcurrentQueue<(SocketLink From, LinkNews News)> m_News = new();
    private readonly Dictionary<string, RoomEntry> m_Rooms = [];
    private SocketLink? m_Link;
    private string? m_Farewell;
    private int m_UserId;

    public event Action? Connected;

    /// <summary>
    /// Raised with the reason if the server can't be reached. Every attempt to connect ends with this event or with
    /// <see cref="Connected"/>, unless <see cref="Disconnect"/> ends it.
    /// </summary>
    public event Action<string>? ConnectionFailed;

    /// <summary>
    /// Raised with the reason when the connection has been lost. The reason is "idle" if the server has received nothing for too long.
    /// </summary>
    public event Action<string>? ConnectionLost;
    public event Action? LoggedIn;
    public event Action<LoginRefusal>? LoginRefused;
    public event Action<RoomEntry>? RoomJoined;
    public event Action<string, SocketObject>? ExtensionResponse;

    /// <summary>Raised with each message that contains the buddy list or a change in it.</summary>
    public event Action<SystemMessage>? BuddiesChanged;

    /// <summary>Raised with each message from a buddy, and with the player's own messages to buddies, which the server sends back.</summary>
    public event Action<BuddyMessage>? BuddyHasWritten;

    public bool IsConnected { get; private set; }

    /// <inheritdoc cref="NumberedRequest.KNOWN"/>
    public bool KnowsNumbers { get; private set; }

    /// <summary>Starts to connect, and returns immediately.</summary>
    public void Connect(string host, int port)
    {
        if (m_Link is not null) throw new InvalidOperationException("This client is connected or connecting already.");
        m_Link = new SocketLink(host, port, Stage.Current.Host.Time, (link, news) => m_News.Enqueue((link, news)));
        m_Link.Open();
    }

    /// <summary>Ends the connection, if there is one. Messages that were sent before still go out. No more events are raised.</summary>
    public void Disconnect()
    {
        m_Link?.Close();
        Reset();
    }

    public void RemoveAllListeners()
    {
        (Connected, LoggedIn) = (null, null);
        (ConnectionFailed, ConnectionLost, LoginRefused) = (null, null, null);
        (RoomJoined, ExtensionResponse) = (null, null);
        (BuddiesChanged, BuddyHasWritten) = (null, null);
    }

    public RoomEntry? Room(string name) => m_Rooms.GetValueOrDefault(name);

    public void LogIn(string zone, SocketObject parameters) =>
        Send(new SystemMessage(SystemAction.Login, new LoginRequest { Zone = zone, Parameters = parameters }.ToSocketObject()));

    /// <summary>
    /// Sends a request to a room, or to the zone if <paramref name="room"/> is null. Without a connection, the request is lost.
    /// </summary>
    public void SendExtension(string command, SocketObject payload, RoomEntry? room = null) =>
        Send(new ExtensionMessage(command, payload, room?.Id ?? ExtensionMessage.ZONE));

    /// <summary>Sends a message to a buddy. Without a connection, the message is lost.</summary>
    public void SendToBuddy(BuddyMessage message) => Send(message);

    /// <summary>Raises the events of everything that has happened until now. Listeners may call any method of this client.</summary>
    public void ProcessEvents()
    {
        for (var left = m_News.Count; left > 0 && m_News.TryDequeue(out var item); left--)
        {
            if (item.From != m_Link) continue;
            try
            {
                Handle(item.News);
            }
            catch (SocketDataException fault)
            {
                Log.Error("A message of the server can't be read.", fault);
            }
        }
    }

    private void Send(Envelope message)
    {
        if (IsConnected) m_Link?.Send(message);
    }

    private void Handle(LinkNews news)
    {
        switch (news)
        {
            case LinkNews.Opened:
                IsConnected = true;
                Connected.Raise();
                break;
            case LinkNews.Closed closed:
                Close(closed.Reason);
                break;
            case LinkNews.Received received:
                var message = Envelope.Read(received.Message);
                if (message is ExtensionMessage call) ExtensionResponse.Raise(call.Command, call.Payload);
                else if (message is BuddyMessage said) BuddyHasWritten.Raise(said);
                else if (message is SystemMessage system) Handle(system);
                break;
        }
    }

    private void Handle(SystemMessage message)
    {
        switch (message.Action)
        {
            case SystemAction.Login:
                var answer = SocketRecord.Read<LoginAnswer>(message.Payload);
                (m_UserId, KnowsNumbers) = (answer.Id, answer.KnowsNumbers);
                if (answer.Refusal == LoginRefusal.None) LoggedIn.Raise();
                else LoginRefused.Raise(answer.Refusal);
                break;
            case SystemAction.JoinRoom:
                var room = RoomEntry.Read(message.Payload["r"]);
                m_Rooms[room.Name] = room;
                RoomJoined.Raise(room);
                break;
            case SystemAction.RoomRemoved:
            case SystemAction.UserLeavesRoom when message.Payload.Int("u") == m_UserId:
                var id = message.Payload.Int("r");
                if (m_Rooms.Values.FirstOrDefault(known => known.Id == id) is { } removed) m_Rooms.Remove(removed.Name);
                break;
            case >= SystemAction.BuddyList and <= SystemAction.BuddyOnline:
                BuddiesChanged.Raise(message);
                break;
            case SystemAction.Disconnection:
                m_Farewell = message.Payload.Byte("dr") switch { 0 => "idle", 1 => "kick", 2 => "ban", _ => "unknown" };
                break;
        }
    }

    private void Close(string reason)
    {
        var (wasConnected, farewell) = (IsConnected, m_Farewell);
        Reset();
        if (wasConnected) ConnectionLost.Raise(farewell ?? reason);
        else ConnectionFailed.Raise(reason);
    }

    private void Reset()
    {
        (m_Link, m_Farewell, IsConnected) = (null, null, false);
        m_Rooms.Clear();
    }
}
