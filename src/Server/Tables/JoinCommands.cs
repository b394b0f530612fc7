using Quillfern.Protocol.Http;
using Quillfern.Server.Http;

namespace Quillfern.Server.Tables;

/// <summary>Sends players to their tables.</summary>
public sealed class JoinCommands(Floor floor, string host)
{
    public void AddTo(Dictionary<string, Command> commands) => commands["poker/play-game"] = new(Join);

    private Result Join(CommandCall call)
    {
        call.TellsBank = true;
        var (body, player) = (call.Body, call.Player);
        var buyIn = body.Long("buyin");
        var table = body.ContainsKey("id")
            ? floor.Join(player, body.Text("id"), buyIn)
            : floor.Join(player, body.Long("locationId"), buyIn, isPrivate: body.Long("privacyLevel") != 0);
        return new("PlayPokerGame", new() { ["id"] = table.Id, ["serverIp"] = host });
    }
}
