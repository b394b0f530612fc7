using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Lobby;
using Quillfern.Server.Core;
using Quillfern.Server.Cups;
using Quillfern.Server.EventTables;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.TableOfTheDay;

/// <summary>
/// Doubles experience and league points at one cash table, and only league points at one cup. Both change every day, by UTC.
/// </summary>
public sealed class TableOfTheDayFeature(Services services) : Feature
{
    private const int FACTOR = 2;
    private const string TABLE = "tableOfTheDay", CUP = "cupOfTheDay";

    /// <summary>The cups that take turns. The first one isn't among them, since the poker party replaces it once a week.</summary>
    private static readonly IReadOnlyList<TournamentKind> m_Cups = [.. SitNGoKind.All.Skip(1)];

    public override string Name => "table of the day";

    public override void Begin()
    {
        services.Schedule.Plan(TABLE, Rhythms.Daily, static (number, wish) => TableOf(number).SaloonId == wish.Int("saloonId"));
        services.Schedule.Plan(CUP, Rhythms.Daily, static (number, wish) => CupOf(number).SaloonId == wish.Int("saloonId"));
    }

    /// <summary>Doubles the table and the cup of the day. If an event table replaces one of them, the event table counts double, too.</summary>
    public override int FactorAt(TableKind kind)
    {
        var place = EventTablesFeature.PlaceOf(kind);
        return services.Schedule.Now(TABLE) is { } table && TableOf(table.Number).SaloonId == place
            || services.Schedule.Now(CUP) is { } cup && CupOf(cup.Number).SaloonId == place ? FACTOR : 1;
    }

    /// <summary>Adds the tables and cups of today and tomorrow, because clients ask only once.</summary>
    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        TableBoost[] boosts =
        [
            .. services.Schedule.Of(TABLE).SelectMany(static day => ((string[])[TableBoost.EXPERIENCE, TableBoost.LEAGUE_POINTS])
                .Select(type => Make(type, TableOf(day.Number), day))),
            .. services.Schedule.Of(CUP).Select(static day => Make(TableBoost.LEAGUE_POINTS, CupOf(day.Number), day)),
        ];
        var now = services.Clock.Seconds;
        dataPairs[TableBoost.DATA_PAIR] = Print(boosts.Where(boost => boost.IsOn(now)));
        dataPairs[TableBoost.LATER_PAIR] = Print(boosts.Where(boost => boost.StartTime > now));

        static string Print(IEnumerable<TableBoost> boosts) => JsonText.Print(new JsonArray([.. boosts.Select(static boost => boost.ToJson())]));
    }

    /// <summary>Lets tests choose the table or cup, which then counts double from now on.</summary>
    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name is not (TABLE or CUP)) return null;
        services.Schedule.Stage(name, 0, order.Long("seconds"), order);
        return [];
    }

    private static CashKind TableOf(long day) => CashKind.All[(int)(day % CashKind.All.Count)];

    private static TournamentKind CupOf(long day) => m_Cups[(int)(day % m_Cups.Count)];

    private static TableBoost Make(string type, TableKind table, Occasion day) => new()
    {
        Type = type,
        Text = $"{FACTOR * table.XpMultiplier}×",
        OldValue = table.XpMultiplier,
        TournamentId = table.SaloonId,
        StartTime = day.Start,
        EndTime = day.End,
    };
}
