using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Accounts;

/// <summary>
/// Asks for the player's present state, for a game that may have missed a message. The answer also contains new versions of the results
/// that the game has requested after the log-in.
/// </summary>
public sealed class CatchUp : HttpRequest<CaughtUp>
{
    public override string Path => "user/catch-up";
    public override Delivery Delivery { get; } = Delivery.Kept with { Overtakes = true, TellsStanding = true };
}

public sealed class CaughtUp : HttpResult
{
    /// <summary>Tables at which the player still sits.</summary>
    public IReadOnlyList<OpenTable> Tables = [];

    public override string Name => "CatchUp";

    protected override void Fields(JsonKeys keys) => Tables = keys.List("userMultiPlayerRoomInfo", Tables);
}

/// <summary>
/// Gets the player up from a table, even during a hand. Doesn't need the connection to the table. Does nothing if the player no longer sits
/// there.
/// </summary>
public sealed class LeaveTable : HttpRequest<TableLeft>
{
    /// <summary>The number of the table. Sent as a number, although joins name it as a text: a text would be ignored.</summary>
    public long GameId;

    /// <summary>Whether a player who still sits there stays, unless the table is a cup that hasn't begun or a lesson.</summary>
    public bool UnlessBegun;

    public override string Path => "poker/leave-game";
    public override Delivery Delivery => Delivery.Kept;

    protected override void Fields(JsonKeys keys) =>
        (GameId, UnlessBegun) = (keys.Long("id", GameId), keys.Bool("unlessBegun", UnlessBegun, unless: false));
}

public sealed class TableLeft : HttpResult
{
    /// <summary>Whether the player still has their seat. See <see cref="LeaveTable.UnlessBegun"/>.</summary>
    public bool HasStayed;

    public override string Name => "LeaveGame";

    protected override void Fields(JsonKeys keys) => HasStayed = keys.Bool("hasStayed", HasStayed, unless: false);
}
