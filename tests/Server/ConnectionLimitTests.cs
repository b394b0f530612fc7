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
    [Fact]
    public async Task One_connection_more_than_allowed_is_broken_off_until_another_ends()
    {
        var address = ServerProcess.NewAddress();
        using var loop = new GameLoop(NullLogger.Instance);
        using var front = new SocketFront(loop, static _ => new Silent(), null, NullLogger.Instance)
        {
            MostConnections = ServerOptions.Parse(["--connections", "2"]).MostConnections,
        };
        front.Start(IPAddress.Parse(address));
        using var first = new TcpClient(address, SocketFront.PORT);
        using var second = new TcpClient(address, SocketFront.PORT);
        Assert.True(await IsBrokenOff());
        Assert.False(IsEnded(first) || IsEnded(second));

        first.Dispose();
        for (var left = 100; await IsBrokenOff(); left--) Assert.True(left > 0, "Nobody gets the free place.");

        async Task<bool> IsBrokenOff()
        {
            using var more = new TcpClient(address, SocketFront.PORT);
            await Task.Delay(50);
            return IsEnded(more);
        }
    }

    private static bool IsEnded(TcpClient client) => client.Client.Poll(0, SelectMode.SelectRead);

    private sealed class Silent : ISocketClient
    {
        public void Receive(Envelope message) { }

        public void Lost() { }
    }
}
