using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Accounts;

/// <summary>
/// Asks how the player stands, for a game that may have missed something. Beside the own result come those that it has read at the log-in.
/// </summary>
public sealed class CatchUp : HttpRequest<CaughtUp>
{
    public override string Path => "user/catch-up";
    public override Delivery Delivery { get; } = Delivery.Kept with { Overtakes = true, TellsStanding = true };
}

public sealed class CaughtUp : HttpResult
{
    /// <summary>Where the player still sits.</summary>
    public IReadOnlyList<OpenTable> Tables = [];

    public override string Name => "CatchUp";

    protected override void Fields(JsonKeys keys) => Tables = keys.List("userMultiPlayerRoomInfo", Tables);
}

/// <summary>Gets up at a table, out of a running hand too, without a line to it. Whoever sits there no more has left.</summary>
public sealed class LeaveTable : HttpRequest<TableLeft>
{
    public long GameId;

    public override string Path => "poker/leave-game";
    public override Delivery Delivery => Delivery.Kept;

    protected override void Fields(JsonKeys keys) => GameId = keys.Long("id", GameId);
}

public sealed class TableLeft : HttpResult
{
    public override string Name => "LeaveGame";

    protected override void Fields(JsonKeys keys) { }
}
