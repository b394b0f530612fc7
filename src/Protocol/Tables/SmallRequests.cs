using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>The player wants to be put into a table's room.</summary>
public sealed class JoinRoomRequest : SocketRecord
{
    public string RoomId = "";
    protected override void Fields(SocketKeys keys) => RoomId = keys.Text("roomId", RoomId);
}

/// <summary>Tells that the table is on the screen. The seat itself was given before.</summary>
public sealed class SeatRequest : SocketRecord
{
    public int SeatIndex;
    protected override void Fields(SocketKeys keys) => SeatIndex = keys.Int("seatIndex", SeatIndex);
}

/// <summary>The player gets up.</summary>
public sealed class LeaveRequest : SocketRecord
{
    /// <summary>The player only wants to wait elsewhere: a cup that has begun keeps him.</summary>
    public bool UnlessBegun;
    protected override void Fields(SocketKeys keys) => UnlessBegun = keys.Bool("unlessBegun", UnlessBegun);
}

/// <summary>Whether the last player in the hand shows his cards.</summary>
public sealed class ShowOrHideRequest : SocketRecord
{
    public bool Show;
    protected override void Fields(SocketKeys keys) => Show = keys.Bool("show", Show);
}

/// <summary>At the tables of lessons only: nothing but the own player's moves goes on.</summary>
public sealed class PauseRequest : SocketRecord
{
    public bool Mode;
    protected override void Fields(SocketKeys keys) => Mode = keys.Bool("mode", Mode);
}

public sealed class RebuyRequest : SocketRecord
{
    public long Buyin;
    protected override void Fields(SocketKeys keys) => Buyin = keys.Long("buyin", Buyin);
}

/// <summary>Whether the stack is to be filled up from the bank from now on.</summary>
public sealed class TopOffRequest : SocketRecord
{
    public bool AutoTopoff;
    protected override void Fields(SocketKeys keys) => AutoTopoff = keys.Bool("autoTopoff", AutoTopoff);
}
