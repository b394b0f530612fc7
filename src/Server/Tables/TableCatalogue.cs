using Quillfern.Protocol.Lobby;
using Quillfern.Server.Core;

namespace Quillfern.Server.Tables;

/// <summary>The kinds of tables that players can choose from.</summary>
/// <param name="schedule">Knows when the locations of limited time are open.</param>
public sealed class TableCatalogue(Schedule schedule)
{
    private readonly List<TableKind> m_Kinds = [];
    private readonly HashSet<int> m_Closed = [];

    /// <summary>The points that a won hand brings the player's club. 0 if there are no clubs.</summary>
    public int ClubPoints { get; set; }

    /// <summary>Whether the whole server is in maintenance. It then refuses nearly all commands.</summary>
    public bool IsServerClosed { get; private set; }

    public TableKind? Find(long saloonId) => m_Kinds.Find(kind => kind.SaloonId == saloonId);

    /// <summary>
    /// Returns the templates of one type of table, the most expensive first. Those of limited time come before all others, since clients lead
    /// players to the last one.
    /// </summary>
    public IReadOnlyList<int> TemplatesOf(string saloon) =>
    [
        .. m_Kinds.Where(kind => kind.Saloon == saloon).OrderByDescending(static kind => (kind.OpenDuring is not null, kind.MinBuyIn))
            .Select(static kind => kind.Template),
    ];

    /// <summary>
    /// Returns the location of the given type with the highest required level that isn't above the player's level. Event tables,
    /// tables of limited time and locations in maintenance are left out. Null if there is none.
    /// </summary>
    /// <param name="fits">A further condition for the location; null for none.</param>
    public TableKind? StakeFor(string saloon, int level, Func<TableKind, bool>? fits = null) =>
        m_Kinds.Where(kind => kind.Saloon == saloon && kind is { Event: null, OpenDuring: null, MaxBuyIn: > 0 } && kind.Level <= level)
            .Where(kind => !m_Closed.Contains(kind.SaloonId) && fits?.Invoke(kind) != false)
            .MaxBy(static kind => kind.Level);

    /// <summary>
    /// Adds the locations of a game. The catalogue is kept when a test restarts the server, so locations that it already has are skipped.
    /// </summary>
    public void Offer(IEnumerable<TableKind> kinds) => m_Kinds.AddRange(kinds.Where(kind => Find(kind.SaloonId) is null));

    /// <summary>Replaces the location with the same number. Tables that are open keep the old rules.</summary>
    public void Replace(TableKind kind) => m_Kinds[m_Kinds.FindIndex(old => old.SaloonId == kind.SaloonId)] = kind;

    /// <summary>Begins or ends the maintenance of a location, or of the whole server if <paramref name="saloonId"/> is null.</summary>
    public void SetMaintenance(bool isOn, int? saloonId)
    {
        if (saloonId is null) IsServerClosed = isOn;
        foreach (var kind in m_Kinds.Where(kind => saloonId is null || kind.SaloonId == saloonId))
            if (isOn) m_Closed.Add(kind.SaloonId);
            else m_Closed.Remove(kind.SaloonId);
    }

    /// <summary>
    /// Returns the locations in maintenance. If <paramref name="only"/> is given, returns only this location, or nothing if it isn't in
    /// maintenance.
    /// </summary>
    public IReadOnlyList<LocationState> Maintenance(TableKind? only = null) =>
        [.. m_Closed.Where(id => only is null || id == only.SaloonId).Order().Select(static id => new LocationState
        {
            LocationId = id,
            State = LocationState.MAINTENANCE,
        })];

    public RegionData Describe() => new()
    {
        States = Maintenance(),
        Regions = [new() { Areas = [new() { Locations = [.. m_Kinds.Select(Describe)] }] }],
    };

    private Location Describe(TableKind kind)
    {
        var location = kind.ToLocation(kind.OpenDuring is { } occasions ? schedule.Of(occasions).FirstOrDefault() : null);
        // Lessons don't count for clubs.
        if (ClubPoints > 0 && location.Template is { PokerTutorial: null } template)
            (template.ClubPoints, template.ClubPointsLabel) = ($"{ClubPoints}", "gold");
        return location;
    }
}
