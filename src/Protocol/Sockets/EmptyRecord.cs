namespace Quillfern.Protocol.Sockets;

/// <summary>For messages that say everything by their name.</summary>
public sealed class EmptyRecord : SocketRecord
{
    protected override void Fields(SocketKeys keys) { }
}
