/*
 * Checks that a socket client can't hold its connection open by sending a frame byte by byte. A
 * real TcpClient talks to a SocketFront with little patience, and the test reads the farewell that
 * the server sends before any message is complete.
 */
using System.Net;
using System.Net.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Quillfern.Protocol.Hosting;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Sockets;

namespace Quillfern.Server.Tests;

public sealed class SlowClientTests
{
    [Fact]
    public async Task A_client_that_sends_single_bytes_is_cut_off_before_its_first_message()
    {
        var address = OwnAddress.New();
        using var loop = new GameLoop(NullLogger.Instance);
        using var front = new SocketFront(loop, new(TimeProvider.System), _ => new Nobody(), null, NullLogger.Instance) { PatienceWithStrangers = TimeSpan.FromSeconds(0.5) };
        front.Start(new(IPAddress.Parse(address), ServerPorts.TABLES));
        using var client = new TcpClient(address, ServerPorts.TABLES);
        // Not awaited, because the bytes have to keep flowing while the test waits for the
        // server's answer.
        _ = SendSingleBytes(client.Client);

        var buffer = new byte[100];
        // The limit only keeps a server that never answers from blocking the test.
        var count = await client.Client.ReceiveAsync(buffer).WaitAsync(TimeSpan.FromSeconds(60));
        var reader = new FrameReader();
        reader.Append(buffer.AsSpan(0, count));
        Assert.True(reader.TryRead(out var message));
        var end = Assert.IsType<SystemMessage>(Envelope.Read(message));
        Assert.Equal((SystemAction.Disconnection, 0), (end.Action, end.Payload.Byte("dr", -1)));
    }

    /// <summary>Sends the beginning of a frame that never ends.</summary>
    private static async Task SendSingleBytes(Socket socket)
    {
        // These 203 bytes take over ten seconds at 50 milliseconds each, far beyond the patience
        // of half a second, and the gaps are too short to pass for silence.
        foreach (var part in (byte[])[0x80, 0xff, 0xff, .. new byte[200]])
        {
            await socket.SendAsync(new[] { part });
            await Task.Delay(50);
        }
    }

    private sealed class Nobody : ISocketClient
    {
        /// <summary>
        /// The frame is never complete, so a call would mean that the server has passed on half a
        /// message.
        /// </summary>
        public void Receive(Envelope message) => throw new InvalidOperationException("Nobody has said anything.");

        public void Lost() { }
    }
}
