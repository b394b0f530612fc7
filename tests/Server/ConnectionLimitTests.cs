/*
 * Checks how the socket server limits its connections, using real TCP clients. Each test starts a
 * SocketFront on an address of its own, so fronts of other tests can't take its port. The front
 * calls a function for a new connection and gets back the client that will receive its messages; a
 * semaphore counts accepted connections or received messages, so the tests can wait for events on
 * other threads.
 */
using System.Net;
using System.Net.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Quillfern.Protocol.Hosting;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Sockets;

namespace Quillfern.Server.Tests;

public sealed class ConnectionLimitTests
{
    /// <summary>
    /// An upper bound for waiting. A passing test goes on as soon as the event occurs.
    /// </summary>
    private static readonly TimeSpan m_Patience = TimeSpan.FromSeconds(60);

    [Fact]
    public async Task Connections_beyond_the_limit_are_closed_until_another_one_ends()
    {
        var address = OwnAddress.New();
        using var taken = new SemaphoreSlim(0);
        using var loop = new GameLoop(NullLogger.Instance);
        using var front = new SocketFront(loop, new(TimeProvider.System), Accept, null, NullLogger.Instance)
        {
            MostConnections = ServerOptions.Parse(["--connections", "2"]).MostConnections,
        };
        front.Start(new(IPAddress.Parse(address), ServerPorts.TABLES));
        using var first = new TcpClient(address, ServerPorts.TABLES);
        using var second = new TcpClient(address, ServerPorts.TABLES);
        for (var i = 0; i < 2; i++) Assert.True(await taken.WaitAsync(m_Patience));

        using var third = new TcpClient(address, ServerPorts.TABLES);
        // Nothing is sent to these clients, so a readable socket means that the server has closed
        // it. The semaphore then shows that Accept was not called for it.
        Assert.True(third.Client.Poll(m_Patience, SelectMode.SelectRead));
        Assert.Equal(0, taken.CurrentCount);

        first.Dispose();
        // The server may notice only later that the first connection has ended, so new clients
        // keep trying: 600 times 0.1 seconds is 60 seconds. A refused client is disposed of before
        // the next try.
        for (var left = 600; left > 0; left--)
        {
            using var next = new TcpClient(address, ServerPorts.TABLES);
            if (await taken.WaitAsync(TimeSpan.FromSeconds(0.1))) return;
        }
        Assert.Fail("Nobody gets the free place.");

        Silent Accept(Connection connection)
        {
            // Gives the connection a player, so it does not count as a stranger.
            connection.PlayerId = 1;
            taken.Release();
            return new Silent();
        }
    }

    [Fact]
    public async Task Silent_strangers_keep_nobody_out()
    {
        var address = OwnAddress.New();
        using var taken = new SemaphoreSlim(0);
        using var loop = new GameLoop(NullLogger.Instance);
        using var front = new SocketFront(loop, new(TimeProvider.System), _ => new Greeted(taken), null, NullLogger.Instance) { MostConnections = 1 };
        front.Start(new(IPAddress.Parse(address), ServerPorts.TABLES));
        // The limit is 1 and 500 clients connect without saying a word. Only the newcomer sends a
        // message, so the semaphore can be released by its handshake alone.
        TcpClient[] strangers = [.. Enumerable.Range(0, 500).Select(_ => new TcpClient(address, ServerPorts.TABLES))];
        using var newcomer = new TcpClient(address, ServerPorts.TABLES);
        await newcomer.Client.SendAsync(Frame.Write(new SystemMessage(SystemAction.Handshake, new HandshakeRequest().ToSocketObject()).ToSocketObject()));
        Assert.True(await taken.WaitAsync(m_Patience));
        foreach (var stranger in strangers) stranger.Dispose();
    }

    [Fact]
    public async Task A_message_that_is_too_long_ends_the_connection()
    {
        var address = OwnAddress.New();
        using var loop = new GameLoop(NullLogger.Instance);
        // Strangers get 120 seconds here, but the test waits only 60. The connection must
        // therefore end because of the message, not because the client stays silent.
        using var front = new SocketFront(loop, new(TimeProvider.System), Accept, null, NullLogger.Instance) { PatienceWithStrangers = 2 * m_Patience };
        front.Start(new(IPAddress.Parse(address), ServerPorts.TABLES));
        using var client = new TcpClient(address, ServerPorts.TABLES);
        Assert.Equal(0, await client.Client.ReceiveAsync(new byte[100]).WaitAsync(m_Patience));

        static Silent Accept(Connection connection)
        {
            // The text alone has MOST_BYTES characters, so with its name and the other fields the
            // message exceeds the limit. Receiving 0 bytes means that the connection closed
            // without a part of it being sent.
            connection.Send(new ExtensionMessage("long", new() { ["text"] = new string('x', Frame.MOST_BYTES) }));
            return new Silent();
        }
    }

    private sealed class Greeted(SemaphoreSlim taken) : ISocketClient
    {
        public void Receive(Envelope message) => taken.Release();

        public void Lost() { }
    }

    private sealed class Silent : ISocketClient
    {
        public void Receive(Envelope message) { }

        public void Lost() { }
    }
}
