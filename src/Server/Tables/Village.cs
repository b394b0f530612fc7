using Quillfern.Protocol.Lobby;
using Quillfern.Server.Core;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tables;

/// <summary>Decides which villager sits at which table.</summary>
public sealed class Village(IReadOnlyCollection<Table> tables, TableCatalogue catalogue, ServerClock clock)
{
    /// <summary>
    /// How many table numbers belong to each pastime, which lasts half an hour. The numbers from 128 on are for tables where a villager
    /// waits for a player.
    /// </summary>
    private const int TABLES_AT_ONCE = 256, FOR_SOMEBODY = 128;

    /// <summary>Seconds for which a villager's cup still has room for players.</summary>
    private const int SECONDS_TO_GATHER = 5 * 60;

    /// <summary>For each villager, the number of the table to which they were last invited.</summary>
    private readonly Dictionary<int, int> m_Invitations = [];

    /// <summary>
    /// Villagers who haven't answered an invitation to a player's table yet, each with the number of that table. One entry for each invitation.
    /// </summary>
    private readonly List<(int Villager, int Table)> m_SettingOut = [];

    /// <summary>For each villager who waits for a player: their table, and until when they wait, in server seconds.</summary>
    private readonly Dictionary<int, (VillagerTable Table, long Until)> m_Waiting = [];

    /// <summary>
    /// Invites a villager to a player's table. After a few seconds they take the next free seat, and they stay longer than other bots.
    /// </summary>
    public void Call(Villager villager, Table table) => GameLoop.Start(async () =>
    {
        m_SettingOut.Add((villager.Id, table.Id));
        await clock.Wait(TimeSpan.FromSeconds(Random.Shared.Next(2, 7)));
        m_SettingOut.Remove((villager.Id, table.Id));
        // Two villagers with the same portrait would be mixed up at the table.
        if (CalledTo(table).Any(guest => guest != villager.Id && Villager.Find(guest)?.Picture == villager.Picture)) return;
        m_Invitations[villager.Id] = table.Id;
        table.Wake();
    });

    public bool IsCalled(int villager, Table table) => m_Invitations.GetValueOrDefault(villager) == table.Id;

    /// <summary>Returns the villagers who were invited to a table, whether or not they already sit there.</summary>
    public IEnumerable<int> CalledTo(Table table) => m_Invitations.Where(call => call.Value == table.Id).Select(static call => call.Key);

    /// <summary>
    /// Returns the table to which a villager is invited, if they don't sit there and can still take a seat. Null for none. A cup that has begun
    /// has no room for them, even when others are out.
    /// </summary>
    public Table? AwaitedAt(int villager) =>
        m_Invitations.TryGetValue(villager, out var wanted) && tables.FirstOrDefault(table => table.Id == wanted) is { Seats.HasRoom: true } table
        && !table.IsClosedTo(table.Seats.BuyIns.FirstOrDefault()) && table.Seats.Of(villager) is null ? table : null;

    /// <summary>Whether a player expects the villager at their table, so that the villager can't invite anybody to their own.</summary>
    public bool IsExpected(Villager villager) => m_SettingOut.Exists(one => one.Villager == villager.Id) || AwaitedAt(villager.Id) is not null;

    /// <summary>Returns how many villagers were invited to a table a few seconds ago and haven't answered yet.</summary>
    public int CountSettingOut(Table table) => m_SettingOut.Count(one => one.Table == table.Id);

    public bool IsSeated(int villager) => tables.Any(table => table.Seats.Of(villager) is not null);

    /// <summary>
    /// Returns the tables where a villager sits with players. There is more than one only if there are too few villagers for all tables.
    /// </summary>
    public IEnumerable<Table> TablesOf(Villager villager) => tables.Where(table => table.Seats.Of(villager.Id) is not null);

    public bool IsHere(Villager villager) =>
        VillagerSchedule.IsHere(villager, clock.Seconds) || TablesOf(villager).Any() || VillagerTableOf(villager) is not null;

    /// <summary>Returns the table where a villager is shown without players. Null if they sit with players or don't play.</summary>
    public VillagerTable? VillagerTableOf(Villager villager)
    {
        if (TablesOf(villager).Any() || (WaitingOf(villager) ?? PlanOf(villager)) is not { } own) return null;
        // If that table is open, players have joined it, and the villager has left it since.
        return tables.Any(table => table.Id == own.Id) ? null : own;
    }

