using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;

namespace Quillfern.Server.Sockets;

/// <summary>A message on its way out, encoded once for everybody who gets it.</summary>
public sealed class Outgoing(Envelope message)
{
    public const int COMPRESS_OVER = 1024;

    private readonly Lazy<byte[]> m_Frame = new(() => Protocol.Sockets.Frame.Write(message.ToSocketObject(), COMPRESS_OVER));

    public Envelope Message => message;

    /// <summary>What in the game it tells of, for whoever has to know what a client has heard.</summary>
    public object? Subject { get; init; }

    /// <summary>When the message was handed over for sending.</summary>
    public TimeSpan Since { get; } = Uptime.Now;

    public byte[] Frame => m_Frame.Value;
}

/// <summary>What tests can do to messages on their way.</summary>
public interface IOutgoingFilter
{
    bool IsActive { get; }

    /// <summary>Sends the message, or something else, or nothing.</summary>
    Task Pass(Connection to, Outgoing message, Func<ReadOnlyMemory<byte>, Task> send);
}
