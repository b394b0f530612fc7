using System.Net;
using System.Net.Sockets;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;

namespace Quillfern.Server.Sockets;

/// <summary>Handles the messages of one connection. Called on the game loop.</summary>
public interface ISocketClient
{
    void Receive(Envelope message);

    void Lost();
}

/// <summary>Accepts connections and reads each one separately, so that a bad client harms nobody but itself.</summary>
public sealed class SocketFront(GameLoop loop, ServerClock clock, Func<Connection, ISocketClient> answer, IOutgoingFilter? filter, ILogger log) : IDisposable
{
    private const sbyte IDLE = 0;

    /// <summary>
    /// The most connections without a log-in. If there are more, the oldest is closed: normal clients log in immediately, so it's probably
    /// none of theirs.
    /// </summary>
    private const int MOST_STRANGERS = 200;

    private readonly CancellationTokenSource m_Stop = new();
    private readonly List<Connection> m_Open = [];
    private TcpListener? m_Listener;

    /// <summary>How long a client may take for a whole message after the log-in.</summary>
    public TimeSpan Patience { get; init; } = ServerOptions.UsualPatience;

    /// <summary>How long a client may take for a whole message before the log-in.</summary>
    public TimeSpan PatienceWithStrangers { get; init; } = TimeSpan.FromSeconds(8);

    /// <summary>The most connections of players. Any further one is closed immediately.</summary>
    public int MostConnections { get; init; } = ServerOptions.USUAL_CONNECTIONS;

    public void Start(IPEndPoint place)
    {
        m_Listener = new(place);
        m_Listener.Start();
        _ = Accept(m_Listener);
    }

    /// <summary>Closes all connections immediately.</summary>
    public void Dispose()
    {
        m_Stop.Cancel();
        m_Listener?.Dispose();
    }

    private async Task Accept(TcpListener listener)
    {
        while (!m_Stop.IsCancellationRequested)
        {
            try
            {
                var socket = await listener.AcceptSocketAsync(m_Stop.Token);
                socket.NoDelay = true;
                _ = Serve(socket);
            }
            catch (Exception fault) when (fault is OperationCanceledException or ObjectDisposedException) { }
            catch (SocketException fault)
            {
                log.LogWarning("A connection was refused: {Why}", fault.Message);
                await clock.Pause(TimeSpan.FromSeconds(0.1));
            }
        }
    }

    private async Task Serve(Socket socket)
    {
        try
        {
            using var connection = new Connection(socket, PatienceWithStrangers, Patience, clock, filter);
            if (TryAdmit(connection)) await Answer(connection);
            lock (m_Open) m_Open.Remove(connection);
        }
        catch (SocketException fault)
        {
            // The connection was gone before its address could be read.
            log.LogInformation("A connection ended at once: {Why}", fault.Message);
        }
        finally
        {
            socket.Dispose();
        }
    }

    private bool TryAdmit(Connection connection)
    {
        lock (m_Open)
        {
            Connection[] strangers = [.. m_Open.Where(static open => open.PlayerId == 0)];
            if (m_Open.Count - strangers.Length >= MostConnections) return false;
            if (strangers.Length >= MOST_STRANGERS)
            {
                strangers[0].Cut();
                m_Open.Remove(strangers[0]);
            }
            m_Open.Add(connection);
            return true;
        }
    }

    private async Task Answer(Connection connection)
    {
        var client = answer(connection);
        var writing = Write(connection);
        await Guard(connection, Listen(connection, client));
        loop.Post(client.Lost);
        if (connection.IsStuck) log.LogWarning("{Peer} is disconnected: it receives no messages", connection.Peer);
        connection.Close();
        await Task.WhenAny(writing, clock.Pause(TimeSpan.FromSeconds(1)));
    }

    /// <summary>Sends messages until the connection ends. If one can't be sent, the connection ends, too, so that the client connects again.</summary>
    private async Task Write(Connection connection)
    {
        await Guard(connection, connection.Write(m_Stop.Token));
        connection.Cut();
    }

    private async Task Listen(Connection connection, ISocketClient client)
    {
        // The next message is read only when this one has been handled, so that nobody can flood the game.
        await foreach (var message in connection.Read(m_Stop.Token)) await loop.Run(() => client.Receive(message));
    }

    private async Task Guard(Connection connection, Task work)
    {
        try
        {
            await work;
        }
        catch (OperationCanceledException) { }
        catch (SocketException) { }
        catch (TimeoutException fault)
        {
            log.LogInformation("{Peer} is disconnected: {Why}", connection.Peer, fault.Message);
            connection.Send(new SystemMessage(SystemAction.Disconnection, new() { ["dr"] = IDLE }));
        }
        catch (Exception fault) when (fault is SocketDataException or ObjectDisposedException)
        {
            log.LogWarning("{Peer} is disconnected: {Why}", connection.Peer, fault.Message);
        }
        catch (Exception fault)
        {
            log.LogError(fault, "{Peer} is disconnected", connection.Peer);
        }
    }
}
