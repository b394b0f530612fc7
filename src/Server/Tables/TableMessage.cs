using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Sockets;

namespace Quillfern.Server.Tables;

/// <summary>Something that a table tells, written only once for everybody who gets it.</summary>
public sealed class TableMessage(int room, string command, SocketRecord record)
{
    private byte[]? m_Frame;

    public string Command => command;

    public byte[] Frame => m_Frame ??= Protocol.Sockets.Frame.Write(ToEnvelope().ToSocketObject(), Connection.COMPRESS_OVER);

    public ExtensionMessage ToEnvelope()
    {
        var payload = record.ToSocketObject();
        payload[TableCommands.SOURCE_ROOM] = $"{room}";
        return new(command, payload, room);
    }
}
