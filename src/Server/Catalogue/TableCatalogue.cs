using Quillfern.Protocol.Catalogue;
using Quillfern.Server.Poker.Tables;

namespace Quillfern.Server.Catalogue;

/// <summary>The tables that players can choose from.</summary>
public sealed class TableCatalogue
{
    private readonly List<TableKind> m_Kinds = [.. CashKind.All];
    private readonly HashSet<int> m_Closed = [];

    /// <summary>Nothing can be played, and no command is answered.</summary>
    public bool IsServerClosed { get; private set; }

    public TableKind? Find(long saloonId) => m_Kinds.Find(kind => kind.SaloonId == saloonId);

    /// <summary>The kinds of tables of one type, the cheapest last.</summary>
    public IReadOnlyList<int> TemplatesOf(string saloon) =>
        [.. m_Kinds.Where(kind => kind.Saloon == saloon).OrderByDescending(static kind => kind.MinBuyIn).Select(static kind => kind.Template)];

    /// <summary>The best tables of a type that are open to somebody of that level at any time; null when none fit.</summary>
    public TableKind? StakeFor(string saloon, int level, Func<TableKind, bool>? fits = null) =>
        m_Kinds.Where(kind => kind.Saloon == saloon && kind is { Event: null, MaxBuyIn: > 0 } && kind.Level <= level)
            .Where(kind => !m_Closed.Contains(kind.SaloonId) && fits?.Invoke(kind) != false)
            .MaxBy(static kind => kind.Level);

    /// <summary>Adds the tables of another game. They outlive a restart, and are offered once.</summary>
    public void Offer(IEnumerable<TableKind> kinds) => m_Kinds.AddRange(kinds.Where(kind => Find(kind.SaloonId) is null));

    /// <summary>Takes the place of the kind with the same number; tables that are open stay as they are.</summary>
    public void Replace(TableKind kind) => m_Kinds[m_Kinds.FindIndex(old => old.SaloonId == kind.SaloonId)] = kind;

    /// <summary>Puts one location into maintenance or takes it out, or the whole server.</summary>
    public void SetMaintenance(bool isOn, int? saloonId)
    {
        if (saloonId is null) IsServerClosed = isOn;
        foreach (var kind in m_Kinds.Where(kind => saloonId is null || kind.SaloonId == saloonId))
            if (isOn) m_Closed.Add(kind.SaloonId);
            else m_Closed.Remove(kind.SaloonId);
    }

    /// <summary>The locations in maintenance, or only one of them.</summary>
    public IReadOnlyList<LocationState> Maintenance(TableKind? only = null) =>
        [.. m_Closed.Where(id => only is null || id == only.SaloonId).Order().Select(static id => new LocationState
        {
            LocationId = id,
            State = LocationState.MAINTENANCE,
        })];

    public RegionData Describe() => new()
    {
        States = Maintenance(),
        Regions = [new() { Areas = [new() { Locations = [.. m_Kinds.Select(static kind => kind.ToLocation())] }] }],
    };
}
