using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.Http;
using Quillfern.Server.EventTables;
using Quillfern.Server.Poker.Tables;

namespace Quillfern.Server.TableOfTheDay;

/// <summary>Each day, by UTC, experience and league points count twice at another cash table.</summary>
public sealed class TableOfTheDayFeature(Services services) : Feature
{
    private const int FACTOR = 2;
    private const long DAY = 24 * 60 * 60;

    private TableBoost? m_Staged;

    public override string Name => "table of the day";

    /// <summary>Today's and tomorrow's: clients ask once.</summary>
    private IEnumerable<TableBoost> Boosts
    {
        get
        {
            if (m_Staged is not null) return [m_Staged];
            // Tests are the same on every day.
            if (services.IsTest) return [];
            var today = services.Clock.Seconds / DAY;
            return [Of(today), Of(today + 1)];
        }
    }

    /// <summary>Also at the one that takes its place for an event.</summary>
    public int FactorAt(CashKind kind) => Boosts.Any(boost => boost.TournamentId == EventTablesFeature.PlaceOf(kind) && boost.IsOn(services.Clock.Seconds)) ? FACTOR : 1;

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) =>
        dataPairs[TableBoost.DATA_PAIR] = JsonText.Print(new JsonArray([.. Boosts.Select(static boost => boost.ToJson())]));

    /// <summary>For tests: a table of their choice, from now on.</summary>
    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "tableOfTheDay") return null;
        var kind = CashKind.All.FirstOrDefault(kind => kind.SaloonId == order.Int("saloonId")) ?? throw new FormatException("There is no such cash table.");
        m_Staged = Make(kind, services.Clock.Seconds, services.Clock.Seconds + order.Long("seconds"));
        return [];
    }

    private static TableBoost Of(long day) => Make(CashKind.All[(int)(day % CashKind.All.Count)], day * DAY, (day + 1) * DAY);

    private static TableBoost Make(CashKind kind, long start, long end) =>
        new() { Type = TableBoost.EXPERIENCE, Text = $"{FACTOR}×", OldValue = kind.XpMultiplier, TournamentId = kind.SaloonId, StartTime = start, EndTime = end };
}
