using System.Text.Json.Nodes;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.Items;
using Quillfern.Server.Calendar;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;
using Quillfern.Server.Cups;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Tables;

namespace Quillfern.Server.EventTables;

/// <summary>
/// Special tables, each of which replaces an ordinary one on a certain day of the week, by UTC. When the day is over, players who sit at
/// such a table can play on.
/// </summary>
public sealed class EventTablesFeature(Services services) : Feature
{
    /// <summary>The special tables, each with its day and with the location that it replaces.</summary>
    private static readonly (TableKind Table, DayOfWeek Day, int Original)[] m_Tables =
    [
        (new SitNGoKind(2101, 1, 10_000, 58_000, 23_000, 2)
        {
            Event = GameEventKinds.POKER_PARTY,
            SeatCount = 9,
            Ticket = ItemIds.SIT_N_GO_TICKET,
            Ring = ItemIds.RINGS + 3,
            LaterRings = [ItemIds.RINGS + 4, ItemIds.RINGS + 5],
            Look = Dyed("D8489A", "art/lobby/feature_sitngo"),
        }, DayOfWeek.Saturday, 2001),
        (new CashKind(1103, 4, 1_000, 2_000, 40_000, 400_000, 600_000, 3_000_000, 6, 2)
        {
            Event = GameEventKinds.ROYAL_POKER,
            Rules = HandRules.Royal,
            Look = Dyed("B8323C", "art/icons/crown"),
        }, DayOfWeek.Sunday, 1003),
        (new CashKind(1102, 2, 200, 400, 4_000, 7_600, 100_000, 600_000, 9, 1)
        {
            Event = GameEventKinds.ALL_IN_OR_FOLD,
            Rules = new(IsAllInOrFold: true),
            Look = Dyed("C86A1E", "art/icons/fire"),
        }, DayOfWeek.Wednesday, 1002),
    ];

    public override string Name => "event tables";

    /// <summary>Returns the location that a table replaces, or the table's own location if it replaces none.</summary>
    public static int PlaceOf(TableKind table) =>
        Array.Find(m_Tables, one => one.Table.SaloonId == table.SaloonId) is { Table: not null } found ? found.Original : table.SaloonId;

    public override void Begin()
    {
        services.Floor.Catalogue.Offer(m_Tables.Select(static one => one.Table).OfType<CashKind>());
        services.Get<CupsFeature>()?.Offer([.. m_Tables.Select(static one => one.Table).OfType<TournamentKind>()]);
        foreach (var (table, day, original) in m_Tables)
        {
            services.Schedule.Plan(table.Event!, Rhythms.Weekly(day));
            services.Get<CalendarFeature>()?.Add(table.Event!, _ => new() { Original = original, Replacement = table.SaloonId });
        }
    }

    /// <summary>
    /// Lets clients put an event table on top of the lobby only once. After that, players who usually play for more see their usual table
    /// there, since event tables have low stakes.
    /// </summary>
    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) => dataPairs["EXCLUDE_GAME_EVENT_FROM_HUB_SCROLL_LOGIC"] = "true";

    /// <summary>Returns the looks of a table whose colour and emblem set it apart from ordinary ones.</summary>
    private static TournamentVisuals Dyed(string colour, string emblem) => new()
    {
        TournamentColor = colour,
        TournamentLogoUrl = emblem,
        TableInsideColor = colour,
        TableGlowColor = colour,
        TableLogoLeftUrl = emblem,
        TableLogoRightUrl = emblem,
    };
}
