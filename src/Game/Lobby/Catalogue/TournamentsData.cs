using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Catalogue;

namespace Quillfern.Game.Lobby.Catalogue;

/// <summary>Every table of the region data, in its order. What nobody could sit down at is left out; the rest stays.</summary>
public sealed class TournamentsData(RegionData told)
{
    public IReadOnlyList<Tournament> Tournaments { get; } = [.. told.Locations.Select(Make).OfType<Tournament>()];
    public IReadOnlyList<int> UnlockedLocations => told.Unlocked;

    /// <summary>From the player's level and, over that, what the server says of single tables.</summary>
    public void UpdateTournamentStates(IEnumerable<LocationState>? news = null)
    {
        foreach (var tournament in Tournaments) tournament.RefreshState();
        foreach (var state in told.States.Concat(news ?? []))
        {
            if (Tournaments.FirstOrDefault(one => one.SaloonId == state.LocationId) is not { } tournament) continue;
            if (state.State == LocationState.COMING_SOON) tournament.State = TournamentState.ComingSoon;
            if (state.State == LocationState.MAINTENANCE) tournament.State = TournamentState.Maintenance;
        }
    }

    private static Tournament? Make(Location location)
    {
        if (location.Template is { } template) return Tournament.Of(location, template);
        Log.Warning($"{location.Uid} was left out of the catalogue: it has no template.");
        return null;
    }
}
