using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Lobby.Catalogue;

/// <summary>Every table of the region data, in its order. What can't be read is left out; the rest stays.</summary>
public sealed class TournamentsData
{
    public IReadOnlyList<Tournament> Tournaments { get; private init; } = [];
    public IReadOnlyList<int> UnlockedLocations { get; private init; } = [];
    private IReadOnlyList<JsonElement> States { get; init; } = [];

    public static TournamentsData Read(JsonElement from) => new()
    {
        Tournaments =
        [
            .. from.Objects("regionList").SelectMany(region => region.Objects("areas")).SelectMany(area => area.Objects("areaLocations"))
                .Select(ReadOne).OfType<Tournament>(),
        ],
        UnlockedLocations = [.. from.Array("unlockedLocations").Where(static id => id.ValueKind == JsonValueKind.Number).Select(static id => (int)id.GetDouble())],
        States = [.. from.Objects("locationStates")],
    };

    /// <summary>From the player's level and, over that, what the server says of single tables.</summary>
    public void UpdateTournamentStates(IEnumerable<JsonElement>? told = null)
    {
        foreach (var tournament in Tournaments) tournament.RefreshState();
        foreach (var state in States.Concat(told ?? []))
        {
            if (Tournaments.FirstOrDefault(one => one.SaloonId == state.Int("locationId", -1)) is not { } tournament) continue;
            if (state.Text("state") == "COMING_SOON") tournament.State = TournamentState.ComingSoon;
            if (state.Text("state") == "MAINTENANCE") tournament.State = TournamentState.Maintenance;
        }
    }

    private static Tournament? ReadOne(JsonElement from)
    {
        try
        {
            return Tournament.Read(from);
        }
        catch (JsonException fault)
        {
            Log.Warning($"A table was left out of the catalogue: {fault.Message}");
            return null;
        }
    }
}