    /// <summary>Returns the villager's table with this number. Null if nobody sits there any more.</summary>
    public VillagerTable? FindVillagerTable(int table) =>
        Villager.All.ElementAtOrDefault(table % FOR_SOMEBODY) is { } host && VillagerTableOf(host) is { } own && own.Id == table ? own : null;

    /// <summary>Lets a villager wait for a player at a table of this kind, where a seat stays free for half an hour.</summary>
    public VillagerTable WaitAt(Villager villager, TableKind kind)
    {
        var own = VillagerTableOf(villager) is { HasRoom: true } now && now.Kind == kind
            ? now : new(villager, NumberFor(villager) + FOR_SOMEBODY, kind, HasRoom: true);
        m_Waiting[villager.Id] = (own, clock.Seconds + VillagerSchedule.PASTIME);
        return own;
    }

    /// <summary>
    /// Whether a villager has invited players to their own table less than half an hour ago, and so has to stay there, even when some have come.
    /// </summary>
    public bool IsHost(Villager villager) => WaitingOf(villager) is not null;

    /// <summary>Seats a villager at their own table, which was opened for a player. They stay as long as an invited villager.</summary>
    public void Settle(Villager villager, Table table)
    {
        m_Invitations[villager.Id] = table.Id;
        table.Welcome(villager);
    }

    /// <summary>
    /// Returns a villager for a free seat, if possible one who was invited. Otherwise avoids villagers whose portrait the players at the
    /// table already see at one of their tables.
    /// </summary>
    /// <param name="gone">Villagers who have left the table, and only come back if there is nobody else.</param>
    public Villager Invite(Table table, IReadOnlySet<int>? gone = null)
    {
        Seat[] near = [.. tables.Where(other => table.Seats.PlayerIds.Any(other.Seats.Knows)).Append(table).SelectMany(other => other.Seats.Taken)];
        var ids = near.Select(seat => seat.PlayerId).ToHashSet();
        var faces = near.Select(seat => seat.Picture).Concat(table.Seats.PlayerIds.Select(table.FaceOf)).ToHashSet();
        return Villager.All.Where(villager => table.Seats.Of(villager.Id) is null).MinBy(villager => (
            !IsCalled(villager.Id, table) || TablesOf(villager).Any(),
            ids.Contains(villager.Id),
            gone?.Contains(villager.Id) == true,
            faces.Contains(villager.Picture),
            TablesOf(villager).Any() || VillagerTableOf(villager) is not null,
            DistanceFrom(villager, table.Kind),
            !VillagerSchedule.IsHere(villager, clock.Seconds),
            table.Chance.Random.Next()))!;
    }

    /// <summary>
    /// Returns 0 for a table where the villager usually plays, 1 for another one that is open to their level, and 2 for one that isn't. At
    /// cups, blackjack and event tables, nobody is at home.
    /// </summary>
    private static int DistanceFrom(Villager villager, TableKind kind) => villager.SaloonId == kind.SaloonId ? 0 : villager.Level >= kind.Level ? 1 : 2;

    private VillagerTable? WaitingOf(Villager villager) =>
        m_Waiting.TryGetValue(villager.Id, out var waiting)
            && clock.Seconds < waiting.Until && clock.Seconds >= waiting.Until - VillagerSchedule.PASTIME ? waiting.Table : null;

    private VillagerTable? PlanOf(Villager villager) => VillagerSchedule.GameOf(villager, clock.Seconds) is { } game && StakeOf(villager, game) is { } kind
        ? new(villager, NumberFor(villager), kind, kind.IsForMoney || VillagerSchedule.At(villager, clock.Seconds).Since < SECONDS_TO_GATHER)
        : null;

    /// <summary>
    /// Returns the kind of table that a villager chooses for a game. For cash games, it's always the villager's home location, or null
    /// while that location is closed.
    /// </summary>
    private TableKind? StakeOf(Villager villager, string game) =>
        game != SaloonTypes.CASH_GAME ? catalogue.StakeFor(game, villager.Level)
            : catalogue.Find(villager.SaloonId) is { } home && catalogue.Maintenance(home).Count == 0 ? home
            : null;

    private int NumberFor(Villager villager) => VillagerSchedule.At(villager, clock.Seconds).Number * TABLES_AT_ONCE + villager.Number;
}
