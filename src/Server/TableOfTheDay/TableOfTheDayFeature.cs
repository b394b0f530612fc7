using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.EventTables;
using Quillfern.Server.Poker.Tables;

namespace Quillfern.Server.TableOfTheDay;

/// <summary>Doubles experience and league points at one cash table, which changes every day, by UTC.</summary>
public sealed class TableOfTheDayFeature(Services services) : Feature
{
    private const int FACTOR = 2;
    private const string BOOST = "tableOfTheDay";

    public override string Name => "table of the day";

    public override void Begin() => services.Schedule.Plan(BOOST, Rhythms.Daily, static (number, wish) => TableOf(number).SaloonId == wish.Int("saloonId"));

    /// <summary>
    /// Returns the factor for experience and league points at a table. If an event table replaces the table of the day, the event table has
    /// this factor, too.
    /// </summary>
    public int FactorAt(CashKind kind) =>
        services.Schedule.Now(BOOST) is { } today && TableOf(today.Number).SaloonId == EventTablesFeature.PlaceOf(kind) ? FACTOR : 1;

    /// <summary>Adds the tables of today and tomorrow, because clients ask only once.</summary>
    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) =>
        dataPairs[TableBoost.DATA_PAIR] = JsonText.Print(new JsonArray([.. services.Schedule.Of(BOOST).Select(static day => Make(day).ToJson())]));

    /// <summary>Lets tests choose the table, which then counts double from now on.</summary>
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
