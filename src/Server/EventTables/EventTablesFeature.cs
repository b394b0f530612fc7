using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.News;
using Quillfern.Server.Calendar;
using Quillfern.Server.Core;
using Quillfern.Server.Cups;
using Quillfern.Server.News;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.EventTables;

/// <summary>
/// Special tables that are only open on certain days of the week, by UTC. Some of them replace an ordinary table, others are open beside all
/// ordinary ones. When the time is over, players who sit at such a table can play on.
/// </summary>
public sealed class EventTablesFeature(Services services) : Feature
{
    /// <summary>The tables that replace an ordinary one, each with its day and with the location that it replaces.</summary>
    private static readonly (TableKind Table, DayOfWeek Day, int Original)[] m_Tables =
    [
        (new SitNGoKind(2101, 1, 10_000, 58_000, 23_000, 2)
        {
            Event = GameEventKinds.POKER_PARTY,
            SeatCount = 9,
            Ticket = ItemIds.SIT_N_GO_TICKET,
            Ring = ItemIds.RINGS + 3,
            LaterRings = [ItemIds.RINGS + 4, ItemIds.RINGS + 5],
            Look = Dyed("D8489A", "art/lobby/feature_sitngo", isSpecial: true),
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

    /// <summary>
    /// The tables that are open beside all others, each with the middle part of the text keys of its article in the evening paper.
    /// </summary>
    private static readonly (TableKind Table, Rhythm Rhythm, string Article)[] m_Limited =
    [
        (new SitNGoKind(2011, 1, 8_000, 14_000, 5_000, 1)
        {
            OpenDuring = "ticketCup",
            TicketToWin = ItemIds.ACORN_TICKET,
            Look = Dyed("B8693A", "art/icons/acorn", isSpecial: true, bringsTicket: true),
        }, Rhythms.Weekly(DayOfWeek.Thursday, DayOfWeek.Friday), "TICKET_CUP"),
        (new SpinAndPlayKind(3002, [(5_000, 2, 1)], [(2, 731_800), (4, 259_100), (25, 8_000), (100, 1_000), (500, 100)])
        {
            OpenDuring = "starWheel",
            Ring = ItemIds.RINGS + 2,
            Look = Dyed("5B4FB0", "art/icons/star", isSpecial: true),
        }, EveryOtherMonday(0), "SPECIAL_WHEEL"),
        (new SpinAndPlayKind(3003, [(5_000, 1, 1)], [(2, 900_000), (3, 80_000), (5, 15_000), (10, 4_500), (50, 500)])
        {
            OpenDuring = "ticketWheel",
            TicketToWin = ItemIds.SIT_N_GO_TICKET,
            Look = Dyed("C98A2E", "art/tokens/lantern", isSpecial: true, bringsTicket: true),
        }, EveryOtherMonday(1), "SPECIAL_WHEEL"),
    ];

    public override string Name => "event tables";

    /// <summary>Returns the location that a table replaces, or the table's own location if it replaces none.</summary>
    public static int PlaceOf(TableKind table) =>
        Array.Find(m_Tables, one => one.Table.SaloonId == table.SaloonId) is { Table: not null } found ? found.Original : table.SaloonId;

    public override void Begin()
    {
        TableKind[] all = [.. m_Tables.Select(static one => one.Table), .. m_Limited.Select(static one => one.Table)];
        services.Floor.Catalogue.Offer(all.OfType<CashKind>());
        services.Get<CupsFeature>()?.Offer([.. all.OfType<TournamentKind>()]);
        foreach (var (table, day, original) in m_Tables)
        {
            services.Schedule.Plan(table.Event!, Rhythms.Weekly(day));
            services.Get<CalendarFeature>()?.Add(table.Event!, _ => new() { Original = original, Replacement = table.SaloonId });
        }
        foreach (var (table, rhythm, article) in m_Limited)
        {
            services.Schedule.Plan(table.OpenDuring!, rhythm);
            if (services.Get<NewsFeature>() is not { } news) continue;
            news.Articles.Add(_ => ArticleAbout(table, article));
            news.Events.Add((table.OpenDuring!, article));
        }
    }

    /// <param name="turn">0 for the weeks with an even number, 1 for all others.</param>
    private static Rhythm EveryOtherMonday(int turn) => second => Rhythms.Weekly(DayOfWeek.Monday)(second).Where(day => day.Number % 2 == turn);

    /// <summary>
    /// Returns the article about a table while the table is open, null at other times. Its number is always the same, so that players who have
    /// read it get no further letter about it.
    /// </summary>
    private Announcement? ArticleAbout(TableKind table, string key) => services.Schedule.Now(table.OpenDuring!) is { } open
        ? NewsFeature.Make(table.SaloonId, open.Start, open.End, key, Announcement.PLAY_NOW, "art/deals/evening", table.Template)
        : null;

    /// <summary>Returns the looks of a table whose colour and emblem set it apart from ordinary ones.</summary>
    /// <param name="isSpecial">Whether Mr Halvestra explains the table in other words than an ordinary one of its game.</param>
    private static TournamentVisuals Dyed(string colour, string emblem, bool isSpecial = false, bool bringsTicket = false) => new()
    {
        TournamentSpecial = isSpecial,
        TournamentSatellite = bringsTicket,
        TournamentColor = colour,
        TournamentLogoUrl = emblem,
        TableInsideColor = colour,
        TableGlowColor = colour,
        TableBackgroundColor = colour,
        BokehTinyColor = "FFF6E0",
        BokehMediumColor = "FFE9A8",
        BokehLargeColor1 = colour,
        TableLogoLeftUrl = emblem,
        TableLogoRightUrl = emblem,
    };
}
