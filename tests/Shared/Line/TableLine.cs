/*
 * Serve opens one connection to the server for each guest and runs Carry once per direction. Carry
 * splits the incoming bytes into whole messages and queues them with their time of arrival, while
 * Give takes them out in order and applies the fault of that moment. Reading therefore goes on
 * while Give waits.
 */
using System.Collections.Concurrent;
using System.Net.Sockets;
using System.Threading.Channels;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Shared.Line;

/// <summary>The half of the relay that carries the connections of tables and the social connection, message by message.</summary>
internal sealed class TableLine(string host, int port, Weather weather, TimeProvider time)
{
    private static readonly TimeSpan m_Delay = TimeSpan.FromSeconds(2);

    public ConcurrentQueue<string> Requests { get; } = [];

    public async Task Serve(TcpClient guest)
    {
        if (weather.Fault == Fault.Status500) return;
        using var server = new TcpClient { NoDelay = true };
        await server.ConnectAsync(host, port);
        // The end of either direction ends both: returning disposes the server's connection, and
        // the caller disposes the guest.
        await Task.WhenAny(Carry(guest, server, isAnswer: false), Carry(server, guest, isAnswer: true));
    }

    private async Task Carry(TcpClient from, TcpClient to, bool isAnswer)
    {
        var messages = Channel.CreateUnbounded<(SocketObject Message, DateTimeOffset Came)>();
        var giving = Give(to, messages.Reader, isAnswer);
        var frames = new FrameReader();
        var bytes = new byte[8192];
        while (!giving.IsCompleted && await from.GetStream().ReadAsync(bytes) is > 0 and var count)
        {
            frames.Append(bytes.AsSpan(0, count));
            while (frames.TryRead(out var message))
            {
                // Noted on arrival, so a request counts even if a fault then keeps it from the
                // server.
                if (!isAnswer && Envelope.Read(message) is ExtensionMessage call) Requests.Enqueue(call.Command);
                messages.Writer.TryWrite((message, time.GetUtcNow()));
            }
        }
        // Completing the channel lets Give write what is still queued and then finish; awaiting it
        // passes on its exceptions.
        messages.Writer.Complete();
        await giving;
    }

    private async Task Give(TcpClient to, ChannelReader<(SocketObject Message, DateTimeOffset Came)> messages, bool isAnswer)
    {
        var stream = to.GetStream();
        await foreach (var (message, came) in messages.ReadAllAsync())
        {
            var fault = weather.Fault;
            // Only a turn to Fault.None ends this wait. The held message then goes out whole, as
            // fault keeps its old value.
            if (fault == Fault.Silence) await weather.Over;
            // Counted from arrival, so delays don't add up: messages that came at 0 and 0.5
            // seconds leave at 2 and 2.5.
            if (fault == Fault.Delay && came + m_Delay - time.GetUtcNow() is { Ticks: > 0 } left) await Task.Delay(left, time);
            // The game's own messages aren't damaged, but they can be late, cut or lost.
            var frame = isAnswer ? Spoil.Frame(message, fault) : Frame.Write(message);
            if (fault == Fault.Drops)
            {
                // NoDelay is set on both connections, so single bytes aren't held back to be
                // joined.
                for (var i = 0; i < frame.Length; i++) await stream.WriteAsync(frame.AsMemory(i, 1));
                continue;
            }
            if (fault is Fault.Cut or Fault.Status500)
            {
                if (fault == Fault.Cut) await stream.WriteAsync(frame.AsMemory(0, frame.Length / 2));
                to.Client.Close(0);
                return;
            }
            await stream.WriteAsync(frame);
            if (fault == Fault.Repeats && isAnswer) await stream.WriteAsync(frame);
        }
    }
}
