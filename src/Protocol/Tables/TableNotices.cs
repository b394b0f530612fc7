using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>The client is in the table's room, and the table expects it.</summary>
public sealed class RoomJoinedNotice : SocketRecord
{
    /// <summary>Milliseconds since 1970.</summary>
    public double ServerTime;
    protected override void Fields(SocketKeys keys) => ServerTime = keys.Double("serverTime", ServerTime);
}

/// <summary>Something went wrong, told as a JSON object like the errors of the HTTP calls.</summary>
public sealed class ErrorNotice : SocketRecord
{
    public string Json = "";
    public Balance? Bank;

    protected override void Fields(SocketKeys keys)
    {
        Json = keys.Text("jsonformat", Json);
        Bank = Balance.Of(keys, Bank);
    }
}
