using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>The client has entered the table's room and can now take its seat.</summary>
public sealed class RoomJoinedNotice : SocketRecord
{
    /// <summary>The server's time, in milliseconds since 1970.</summary>
    public double ServerTime;
    protected override void Fields(SocketKeys keys) => ServerTime = keys.Double("serverTime", ServerTime);
}

/// <summary>An error. Its text is JSON in the form that errors have over HTTP.</summary>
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
