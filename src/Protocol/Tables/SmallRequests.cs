using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>Asks the server to let the client enter a table's room.</summary>
public sealed class JoinRoomRequest : SocketRecord
{
    public string RoomId = "";
    protected override void Fields(SocketKeys keys) => RoomId = keys.Text("roomId", RoomId);
}

/// <summary>Reports that the client shows the table. The player already has their seat.</summary>
public sealed class SeatRequest : SocketRecord
{
    public int SeatIndex;
    protected override void Fields(SocketKeys keys) => SeatIndex = keys.Int("seatIndex", SeatIndex);
}

/// <summary>Gets the player up from the table.</summary>
public sealed class LeaveRequest : SocketRecord
{
    /// <summary>Whether the player stays if the cup has begun. Set when the client moves a waiting player to another table.</summary>
    public bool UnlessBegun;
    protected override void Fields(SocketKeys keys) => UnlessBegun = keys.Bool("unlessBegun", UnlessBegun);
}

/// <summary>Says whether the player who is left at the end of a hand shows their cards.</summary>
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

/// <summary>Switches the automatic top-off on or off. It fills up the player's stack from their bank before each hand.</summary>
public sealed class TopOffRequest : SocketRecord
{
    public bool AutoTopoff;
    protected override void Fields(SocketKeys keys) => AutoTopoff = keys.Bool("autoTopoff", AutoTopoff);
}

/// <summary>Reports that the client has added the chips of a top-off to the player's stack.</summary>
public sealed class TopOffConfirmation : SocketRecord
{
    public long Chips;
    protected override void Fields(SocketKeys keys) => Chips = keys.Long("chips", Chips);
}
