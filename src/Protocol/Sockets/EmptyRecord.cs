namespace Quillfern.Protocol.Sockets;

/// <summary>A message without fields. Its name says everything.</summary>
public sealed class EmptyRecord : SocketRecord
{
    protected override void Fields(SocketKeys keys) { }
}
