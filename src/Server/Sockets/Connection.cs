using System.Buffers;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using System.Threading.Channels;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;

namespace Quillfern.Server.Sockets;

/// <summary>The socket of one client. Messages are sent in order, and the sender never has to wait.</summary>
/// <param name="patienceWithStrangers">How long the client may take for a whole message before it has logged in.</param>
/// <param name="patience">How long the client may take for a whole message after it has logged in.</param>
public sealed class Connection(Socket socket, TimeSpan patienceWithStrangers, TimeSpan patience, ServerClock clock, IOutgoingFilter? filter) : IDisposable
{
    private const int MOST_WAITING = 1000, MANY_WAITING = 200;

    private readonly Channel<(Outgoing Message, TimeSpan Since)> m_Outgoing = Channel.CreateBounded<(Outgoing, TimeSpan)>(
        new BoundedChannelOptions(MOST_WAITING) { SingleReader = true });
    private readonly CancellationTokenSource m_Closed = new();

    private volatile bool m_IsClosing;

    /// <summary>Whether the connection was closed because the client had stopped reading.</summary>
    public bool IsStuck { get; private set; }

    /// <summary>Whether many messages are still waiting to be sent.</summary>
    public bool IsBehind => m_Outgoing.Reader.Count > MANY_WAITING;

    public string Peer { get; } = $"{socket.RemoteEndPoint}";

    /// <summary>The player who has logged in over this connection, 0 for nobody yet.</summary>
    public int PlayerId { get; set; }

    public void Send(Envelope message) => Send(new Outgoing(message));

    public void Send(Outgoing message)
    {
        if (m_IsClosing || m_Outgoing.Writer.TryWrite((message, clock.Uptime))) return;
        IsStuck = true;
        Cut();
    }

    /// <summary>Closes the connection immediately. Messages that are waiting are lost.</summary>
    public void Cut() => m_Closed.Cancel();

    /// <summary>Closes the connection when everything has been sent. Messages that still come from the client are ignored.</summary>
    public void Close()
    {
        m_IsClosing = true;
        m_Outgoing.Writer.TryComplete();
    }

    private TimeSpan Limit => PlayerId == 0 ? patienceWithStrangers : patience;

    /// <summary>Reads the client's messages. Throws a <see cref="TimeoutException"/> if no whole message has come for too long.</summary>
    public async IAsyncEnumerable<Envelope> Read([EnumeratorCancellation] CancellationToken stop)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop, m_Closed.Token);
        using var idle = new CancellationTokenSource(Limit, clock.Source);
        using var idleEnd = idle.Token.Register(end.Cancel);
        var reader = new FrameReader();
        var buffer = new byte[4096];
        for (int count; !m_IsClosing && (count = await Receive(buffer, end.Token, idle.Token)) > 0;)
        {
            reader.Append(buffer.AsSpan(0, count));
            while (!m_IsClosing && reader.TryRead(out var message))
            {
                yield return Envelope.Read(message);
                idle.CancelAfter(Limit);
            }
        }
    }

    /// <summary>Sends what is waiting, until the connection is closed.</summary>
    public async Task Write(CancellationToken stop)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop, m_Closed.Token);
        var together = new ArrayBufferWriter<byte>();
        async Task Send(ReadOnlyMemory<byte> bytes)
        {
            while (!bytes.IsEmpty) bytes = bytes[await socket.SendAsync(bytes, end.Token)..];
        }
        while (await m_Outgoing.Reader.WaitToReadAsync(end.Token))
        {
            // All waiting messages are sent together, unless a test changes single ones.
            together.ResetWrittenCount();
            while (filter is not { IsActive: true } && m_Outgoing.Reader.TryRead(out var next)) together.Write(next.Message.Frame);
            await Send(together.WrittenMemory);
            while (filter is { IsActive: true } && m_Outgoing.Reader.TryRead(out var next)) await filter.Pass(this, next.Message, next.Since, Send);
        }
        socket.Shutdown(SocketShutdown.Both);
    }

    public void Dispose()
    {
        Cut();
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
            throw new TimeoutException($"No complete message for {Limit.TotalSeconds} s.");
        }
    }
}
