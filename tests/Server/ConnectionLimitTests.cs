using System.Net;
using System.Net.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Quillfern.Players;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Sockets;

namespace Quillfern.Server.Tests;

public sealed class ConnectionLimitTests
{
    private static readonly TimeSpan m_Patience = TimeSpan.FromSeconds(10);

    [Fact]
    public async Task One_connection_more_than_allowed_is_broken_off_until_another_ends()
    {
        var address = ServerProcess.NewAddress();
        using var taken = new SemaphoreSlim(0);
        using var loop = new GameLoop(NullLogger.Instance);
        using var front = new SocketFront(loop, _ => Take(), null, NullLogger.Instance)
        {
            MostConnections = ServerOptions.Parse(["--connections", "2"]).MostConnections,
        };
        front.Start(IPAddress.Parse(address));
        using var first = new TcpClient(address, SocketFront.PORT);
        using var second = new TcpClient(address, SocketFront.PORT);
        for (var i = 0; i < 2; i++) Assert.True(await taken.WaitAsync(m_Patience));

        using var third = new TcpClient(address, SocketFront.PORT);
        Assert.True(third.Client.Poll(m_Patience, SelectMode.SelectRead));
        Assert.Equal(0, taken.CurrentCount);

        first.Dispose();
        for (var left = 100; left > 0; left--)
        {
            using var next = new TcpClient(address, SocketFront.PORT);
            if (await taken.WaitAsync(TimeSpan.FromSeconds(0.1))) return;
        }
        Assert.Fail("Nobody gets the free place.");

        Silent Take()
        {
            taken.Release();
            return new Silent();
        }
    }

    private sealed class Silent : ISocketClient
    {
        public void Receive(Envelope message) { }

        public void Lost() { }
    }
}
