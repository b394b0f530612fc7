using Quillfern.Protocol.Http;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Http;

namespace Quillfern.Server.Tables;

/// <summary>Sends players to their tables.</summary>
public sealed class JoinCommands(Floor floor, TableCatalogue catalogue, TableStore tables, string host)
{
    public void AddTo(Commands commands) =>
        commands["poker/play-game"] = new(Join, TellsMaintenance: true, Repeat: call => floor.KeepOn(call.PlayerId));

    private Result Join(CommandCall call)
    {
        call.TellsBank = true;
        return call.Body.Has("id") ? JoinGiven(call) : JoinAny(call);
    }

    private Result JoinGiven(CommandCall call)
    {
        _ = int.TryParse(call.Body.Text("id"), out var id);
        if (Maintenance(floor.Find(id)?.Kind) is { } closed) return closed;
        // Not thrown, since that would take back that he has been told.
        if (tables.TakeLostSeat(call.PlayerId, id)) return Result.Error(Refusal.Inactive());
        return Joined(floor.Join(call.Player, id, call.Body.Long("buyin")));
    }

    private Result JoinAny(CommandCall call)
    {
        var kind = catalogue.Find(call.Body.Long("locationId")) ?? throw Refusal.UnknownLocation();
        var isPrivate = call.Body.Long("privacyLevel") != 0;
        return Maintenance(kind) ?? Joined(floor.Join(call.Player, kind, call.Body.Long("buyin"), isPrivate));
    }

    /// <param name="kind">Null for a table that is gone: only a closed server has to do with that.</param>
    private Result? Maintenance(TableKind? kind) =>
        (kind is not null || catalogue.IsServerClosed) && catalogue.Maintenance(kind) is { Count: > 0 } states
            ? new("OnSaloonMaintenance", new() { ["locationStates"] = states })
            : null;

    private Result Joined(Table table) => new("PlayPokerGame", new() { ["id"] = table.Id, ["serverIp"] = host });
}
