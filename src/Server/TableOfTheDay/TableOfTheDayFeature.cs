using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.EventTables;
using Quillfern.Server.Poker.Tables;

namespace Quillfern.Server.TableOfTheDay;

/// <summary>Each day, by UTC, experience and league points count twice at another cash table.</summary>
public sealed class TableOfTheDayFeature(Services services) : Feature
{
    private const int FACTOR = 2;
    private const string BOOST = "tableOfTheDay";

    public override string Name => "table of the day";

    public override void Begin() => services.Schedule.Plan(BOOST, Rhythms.Daily, static (number, wish) => TableOf(number).SaloonId == wish.Int("saloonId"));

    /// <summary>The factor holds also at the table that takes the place of the day's one for an event.</summary>
    public int FactorAt(CashKind kind) =>
        services.Schedule.Now(BOOST) is { } today && TableOf(today.Number).SaloonId == EventTablesFeature.PlaceOf(kind) ? FACTOR : 1;

    /// <summary>Today's and tomorrow's: clients ask once.</summary>
    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) =>
        dataPairs[TableBoost.DATA_PAIR] = JsonText.Print(new JsonArray([.. services.Schedule.Of(BOOST).Select(static day => Make(day).ToJson())]));

    /// <summary>For tests: a table of their choice, from now on.</summary>
    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != BOOST) return null;
        services.Schedule.Stage(BOOST, 0, order.Long("seconds"), order);
        return [];
    }

    private static CashKind TableOf(long day) => CashKind.All[(int)(day % CashKind.All.Count)];

    private static TableBoost Make(Occasion day) => new()
    {
        Type = TableBoost.EXPERIENCE,
        Text = $"{FACTOR * TableOf(day.Number).XpMultiplier}×",
        OldValue = TableOf(day.Number).XpMultiplier,
        TournamentId = TableOf(day.Number).SaloonId,
        StartTime = day.Start,
        EndTime = day.End,
    };
}
