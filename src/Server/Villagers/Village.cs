using Quillfern.Protocol.Catalogue;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Villagers;

/// <summary>Which villager sits where.</summary>
public sealed class Village(IReadOnlyCollection<Table> tables, TableCatalogue catalogue, ServerClock clock)
{
    /// <summary>Tables of villagers are counted through, for each of their pastimes anew.</summary>
    private const int TABLES_AT_ONCE = 256, FOR_SOMEBODY = 128;

    /// <summary>A cup waits so long for players.</summary>
    private const int SECONDS_TO_GATHER = 5 * 60;

    /// <summary>The table to which each was called last.</summary>
    private readonly Dictionary<int, int> m_Calls = [];

    /// <summary>Where those have gone who want a player's company.</summary>
    private readonly Dictionary<int, (VillagerTable Table, long Until)> m_Waiting = [];

    /// <summary>A player wants him there. He puts his tea down, comes as soon as he can, and stays while others have had enough.</summary>
    public void Call(Villager villager, Table table) => GameLoop.Start(async () =>
    {
        await clock.Wait(TimeSpan.FromSeconds(Random.Shared.Next(2, 7)));
        // Nobody could tell him from a guest who has the same face.
        if (CalledTo(table).Any(guest => guest != villager.Id && Villager.Find(guest)?.Picture == villager.Picture)) return;
        m_Calls[villager.Id] = table.Id;
        table.Wake();
    });

    public bool IsCalled(int villager, Table table) => m_Calls.GetValueOrDefault(villager) == table.Id;

    /// <summary>The villagers who were called to a table, and sit there or are on their way.</summary>
    public IEnumerable<int> CalledTo(Table table) => m_Calls.Where(call => call.Value == table.Id).Select(static call => call.Key);

    /// <summary>The table at which the villager is awaited, while a seat is free there; null for none.</summary>
    public Table? AwaitedAt(int villager) =>
        m_Calls.TryGetValue(villager, out var wanted)
        && tables.FirstOrDefault(table => table.Id == wanted) is { Seats.HasRoom: true } table && table.Seats.Of(villager) is null ? table : null;

    public bool IsSeated(int villager) => tables.Any(table => table.Seats.Of(villager) is not null);

    /// <summary>More than one only when there are too few villagers for all tables.</summary>
    public IEnumerable<Table> TablesOf(Villager villager) => tables.Where(table => table.Seats.Of(villager.Id) is not null);

    public bool IsHere(Villager villager) =>
        VillagerSchedule.IsHere(villager, clock.Seconds) || TablesOf(villager).Any() || VillagerTableOf(villager) is not null;

    /// <summary>Null for who sits with players, and for who doesn't play.</summary>
    public VillagerTable? VillagerTableOf(Villager villager)
    {
        if (TablesOf(villager).Any() || (WaitingOf(villager) ?? PlanOf(villager)) is not { } outing) return null;
        // He has got up there while players stay.
        return tables.Any(table => table.Id == outing.Id) ? null : outing;
    }

    /// <summary>Null when nobody sits at a table of that number any more.</summary>
    public VillagerTable? FindVillagerTable(int table) =>
        Villager.All.ElementAtOrDefault(table % FOR_SOMEBODY) is { } host && VillagerTableOf(host) is { } outing && outing.Id == table ? outing : null;

    /// <summary>The villager would like to meet somebody at such a table: there he stays for a while, and keeps a seat.</summary>
    public VillagerTable WaitAt(Villager villager, TableKind kind)
    {
        var outing = VillagerTableOf(villager) is { HasRoom: true } now && now.Kind == kind
            ? now : new(villager, NumberFor(villager) + FOR_SOMEBODY, kind, HasRoom: true);
        m_Waiting[villager.Id] = (outing, clock.Seconds + VillagerSchedule.PASTIME);
        return outing;
    }

    /// <summary>The table of the villager's outing has been laid: he sits there, and stays as long as the villagers do.</summary>
    public void Settle(Villager villager, Table table)
    {
        m_Calls[villager.Id] = table.Id;
        table.Welcome(villager);
    }

    /// <summary>
    /// Somebody for a free seat: who was called, or else a new face. The villagers there see neither him nor his face at another of their
    /// tables while there are others.
    /// </summary>
    public Villager Invite(Table table)
    {
        Seat[] near = [.. tables.Where(other => table.Seats.PlayerIds.Any(other.Seats.Knows)).Append(table).SelectMany(other => other.Seats.Taken)];
        var ids = near.Select(seat => seat.PlayerId).ToHashSet();
        var faces = near.Select(seat => seat.Picture).Concat(table.Seats.PlayerIds.Select(table.FaceOf)).ToHashSet();
        return Villager.All.Where(villager => table.Seats.Of(villager.Id) is null).MinBy(villager => (
            !IsCalled(villager.Id, table) || TablesOf(villager).Any(),
            ids.Contains(villager.Id),
            faces.Contains(villager.Picture),
            TablesOf(villager).Any() || VillagerTableOf(villager) is not null,
            villager.SaloonId != table.Kind.SaloonId,
            !VillagerSchedule.IsHere(villager, clock.Seconds),
            table.Chance.Random.Next()))!;
    }

    private VillagerTable? WaitingOf(Villager villager) =>
        m_Waiting.TryGetValue(villager.Id, out var waiting)
            && clock.Seconds < waiting.Until && clock.Seconds >= waiting.Until - VillagerSchedule.PASTIME ? waiting.Table : null;

    private VillagerTable? PlanOf(Villager villager) => VillagerSchedule.GameOf(villager, clock.Seconds) is { } game && StakeOf(villager, game) is { } kind
        ? new(villager, NumberFor(villager), kind, kind.IsForMoney || VillagerSchedule.At(villager, clock.Seconds).Since < SECONDS_TO_GATHER)
        : null;

    /// <summary>At poker the villager keeps to the tables where he is at home.</summary>
    private TableKind? StakeOf(Villager villager, string game) =>
        game != SaloonTypes.CASH_GAME ? catalogue.StakeFor(game, villager.Level)
            : catalogue.Find(villager.SaloonId) is { } home && catalogue.Maintenance(home).Count == 0 ? home
            : null;

    private int NumberFor(Villager villager) => VillagerSchedule.At(villager, clock.Seconds).Number * TABLES_AT_ONCE + villager.Number;
}
