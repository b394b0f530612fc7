using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Server.Calendar;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tournaments;

namespace Quillfern.Server.EventTables;

/// <summary>Tables with rules of their own that take the place of others for a day, by UTC. Who sits there plays on when it is over.</summary>
public sealed class EventTablesFeature(Services services) : Feature
{
    private const long DAY = 24 * 60 * 60;
    private const long TOLD_BEFORE = 7 * DAY;
    private const int FIRST_STAGED = 100_000;

    /// <summary>The kinds, with their days and the locations whose places they take.</summary>
    private static readonly (TableKind Table, DayOfWeek Day, int Original)[] m_Tables =
    [
        (new SitNGoKind(2101, 1, 10_000, 58_000, 23_000, 2) { Event = GameEventKinds.POKER_PARTY, SeatCount = 9, Ticket = ItemIds.SIT_N_GO_TICKET, Ring = ItemIds.RINGS + 3, LaterRings = [ItemIds.RINGS + 4, ItemIds.RINGS + 5], Look = Dyed("D8489A", "art/lobby/feature_sitngo") }, DayOfWeek.Saturday, 2001),
        (new CashKind(1103, 4, 1_000, 2_000, 40_000, 400_000, 400_000, 2_000_000, 6, 2) { Event = GameEventKinds.ROYAL_POKER, Rules = HandRules.Royal, Look = Dyed("B8323C", "art/icons/crown") }, DayOfWeek.Sunday, 1003),
        (new CashKind(1102, 2, 200, 400, 4_000, 8_000, 100_000, 400_000, 9, 1) { Event = GameEventKinds.ALL_IN_OR_FOLD, Rules = new(IsAllInOrFold: true), Look = Dyed("C86A1E", "art/icons/fire") }, DayOfWeek.Wednesday, 1002),
    ];

    private readonly List<(string Kind, GameEventData Event)> m_Staged = [];

    public override string Name => "event tables";

    /// <summary>The location whose place a table takes, or its own.</summary>
    public static int PlaceOf(TableKind table) => Array.Find(m_Tables, one => one.Table.SaloonId == table.SaloonId) is { Table: not null } found ? found.Original : table.SaloonId;

    public override void Begin()
    {
        services.Floor.Catalogue.Offer(m_Tables.Select(static one => one.Table).OfType<CashKind>());
        services.Get<TournamentFeature>()?.Offer([.. m_Tables.Select(static one => one.Table).OfType<TournamentKind>()]);
        if (services.Get<CalendarFeature>() is not { } calendar) return;
        foreach (var (table, day, original) in m_Tables) calendar.Events[table.Event!] = _ => [.. m_Staged.Where(one => one.Kind == table.Event).Select(static one => one.Event), .. DaysOf(table, day, original)];
    }

    /// <summary>For tests: an event that begins whenever they like.</summary>
    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "event" || Array.Find(m_Tables, one => one.Table.Event == order.Text("kind")) is not { Table: { } table } found) return null;
        var start = services.Clock.Seconds + order.Long("startsIn");
        m_Staged.Add((table.Event!, Make(table, found.Original, FIRST_STAGED + m_Staged.Count, start, start + order.Long("seconds"))));
        return new() { ["gameEventId"] = m_Staged[^1].Event.GameEventID };
    }

    /// <summary>Of this week and the next, what isn't over.</summary>
    private IEnumerable<GameEventData> DaysOf(TableKind table, DayOfWeek day, int original)
    {
        // Tests are the same on every day of the week.
        if (services.IsTest) return [];
        var now = services.Clock.Seconds;
        var week = UtcWeek.Of(now);
        return from start in (long[])[week.At(day), week.Next.At(day)]
               where start + DAY > now && start < now + TOLD_BEFORE
               select Make(table, original, (int)(start / DAY), start, start + DAY);
    }

    /// <summary>Everybody sees that this is no day like others.</summary>
    private static TournamentVisuals Dyed(string colour, string emblem) =>
        new() { TournamentColor = colour, TournamentLogoUrl = emblem, TableInsideColor = colour, TableLogoLeftUrl = emblem, TableLogoRightUrl = emblem };

    private static GameEventData Make(TableKind table, int original, int id, long start, long end) =>
        new() { GameEventID = id, StartDate = start, EndDate = end, Original = original, Replacement = table.SaloonId };
}
