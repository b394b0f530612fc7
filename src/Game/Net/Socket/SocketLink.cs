using System.Net.Sockets;
using System.Threading.Channels;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Net.Socket;

/// <summary>What a link tells. It begins with "opened" unless it fails at once, and always ends in "closed".</summary>
internal abstract record LinkNews
{
    public sealed record Opened : LinkNews;
    public sealed record Received(SocketObject Message) : LinkNews;
    public sealed record Closed(string Reason) : LinkNews;
}

/// <summary>
/// One TCP connection with its handshake, from opening to closing. It works on threads of its own and does nothing there but carry bytes
/// and report.
/// </summary>
internal sealed class SocketLink(string host, int port, Action<SocketLink, LinkNews> report)
{
    private static readonly TimeSpan m_OpeningLimit = TimeSpan.FromSeconds(8);
    private static readonly TimeSpan m_ClosingLimit = TimeSpan.FromSeconds(1);

    private readonly Channel<byte[]> m_Outgoing = Channel.CreateUnbounded<byte[]>();
    private readonly CancellationTokenSource m_End = new();
    private readonly FrameReader m_Frames = new();
    private readonly byte[] m_Received = new byte[8192];
    private volatile int m_CompressOver = int.MaxValue;

    public void Open() => Task.Run(async () => report(this, new LinkNews.Closed(await Live())));

    /// <summary>Written down at once, so the payload may change afterwards.</summary>
    public void Send(Envelope message) => m_Outgoing.Writer.TryWrite(Frame.Write(message.ToSocketObject(), m_CompressOver));

    /// <summary>Sends what is still waiting, then closes.</summary>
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
            using (var opening = CancellationTokenSource.CreateLinkedTokenSource(m_End.Token))
            {
                opening.CancelAfter(m_OpeningLimit);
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
        // Whatever goes wrong out here ends the link, and the game thread is told why.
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
            // Asked for now: a client that has been closed has none any more.
            var (stream, socket) = (client.GetStream(), client.Client);
            await foreach (var frame in m_Outgoing.Reader.ReadAllAsync(m_End.Token)) await stream.WriteAsync(frame, m_End.Token);
            socket.Shutdown(SocketShutdown.Send);
        }
        catch (Exception fault) when (fault is IOException or SocketException or InvalidOperationException or OperationCanceledException)
        {
            // The reading side sees the end too, unless only the way out is broken.
            await m_End.CancelAsync();
        }
    }
}
