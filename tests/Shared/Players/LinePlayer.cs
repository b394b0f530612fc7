using System.Net.Sockets;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Shared.Players;

/// <summary>
/// A player's connection to one zone of the socket server. It is opened with the first message, since silent connections are soon closed.
/// </summary>
public class LinePlayer(string address, HttpPlayer player, string zone) : IDisposable
{
    /// <summary>The server is never silent for longer in a working test.</summary>
    private static readonly TimeSpan m_LongestSilence = TimeSpan.FromSeconds(60);

    private readonly FrameReader m_Reader = new();
    private readonly Queue<ExtensionMessage> m_Unread = [];
    private readonly byte[] m_Buffer = new byte[8192];
    private TcpClient? m_Client;

    public HttpPlayer Player => player;

    public Socket Socket => (m_Client ??= new(address, 9933) { NoDelay = true }).Client;

    /// <summary>The messages that this player has read so far, in order.</summary>
    public List<ExtensionMessage> Received { get; } = [];

    /// <summary>Sends the handshake and logs in.</summary>
    public async Task<LoginAnswer> LogIn(int? playerId = null, string? token = null)
    {
        await Send(new SystemMessage(SystemAction.Handshake, new HandshakeRequest().ToSocketObject()));
        await Next();
        var login = new LoginRequest
        {
            Zone = zone,
            Parameters = new PlayerLogin { UserId = playerId ?? player.Id, Token = token ?? player.Token }.ToSocketObject()
        };
        await Send(new SystemMessage(SystemAction.Login, login.ToSocketObject()));
        return SocketRecord.Read<LoginAnswer>(((SystemMessage)await Next()).Payload);
    }

    public virtual Task Ask(string command, SocketRecord? record = null) => Send(new ExtensionMessage(command, record?.ToSocketObject() ?? []));

    /// <summary>
    /// Waits until the server has handled everything that this player has sent. Messages that arrive during the wait can still be read.
    /// </summary>
    public async Task Ping()
    {
        var from = Received.Count;
        await Ask(TableRequest.PING_PONG, new PingRequest());
        await Wait(TableCommands.ON_PING_PONG);
        foreach (var message in Received[from..^1]) m_Unread.Enqueue(message);
        Received.RemoveRange(from, Received.Count - from);
    }

    /// <summary>All messages that have arrived so far, in order: those in <see cref="Received"/>, and those that are still unread.</summary>
    public IEnumerable<ExtensionMessage> Arrived => Received.Concat(m_Unread);

    /// <summary>Whether messages that arrived during a <see cref="Ping"/> are still unread.</summary>
    public bool HasUnread => m_Unread.Count > 0;

    public async Task Send(Envelope message) => await Socket.SendAsync(Frame.Write(message.ToSocketObject()));

    /// <summary>Waits for the next message with this command. Messages before it are kept in <see cref="Received"/>.</summary>
    public async Task<ExtensionMessage> Wait(string command, Func<SocketObject, bool>? fits = null)
    {
        var from = Received.Count;
        try
        {
            while (true)
                if (await NextCall() is var call && call.Command == command && fits?.Invoke(call.Payload) != false) return call;
        }
        catch (Exception end) when (end is TimeoutException or EndOfStreamException)
        {
            var arrived = string.Join(", ", Received.Skip(from).Select(static call => call.Command == "Error" ? $"Error {call.Payload.ToJson()}" : call.Command));
            var report = $"Waited in vain for {command}. Meanwhile came {(arrived.Length > 0 ? arrived : "nothing")}. {end.Message}";
            throw end is TimeoutException ? new TimeoutException(report) : new EndOfStreamException(report);
        }
    }

    /// <inheritdoc cref="Wait(string, Func{SocketObject, bool}?)"/>
    public async Task<T> Wait<T>(string command) where T : SocketRecord, new() => SocketRecord.Read<T>((await Wait(command)).Payload);

    public async Task<ExtensionMessage> NextCall()
    {
        var call = m_Unread.TryDequeue(out var unread) ? unread : null;
        while (call is null) call = ToCall(await Next());
        Received.Add(call);
        return call;
    }

    /// <summary>Returns the message as one of the game; null for messages that only concern the connection.</summary>
    protected virtual ExtensionMessage? ToCall(Envelope message) => message as ExtensionMessage;

    /// <summary>Returns the next message of any kind. Throws when the server closes the connection or stays silent.</summary>
    public async Task<Envelope> Next()
    {
        using var limit = new CancellationTokenSource(m_LongestSilence, player.Time);
        SocketObject? message;
        while (!m_Reader.TryRead(out message))
        {
            var count = await Receive(limit.Token);
            if (count == 0) throw new EndOfStreamException("The server has closed the connection.");
            m_Reader.Append(m_Buffer.AsSpan(0, count));
        }
        return Envelope.Read(message);
    }

    private async Task<int> Receive(CancellationToken limit)
    {
        try
        {
            return await Socket.ReceiveAsync(m_Buffer, limit);
        }
        catch (OperationCanceledException)
        {
            throw new TimeoutException($"The server has been silent for {m_LongestSilence.TotalSeconds:0} s.");
        }
    }

    public void Dispose()
    {
        m_Client?.Dispose();
        GC.SuppressFinalize(this);
    }
}
