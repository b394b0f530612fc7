using System.Text.Json.Nodes;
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
    public JsonArray Maintenance(TableKind? only = null) => [.. ClosedStates(only)];

    public JsonArray Regions()
    {
        var locations = new JsonArray([.. m_Kinds.Select((kind, i) => kind.ToJson(i))]);
        locations.Add(Announced(2001, locations.Count, "Sit and go 1", "SIT_AND_GO_1", "SIT_N_GO_TOURNAMENT_SALOON", 601, 5));
        locations.Add(Announced(3001, locations.Count, "Spin and play 1", "SPIN_AND_PLAY_1", "SPIN_AND_PLAY_SALOON", 701, 3));
        return new(new JsonObject { ["areas"] = new JsonArray(new JsonObject { ["areaLocations"] = locations }) });
    }

    public JsonArray States() => [.. ClosedStates(), State(2001, "COMING_SOON"), State(3001, "COMING_SOON")];

    private IEnumerable<JsonObject> ClosedStates(TableKind? only = null) =>
        m_Closed.Where(id => only is null || id == only.SaloonId).Order().Select(id => State(id, "MAINTENANCE"));

    private static JsonObject State(int locationId, string state) => new() { ["locationId"] = locationId, ["state"] = state };

    /// <summary>A table that can't be played yet, so that the lobby shows what it will be.</summary>
    private static JsonObject Announced(int saloonId, int index, string name, string key, string type, int templateId, int seats) =>
        Location(saloonId, index, name, key, type, Template(templateId, 1, seats, seats, 10, 20, 4));

    internal static JsonObject Location(int saloonId, int index, string name, string key, string type, JsonObject template) => new()
    {
        ["uid"] = TableKind.UidOf(saloonId),
        ["saloonId"] = saloonId,
        ["index"] = index,
        ["displayIndex"] = saloonId % 1000 - 1,
        ["name"] = name,
        ["languageKeyName"] = key,
        ["type"] = type,
        ["template"] = template,
    };

    private static JsonObject Template(int id, int level, int seats, int players, int smallBlind, int bigBlind, int mostTables) => new()
    {
        ["worldTemplateId"] = id,
        ["level"] = level,
        ["seatCount"] = seats,
        ["minPlayersRequired"] = players,
        ["userDecisionTime"] = 15,
        ["blindLevels"] = new JsonArray(new JsonObject { ["smallBlind"] = smallBlind, ["bigBlind"] = bigBlind }),
        ["maxTablesForMultitable"] = mostTables,
    };
}
