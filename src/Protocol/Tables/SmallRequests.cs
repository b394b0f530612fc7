using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>Asks to be put into a table's room.</summary>
public sealed class JoinRoomRequest : SocketRecord
{
    public string RoomId = "";
    protected override void Fields(SocketKeys keys) => RoomId = keys.Text("roomId", RoomId);
}

/// <summary>Reports that the table is on the screen. The seat was assigned before.</summary>
public sealed class SeatRequest : SocketRecord
{
    public int SeatIndex;
    protected override void Fields(SocketKeys keys) => SeatIndex = keys.Int("seatIndex", SeatIndex);
}

/// <summary>Gets the player up from the table.</summary>
public sealed class LeaveRequest : SocketRecord
{
    /// <summary>Whether a cup that has begun ignores the request, since the player only wanted to wait at another table.</summary>
    public bool UnlessBegun;
    protected override void Fields(SocketKeys keys) => UnlessBegun = keys.Bool("unlessBegun", UnlessBegun);
}

/// <summary>Whether the last player in the hand shows their cards.</summary>
public sealed class ShowOrHideRequest : SocketRecord
{
    public bool Show;
    protected override void Fields(SocketKeys keys) => Show = keys.Bool("show", Show);
}

/// <summary>Pauses or resumes a lesson. During a pause, nothing happens except the player's own moves.</summary>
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

/// <summary>Whether the stack is to be filled up from the bank before each hand.</summary>
public sealed class TopOffRequest : SocketRecord
{
    public bool AutoTopoff;
    protected override void Fields(SocketKeys keys) => AutoTopoff = keys.Bool("autoTopoff", AutoTopoff);
}
