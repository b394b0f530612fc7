using System.Net.Sockets;
using System.Runtime.CompilerServices;
using System.Threading.Channels;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Server.Sockets;

/// <summary>One client's socket. Messages go out in order and never keep the sender waiting.</summary>
public sealed class Connection(Socket socket) : IDisposable
{
    public const int COMPRESS_OVER = 1024;
    private const int MOST_WAITING = 1000;
    private const int PATIENCE_SECONDS = 20;

    private readonly Channel<byte[]> m_Outgoing = Channel.CreateBounded<byte[]>(
        new BoundedChannelOptions(MOST_WAITING) { SingleReader = true });
    private readonly CancellationTokenSource m_Closed = new();

    public string Peer { get; } = $"{socket.RemoteEndPoint}";

    public void Send(Envelope message) => Send(Frame.Write(message.ToSocketObject(), COMPRESS_OVER));

    /// <summary>Sends a frame that is written already. A client that takes nothing any more is cut off.</summary>
    public void Send(byte[] frame)
    {
        if (!m_Outgoing.Writer.TryWrite(frame)) m_Closed.Cancel();
    }

    /// <summary>Closes the connection when everything has been sent.</summary>
    public void Close() => m_Outgoing.Writer.TryComplete();

    /// <summary>The client's messages. A <see cref="TimeoutException"/> when no whole one has come for too long.</summary>
    public async IAsyncEnumerable<Envelope> Read([EnumeratorCancellation] CancellationToken stop)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop, m_Closed.Token);
        using var idle = new CancellationTokenSource(TimeSpan.FromSeconds(PATIENCE_SECONDS));
        using var idleEnd = idle.Token.Register(end.Cancel);
        var reader = new FrameReader();
        var buffer = new byte[4096];
        for (int count; (count = await Receive(buffer, end.Token, idle.Token)) > 0;)
        {
            reader.Append(buffer.AsSpan(0, count));
            while (reader.TryRead(out var message))
            {
                yield return Envelope.Read(message);
                idle.CancelAfter(TimeSpan.FromSeconds(PATIENCE_SECONDS));
            }
        }
    }

    /// <summary>Sends what is waiting, until the connection is closed.</summary>
    public async Task Write(CancellationToken stop)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop, m_Closed.Token);
        await foreach (var frame in m_Outgoing.Reader.ReadAllAsync(end.Token))
            for (var sent = 0; sent < frame.Length;) sent += await socket.SendAsync(frame.AsMemory(sent), end.Token);
        socket.Shutdown(SocketShutdown.Both);
    }

    public void Dispose()
    {
        m_Closed.Cancel();
        socket.Dispose();
    }

    private async Task<int> Receive(byte[] buffer, CancellationToken end, CancellationToken idle)
    {
        try
        {
            return await socket.ReceiveAsync(buffer, end);
        }
        catch (OperationCanceledException) when (idle.IsCancellationRequested)
        {
            throw new TimeoutException($"No whole message for {PATIENCE_SECONDS} s.");
        }
    }
}
