using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Http;

namespace Quillfern.Server.Tables;

/// <summary>Answers players who want to join a table.</summary>
/// <param name="name">The name of the answer.</param>
/// <param name="joined">The answer without the table's number.</param>
public sealed class JoinCommand(Floor floor, string name, TableJoined joined)
{
    private readonly TableCatalogue m_Catalogue = floor.Catalogue;

    public Command ToCommand() => new(Join, TellsMaintenance: true, Repeat: call => floor.ExtendHolds(call.PlayerId));

    private Result? Join(CommandCall call)
    {
        call.TellsBank = true;
        var request = HttpRecord.Read<JoinTable>(call.Body);
        return request.GameId.Length > 0 ? JoinGiven(call, request) : JoinAny(call, request);
    }

    private Result? JoinGiven(CommandCall call, JoinTable request)
    {
        _ = int.TryParse(request.GameId, out var id);
        if (Maintenance(floor.Find(id)?.Kind) is { } closed) return closed;
        // The refusal isn't thrown, since an exception would restore the record of the lost seat, and the player would be refused again.
        if (floor.Store.TakeLostSeat(call.PlayerId, id) is { } why) return Result.Error(Refusal.Inactive(why));
        // A client that gets an answer without a result asks again.
        if (floor.IsComingBack(id)) return null;
        return Joined(floor.Join(call.Player, id, request.BuyIn, request.WithTicket));
    }

    private Result JoinAny(CommandCall call, JoinTable request)
    {
        var kind = m_Catalogue.Find(request.LocationId) ?? throw Refusal.UnknownLocation();
        return Maintenance(kind) ?? Joined(floor.Join(call.Player, kind, request.BuyIn, request.IsPrivate, request.WithTicket));
    }

    private Result Joined(Table table)
    {
        joined.GameId = table.Id;
        return new(name, joined.ToJson());
    }

    /// <summary>Returns the answer that a table is in maintenance. Null if it isn't.</summary>
    /// <param name="kind">Null if the table no longer exists. Only the whole server can be in maintenance then.</param>
    private Result? Maintenance(TableKind? kind) =>
        (kind is not null || m_Catalogue.IsServerClosed) && m_Catalogue.Maintenance(kind) is { Count: > 0 } states
            ? new(TableJoined.CLOSED, new TableJoined { States = states }.ToJson())
            : null;
}
