using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Catalogue;

namespace Quillfern.Game.Lobby.Catalogue;

/// <summary>Every table of the region data, in its order. What nobody could sit down at is left out; the rest stays.</summary>
public sealed class TournamentsData(RegionData told)
{
    /// <summary>What the server has last said of single tables, by their location.</summary>
    private readonly Dictionary<int, string> m_States = told.States
        .DistinctBy(static state => state.LocationId)
        .ToDictionary(static state => state.LocationId, static state => state.State);

    public IReadOnlyList<Tournament> Tournaments { get; } = [.. told.Locations.Select(Make).OfType<Tournament>()];
    public IReadOnlyList<int> UnlockedLocations => told.Unlocked;
    public bool HasMaintenance => m_States.ContainsValue(LocationState.MAINTENANCE);

    /// <summary>From the player's level and, over that, what the server says of single tables.</summary>
    public void UpdateTournamentStates(IEnumerable<LocationState>? news = null)
    {
        foreach (var state in news ?? []) m_States[state.LocationId] = state.State;
        foreach (var tournament in Tournaments)
        {
            tournament.RefreshState();
            var state = m_States.GetValueOrDefault(tournament.SaloonId);
            if (state == LocationState.COMING_SOON) tournament.State = TournamentState.ComingSoon;
            if (state == LocationState.MAINTENANCE) tournament.State = TournamentState.Maintenance;
        }
    }

    /// <summary>What isn't told any more is over.</summary>
    public void ReplaceStates(IEnumerable<LocationState> states)
    {
        m_States.Clear();
        UpdateTournamentStates(states);
    }

    /// <summary>Whatever has been said of this table is over.</summary>
    public void NoteOpen(Tournament table)
    {
        m_States.Remove(table.SaloonId);
        table.RefreshState();
    }

    private static Tournament? Make(Location location)
    {
        if (location.Template is { } template) return Tournament.Of(location, template);
        Log.Warning($"{location.Uid} was left out of the catalogue: it has no template.");
        return null;
    }
}
