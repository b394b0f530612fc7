using System.Net.Sockets;
using Quillfern.Players;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests;

public class SlowClientTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>Takes 20 seconds, while the other tests run.</summary>
    [Fact]
    public async Task Who_sends_a_byte_a_second_is_cut_off_before_he_has_said_anything()
    {
        using var player = await server.NewGuest();
        using var table = new TablePlayer(server.Address, player);
        var greeting = Frame.Write(new SystemMessage(SystemAction.Handshake, new HandshakeRequest().ToSocketObject()).ToSocketObject());
        var answer = table.Next();
        for (var i = 0; i < greeting.Length && !answer.IsCompleted; i++)
        {
            await table.Socket.SendAsync(greeting.AsMemory(i, 1), SocketFlags.None);
            await Task.WhenAny(answer, Task.Delay(1000));
        }
        Assert.Equal(0, Assert.IsType<SystemMessage>(await answer) is { Action: SystemAction.Disconnection } end ? end.Payload.Byte("dr") : -1);
        Assert.Contains("is cut off: No whole message for 20 s.", server.Log);
    }
}
