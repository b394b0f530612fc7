using Quillfern.Protocol.Http;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Http;

namespace Quillfern.Server.Tables;

/// <summary>Sends players to their tables.</summary>
public sealed class JoinCommands(Floor floor, TableCatalogue catalogue, TableStore tables, string host)
{
    public void AddTo(Dictionary<string, Command> commands) =>
        commands["poker/play-game"] = new(Join, TellsMaintenance: true, Repeat: call => floor.KeepOn(call.PlayerId));

    private Result Join(CommandCall call)
    {
        call.TellsBank = true;
        var (body, player, buyIn) = (call.Body, call.Player, call.Body.Long("buyin"));
        var isGiven = body.Has("id");
        _ = int.TryParse(body.Text("id"), out var id);

        var kind = isGiven ? floor.Find(id)?.Kind : catalogue.Find(body.Long("locationId")) ?? throw Refusal.UnknownLocation();
        if (catalogue.Maintenance(kind) is { Count: > 0 } states) return new("OnSaloonMaintenance", new() { ["locationStates"] = states });
        // Not thrown, since that would take back that he has been told.
        if (isGiven && tables.TakeLostSeat(player.Id, id)) return Result.Error(Refusal.Inactive());

        var table = isGiven || kind is null ? floor.Join(player, id, buyIn) : floor.Join(player, kind, buyIn, body.Long("privacyLevel") != 0);
        return new("PlayPokerGame", new() { ["id"] = table.Id, ["serverIp"] = host });
    }
}
