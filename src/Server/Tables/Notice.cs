using Quillfern.Protocol.Sockets;

namespace Quillfern.Server.Tables;

/// <summary>A message that says everything with its name.</summary>
internal sealed class Notice : SocketRecord
{
    protected override void Fields(SocketKeys keys) { }
}
