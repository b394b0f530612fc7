using Quillfern.Protocol.Sockets;

namespace Quillfern.Server.Sockets;

/// <summary>A message to be sent. It's encoded only once, even if many clients get it.</summary>
public sealed class Outgoing(Envelope message)
{
    public const int COMPRESS_OVER = 1024;

    private readonly Lazy<byte[]> m_Frame = new(() => Protocol.Sockets.Frame.Write(message.ToSocketObject(), COMPRESS_OVER));

    public Envelope Message => message;

    /// <summary>
    /// The object that the message is about, such as a turn, so that the server knows which turn a client has seen. Null for none.
    /// </summary>
    public object? Subject { get; init; }

    public byte[] Frame => m_Frame.Value;
}

/// <summary>Lets tests change or delay messages.</summary>
public interface IOutgoingFilter
{
    bool IsActive { get; }

    /// <summary>Sends the message, or something else, or nothing.</summary>
    /// <param name="since">The server's uptime when the message was ready to be sent.</param>
    Task Pass(Connection to, Outgoing message, TimeSpan since, Func<ReadOnlyMemory<byte>, Task> send);
}
