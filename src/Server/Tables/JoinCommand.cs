using Quillfern.Protocol.Http;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Http;

namespace Quillfern.Server.Tables;

/// <summary>Sends players to their tables.</summary>
/// <param name="joined">The answer that names the table.</param>
public sealed class JoinCommand(Floor floor, Func<int, Result> joined)
{
    private readonly TableCatalogue m_Catalogue = floor.Catalogue;

    public Command ToCommand() => new(Join, TellsMaintenance: true, Repeat: call => floor.KeepOn(call.PlayerId));

    private Result Join(CommandCall call)
    {
        call.TellsBank = true;
        return call.Body.Text("id").Length > 0 ? JoinGiven(call) : JoinAny(call);
    }

    private Result JoinGiven(CommandCall call)
    {
        _ = int.TryParse(call.Body.Text("id"), out var id);
        if (Maintenance(floor.Find(id)?.Kind) is { } closed) return closed;
        // Not thrown, since that would take back that he has been told.
        if (floor.Store.TakeLostSeat(call.PlayerId, id)) return Result.Error(Refusal.Inactive());
        return joined(floor.Join(call.Player, id, call.Body.Long("buyin")).Id);
    }

    private Result JoinAny(CommandCall call)
    {
        var kind = m_Catalogue.Find(call.Body.Long("locationId")) ?? throw Refusal.UnknownLocation();
        var isPrivate = call.Body.Long("privacyLevel") != 0;
        return Maintenance(kind) ?? joined(floor.Join(call.Player, kind, call.Body.Long("buyin"), isPrivate).Id);
    }

    /// <param name="kind">Null for a table that is gone: only a closed server has to do with that.</param>
    private Result? Maintenance(TableKind? kind) =>
        (kind is not null || m_Catalogue.IsServerClosed) && m_Catalogue.Maintenance(kind) is { Count: > 0 } states
            ? new("OnSaloonMaintenance", new() { ["locationStates"] = states })
            : null;
}
