using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Quillfern.Protocol.Sockets;
using Quillfern.Shared.Players;

namespace Quillfern.Game.Tests.Support;

/// <summary>A socket server that answers as the test tells it, on a loopback address of its own.</summary>
public sealed class ScriptedServer : IDisposable
{
    private readonly TcpListener m_Listener;
    private readonly ConcurrentBag<TcpClient> m_Clients = [];

    public ScriptedServer()
    {
        Address = OwnAddress.New();
        m_Listener = new TcpListener(IPAddress.Parse(Address), 9933);
        m_Listener.Start();
        _ = Accept();
    }

    public string Address { get; }

    /// <summary>Called for every message, on a thread of the server.</summary>
    public Action<ScriptedServer, Envelope> Answer { get; set; } = (server, message) => server.LetIn(message);

    public ConcurrentQueue<ExtensionMessage> Received { get; } = [];
    public int Connections => m_Clients.Count;

    /// <summary>Answers the handshake, the log-in and the request to join a room, so that the player gets into room 501.</summary>
    public void LetIn(Envelope message)
    {
        switch (message)
        {
            case SystemMessage { Action: SystemAction.Handshake }:
                Send(new SystemMessage(SystemAction.Handshake, new HandshakeAnswer { SessionToken = "s" }.ToSocketObject()));
                break;
            case SystemMessage { Action: SystemAction.Login }:
                Send(new SystemMessage(SystemAction.Login, new LoginAnswer { User = "1", Zone = "Pokerzone" }.ToSocketObject()));
                break;
            case ExtensionMessage { Command: "joinRoom" }:
                Send(new RoomEntry(7, "501").ToJoined());
                Send("onRoomJoined", new SocketObject { ["serverTime"] = 1_000_000.0 });
                break;
        }
    }

    public void Send(string command, SocketObject payload, string room = "501")
    {
        payload["sourceRoom"] = room;
        Send(new ExtensionMessage(command, payload, 7));
    }

    public void Send(Envelope message) => Write(Frame.Write(message.ToSocketObject(), 1024));

    public void Write(byte[] bytes)
    {
        foreach (var client in m_Clients.Where(client => client.Connected)) client.GetStream().Write(bytes);
    }

    public void Cut()
    {
        foreach (var client in m_Clients) client.Close();
    }

    public void Dispose()
    {
        m_Listener.Stop();
        Cut();
    }

    private async Task Accept()
    {
        try
        {
            while (true) _ = Listen(await m_Listener.AcceptTcpClientAsync());
        }
        catch (Exception fault) when (fault is SocketException or ObjectDisposedException)
        {
            // The test has ended and closed the socket.
        }
    }

    private async Task Listen(TcpClient client)
    {
        m_Clients.Add(client);
        // The system would otherwise hold back the second of two messages for a moment that the test's clock doesn't know.
        client.NoDelay = true;
        var frames = new FrameReader();
        var bytes = new byte[4096];
        try
        {
            while (await client.GetStream().ReadAsync(bytes) is > 0 and var count)
            {
                frames.Append(bytes.AsSpan(0, count));
                while (frames.TryRead(out var found))
                {
                    var message = Envelope.Read(found);
                    if (message is ExtensionMessage call) Received.Enqueue(call);
                    Answer(this, message);
                }
            }
        }
        catch (Exception fault) when (fault is IOException or InvalidOperationException)
        {
            // The test or the client has closed the connection.
        }
        client.Close();
    }
}
