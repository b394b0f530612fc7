using System.Net.Sockets;
using System.Threading.Channels;
using Quillfern.Protocol.Sockets;

namespace Quillfern.GameBase.Net.Socket;

/// <summary>
/// Something that has happened on a connection. Unless the server can't be reached, <see cref="Opened"/> comes first. <see cref="Closed"/>
/// always comes last.
/// </summary>
internal abstract record LinkNews
{
    public sealed record Opened : LinkNews;
    public sealed record Received(SocketObject Message) : LinkNews;
    public sealed record Closed(string Reason) : LinkNews;
}

/// <summary>
/// One TCP connection with its handshake, from opening to closing. It runs on its own threads, which only transfer bytes and report events.
/// </summary>
internal sealed class SocketLink(string host, int port, TimeProvider time, Action<SocketLink, LinkNews> report)
{
    private static readonly TimeSpan m_OpeningLimit = TimeSpan.FromSeconds(8);
    private static readonly TimeSpan m_ClosingLimit = TimeSpan.FromSeconds(1);

    private readonly Channel<byte[]> m_Outgoing = Channel.CreateUnbounded<byte[]>();
    private readonly CancellationTokenSource m_End = new(Timeout.InfiniteTimeSpan, time);
    private readonly FrameReader m_Frames = new();
    private readonly byte[] m_Received = new byte[8192];
    private volatile int m_CompressOver = int.MaxValue;

    public void Open() => Task.Run(async () => report(this, new LinkNews.Closed(await Live())));

    /// <summary>Queues a message. The message is encoded immediately, so the caller may change the payload afterwards.</summary>
    public void Send(Envelope message) => m_Outgoing.Writer.TryWrite(Frame.Write(message.ToSocketObject(), m_CompressOver));

    /// <summary>Sends the messages that are still waiting, then closes the connection.</summary>
    public void Close()
    {
        m_Outgoing.Writer.TryComplete();
        m_End.CancelAfter(m_ClosingLimit);
    }

    private async Task<string> Live()
    {
        using var socket = new TcpClient { NoDelay = true };
        try
        {
            using (var late = new CancellationTokenSource(m_OpeningLimit, time))
            using (var opening = CancellationTokenSource.CreateLinkedTokenSource(m_End.Token, late.Token))
            {
                await socket.ConnectAsync(host, port, opening.Token);
                await ShakeHands(socket.GetStream(), opening.Token);
            }
            report(this, new LinkNews.Opened());
            _ = Write(socket);
            while (await Next(socket.GetStream(), m_End.Token) is { } message) report(this, new LinkNews.Received(message));
            return "closed by the server";
        }
        catch (OperationCanceledException)
        {
            return "no answer";
        }
        // Any fault ends the link, and the game thread learns the reason.
        catch (Exception fault)
        {
            return fault.Message;
        }
        finally
        {
            m_Outgoing.Writer.TryComplete();
        }
    }

    private async Task ShakeHands(NetworkStream stream, CancellationToken limit)
    {
        var request = new SystemMessage(SystemAction.Handshake, new HandshakeRequest().ToSocketObject());
        await stream.WriteAsync(Frame.Write(request.ToSocketObject()), limit);
        var answer = await Next(stream, limit) ?? throw new SocketDataException("The server has closed the connection.");
        if (Envelope.Read(answer) is not SystemMessage { Action: SystemAction.Handshake } hands || hands.Payload.Contains("ec"))
            throw new SocketDataException("The server doesn't shake hands.");
        m_CompressOver = SocketRecord.Read<HandshakeAnswer>(hands.Payload).CompressOver;
    }

    private async Task<SocketObject?> Next(NetworkStream stream, CancellationToken end)
    {
        SocketObject? message;
        while (!m_Frames.TryRead(out message))
        {
            var count = await stream.ReadAsync(m_Received, end);
            if (count == 0) return null;
            m_Frames.Append(m_Received.AsSpan(0, count));
        }
        return message;
    }

    private async Task Write(TcpClient client)
    {
        try
        {
            // The stream is requested inside the try block, since a closed client throws here.
            var (stream, socket) = (client.GetStream(), client.Client);
            await foreach (var frame in m_Outgoing.Reader.ReadAllAsync(m_End.Token)) await stream.WriteAsync(frame, m_End.Token);
            socket.Shutdown(SocketShutdown.Send);
        }
        catch (Exception fault) when (fault is IOException or SocketException or InvalidOperationException or OperationCanceledException)
        {
            // If only sending has failed, the other task, which receives, doesn't notice it. So it is cancelled here.
            await m_End.CancelAsync();
        }
    }
}
