using System.Collections.Concurrent;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Net.Socket;

/// <summary>
/// A client of one socket server. The network side only queues what happens; events are raised, in order, while <see cref="ProcessEvents"/>
/// runs on the game thread, and the client's state changes with them. Cheap until it connects.
/// </summary>
public sealed class SocketClient
{
    private readonly ConcurrentQueue<(SocketLink From, LinkNews News)> m_News = new();
    private readonly Dictionary<string, RoomEntry> m_Rooms = [];
    private SocketLink? m_Link;
    private string? m_Farewell;

    public event Action? Connected;

    /// <summary>With the reason. Every attempt to connect ends in this or in <see cref="Connected"/>.</summary>
    public event Action<string>? ConnectionFailed;

    /// <summary>With the reason: "idle" when the server has heard nothing for too long.</summary>
    public event Action<string>? ConnectionLost;
    public event Action? LoggedIn;
    public event Action<LoginRefusal>? LoginRefused;
    public event Action<RoomEntry>? RoomJoined;
    public event Action<string, SocketObject>? ExtensionResponse;

    public bool IsConnected { get; private set; }

    /// <summary>Returns at once.</summary>
    public void Connect(string host, int port)
    {
        if (m_Link is not null) throw new InvalidOperationException("This client is connected or connecting already.");
        m_Link = new SocketLink(host, port, (link, news) => m_News.Enqueue((link, news)));
        m_Link.Open();
    }

    /// <summary>Ends the connection, if there is one. What was sent before still goes out; nothing is raised any more.</summary>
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
    }

    public RoomEntry? Room(string name) => m_Rooms.GetValueOrDefault(name);

    public void LogIn(string zone, SocketObject parameters) =>
        Send(new SystemMessage(SystemAction.Login, new LoginRequest { Zone = zone, Parameters = parameters }.ToSocketObject()));

    /// <summary>Without a room the request goes to the zone. Without a connection it is lost.</summary>
    public void SendExtension(string command, SocketObject payload, RoomEntry? room = null) =>
        Send(new ExtensionMessage(command, payload, room?.Id ?? ExtensionMessage.ZONE));

    /// <summary>Raises the events of everything that has happened until now. Listeners may do anything to this client meanwhile.</summary>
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
                if (answer.Refusal == LoginRefusal.None) LoggedIn.Raise();
                else LoginRefused.Raise(answer.Refusal);
                break;
            case SystemAction.JoinRoom:
                var room = RoomEntry.Read(message.Payload["r"]);
                m_Rooms[room.Name] = room;
                RoomJoined.Raise(room);
                break;
            case SystemAction.RoomRemoved:
                var id = message.Payload.Int("r");
                if (m_Rooms.Values.FirstOrDefault(known => known.Id == id) is { } removed) m_Rooms.Remove(removed.Name);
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
