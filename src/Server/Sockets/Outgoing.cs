using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;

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

    /// <summary>When the message was created. Since then, it may have waited for earlier messages of its table.</summary>
    public TimeSpan Since { get; } = Uptime.Now;

    public byte[] Frame => m_Frame.Value;
}

/// <summary>Lets tests change or delay messages.</summary>
public interface IOutgoingFilter
{
    bool IsActive { get; }

    /// <summary>Sends the message, or something else, or nothing.</summary>
    Task Pass(Connection to, Outgoing message, Func<ReadOnlyMemory<byte>, Task> send);
}
