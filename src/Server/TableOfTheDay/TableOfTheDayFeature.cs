using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Lobby;
using Quillfern.Server.Core;
using Quillfern.Server.Cups;
using Quillfern.Server.EventTables;
using Quillfern.Server.Lobby;
using Quillfern.Server.Poker.Tables;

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

    /// <summary>
    /// Returns the factor for experience and league points at a table. If an event table replaces the table of the day, the event table has
    /// this factor, too.
    /// </summary>
    public int FactorAt(CashKind kind) =>
        services.Schedule.Now(TABLE) is { } today && TableOf(today.Number).SaloonId == EventTablesFeature.PlaceOf(kind) ? FACTOR : 1;

    /// <summary>Returns the factor for league points at a cup.</summary>
    public int LeagueFactorAt(TournamentKind kind) =>
        services.Schedule.Now(CUP) is { } today && CupOf(today.Number).SaloonId == kind.SaloonId ? FACTOR : 1;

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
