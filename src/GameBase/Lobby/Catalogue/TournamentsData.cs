using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Lobby;

namespace Quillfern.GameBase.Lobby.Catalogue;

/// <summary>
/// All tables that the server has described, in the server's order. Locations without a template or with too many seats are left out, and
/// wheels without a buy-in.
/// </summary>
public sealed class TournamentsData(RegionData data)
{
    /// <summary>The number of places that can be drawn round a table.</summary>
    private const int MOST_SEATS = 9, MOST_AT_BLACKJACK = 5;

    /// <summary>The last state that the server has reported for single tables, by their location.</summary>
    private readonly Dictionary<int, string> m_States = data.States
        .DistinctBy(static state => state.LocationId)
        .ToDictionary(static state => state.LocationId, static state => state.State);

    public IReadOnlyList<Tournament> Tournaments { get; } = [.. data.Locations.Select(Make).OfType<Tournament>()];
    public IReadOnlyList<int> UnlockedLocations => data.Unlocked;
    public bool HasMaintenance => m_States.ContainsValue(LocationState.MAINTENANCE);

    /// <summary>Sets the state of every table, first from the player's level and then from what the server has reported.</summary>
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

    /// <summary>Replaces all states that the server has reported. A table that is no longer listed is open again.</summary>
    public void ReplaceStates(IEnumerable<LocationState> states)
    {
        m_States.Clear();
        UpdateTournamentStates(states);
    }

    /// <summary>Removes the state that the server has reported for a table, since the table is open again.</summary>
    public void NoteOpen(Tournament table)
    {
        m_States.Remove(table.SaloonId);
        table.RefreshState();
    }

    private static Tournament? Make(Location location)
    {
        if (location.Template is { } template
            && template.SeatCount <= (Tournament.Convert(location.Type) == TournamentType.Blackjack ? MOST_AT_BLACKJACK : MOST_SEATS)
            && (location.Type != SaloonTypes.SPIN_AND_PLAY || template.SpinAndPlayConfigs.Count > 0))
            return Tournament.Of(location, template);
        Log.Warning($"{location.Uid} was left out of the catalogue: it has no template, no buy-in or too many seats.");
        return null;
    }
}
