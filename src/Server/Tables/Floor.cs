using Microsoft.Data.Sqlite;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Calendar;
using Quillfern.Server.Core;

namespace Quillfern.Server.Tables;

/// <summary>All open tables. Finds seats for players, and restores tables after a restart or a fault.</summary>
public sealed class Floor
{
    /// <summary>How many tables of one game a player may sit at.</summary>
    public const int MOST_TABLES = 4;

    /// <summary>The pause between two attempts to restore tables. It's shorter than the pause after which clients ask for their seat again.</summary>
    private static readonly TimeSpan m_RestorePause = TimeSpan.FromSeconds(0.5);

    private readonly TableServices m_Services;
    private readonly Dictionary<int, Table> m_Tables = [];

    /// <summary>Tables that a restart or a fault has ended: cups whose players were still waiting for others, and lessons.</summary>
    private readonly Dictionary<int, TableKind> m_NotBegun = [];

    /// <summary>Tables that have failed and haven't been restored yet, with the players who have left them since.</summary>
    private readonly Dictionary<int, HashSet<int>> m_Failed = [];

    /// <summary>
    /// The players who got chips back or whose hand is void, each with the table. Kept until all tables are restored, since that may take
    /// several attempts.
    /// </summary>
    private readonly HashSet<(int Table, int Player)> m_Repaid = [];

    public Floor(TableServices services, TableCatalogue catalogue) =>
        (m_Services, Catalogue, Village) = (services, catalogue, new(m_Tables.Values, catalogue, services.Clock));

    public TableCatalogue Catalogue { get; }

    public TableStore Store => m_Services.Tables;

    public IEnumerable<Table> Tables => m_Tables.Values;

    /// <inheritdoc cref="TableSeats.Changed"/>
    public event Action<int>? SeatChanged;

    public Village Village { get; }

    public Table? Find(int id) => m_Tables.GetValueOrDefault(id);

    /// <summary>Whether the table has failed and will be restored in a moment, with the seats of its players.</summary>
    public bool IsComingBack(int id) => m_Failed.ContainsKey(id);

    /// <summary>
    /// Reserves a seat at the open table of a kind that has the most players. Opens a new table if there is none with a free seat, or if
    /// the player wants a private one.
    /// </summary>
    /// <param name="withTicket">
    /// Whether the player wants to pay with a ticket. If they can't, they are refused and don't pay chips instead.
    /// </param>
    public Table Join(Account player, TableKind kind, long buyIn, bool isPrivate, bool withTicket = false)
    {
        var isPaidFor = Check(player, kind, buyIn, withTicket);
        var open = isPrivate ? null : Tables
            .Where(table => table.Kind == kind && !table.IsPrivate && !table.IsClosedTo(buyIn))
            .Where(table => table.Seats.HasRoom && !table.Seats.Knows(player.Id))
            .MaxBy(table => table.Seats.PlayerCount);
        var chosen = open ?? kind.Open(m_Services.Tables.Open(kind.SaloonId, isPrivate), isPrivate, m_Services, Village);
        chosen.Seats.Hold(player.Id, buyIn, isPaidFor);
        if (open is not null) return open;
        Add(chosen);
        GameLoop.Start(() => Run(chosen));
        return chosen;
    }

    /// <summary>Reserves a seat at a given table. A player who already sits there keeps their seat.</summary>
    /// <param name="buyIn">Negative if the player only wants to return to their seat. They never pay for a new one then.</param>
    public Table Join(Account player, int id, long buyIn, bool withTicket = false)
    {
        if (Find(id) is not { } table)
        {
            if (buyIn >= 0 && Village.FindVillagerTable(id) is { HasRoom: true } villagerTable)
                return JoinVillager(villagerTable, player, buyIn, withTicket);
            throw m_NotBegun.TryGetValue(id, out var gone) ? Refusal.NotBegun(gone.LanguageKey) : Refusal.Expired();
        }
        if (table.Expects(player.Id)) return table;
        // A player who was interrupted on the way to their seat asks again without a buy-in. Their reservation still contains the buy-in.
        if (buyIn <= 0 && table.Seats.HoldOf(player.Id) is { } hold) buyIn = hold.BuyIn;
        if (buyIn < 0) throw Refusal.Inactive(table.Reception.WhyGone(player.Id));
        var isPaidFor = Check(player, table.Kind, buyIn, withTicket, table);
        if (table.IsClosedTo(buyIn)) throw Refusal.Expired();
        return table.Seats.Hold(player.Id, buyIn, isPaidFor) ? table : throw Refusal.Full();
    }

    /// <summary>Removes a player whose client has left a table, in case the table itself wasn't told.</summary>
    /// <param name="unlessBegun">Whether a player who still sits there stays, unless the table is a cup that hasn't begun or a lesson.</param>
    /// <returns>False if the player has stayed.</returns>
    public bool Leave(int player, long id, bool unlessBegun)
    {
        if (id is not (> 0 and <= int.MaxValue)) return true;
        // If the request was late, the player may have lost their seat in the meantime. They wanted to leave, so they aren't told.
        Store.TakeLostSeat(player, (int)id);
        if (Find((int)id) is not { } table)
        {
            if (!m_Failed.TryGetValue((int)id, out var left)) return true;
            // Only cups that have begun are restored, so the player stays in this one.
            if (unlessBegun) return false;
            left.Add(player);
            return true;
        }
        if (unlessBegun && table.HasBegun && table.Expects(player)) return false;
        table.Dismiss(player);
        return true;
    }

    /// <summary>Restarts the time of the player's reservations, since the answer to their request was late.</summary>
    public void ExtendHolds(int player)
    {
        foreach (var table in Tables) table.Seats.ExtendHold(player);
    }

    /// <summary>Returns the tables to which a player can come back.</summary>
    public IReadOnlyList<OpenTable> SeatsOf(int player) =>
        [.. Tables.Where(table => table.Expects(player)).Select(table => new OpenTable
        {
            GameId = table.Id,
            Location = table.Kind.Uid,
        })];

    /// <summary>Returns the other people at the player's tables, as the player sees them.</summary>
    public IReadOnlyList<PokerPlayerData> CompanyOf(int player) =>
    [
        .. Tables.Where(table => table.Seats.Of(player) is not null)
            .SelectMany(table => table.Seats.Humans.Where(seat => seat.PlayerId != player).Select(seat => table.Introduce(seat)))
            .DistinctBy(static other => other.UserID),
    ];

    /// <summary>Closes all tables, or those of one location, after their running hands.</summary>
    public void Close(int? saloonId)
    {
        foreach (var table in Tables.Where(table => saloonId is null || table.Kind.SaloonId == saloonId)) table.Close();
    }

    /// <summary>Plays all running hands to their end without waiting for the players, and lets no new hands begin.</summary>
    /// <param name="closer">
    /// The number of the player who closes the game. Nobody else has to give up the chips that they have put in.
    /// </param>
    public void PlayOut(int closer)
    {
        m_Services.Pace.HasBreak = true;
        foreach (var table in Tables.Where(static table => table.HasBegun).ToArray())
        {
            try
            {
                table.PlayOut(closer);
            }
            catch (Exception fault)
            {
                m_Services.Log.LogError(fault, "The hand at table {Table} is void", table.Id);
            }
        }
    }

    /// <summary>Restores stored tables that aren't open. Their players can come back, but hands that were running are void.</summary>
    public void Restore()
    {
        foreach (var stored in m_Services.Tables.All().Where(stored => !m_Tables.ContainsKey(stored.Id)))
        {
            m_Repaid.UnionWith(m_Services.Tables.ReturnOpenBets(stored.Id).Select(player => (stored.Id, player)));
            var table = Catalogue.Find(stored.Saloon)?.Open(stored.Id, stored.IsPrivate, m_Services, Village);
            if (table is not null) Add(table);
            if (table is not null && IsRestored(table))
            {
                foreach (var seat in table.Seats.Taken) seat.IsHandVoid |= m_Repaid.Contains((stored.Id, seat.PlayerId));
                GameLoop.Start(() => Run(table, isRestored: true));
                continue;
            }
            if (table is { HasBegun: false }) m_NotBegun[stored.Id] = table.Kind;
            m_Tables.Remove(stored.Id);
            m_Repaid.UnionWith(m_Services.Tables.Dissolve(stored.Id).Select(player => (stored.Id, player)));
        }
        // These players may be in the lobby, where they have to see the chips that they got back.
        m_Services.Features.Each(feature => feature.AskToReload(m_Repaid.Select(static repaid => repaid.Player)));
        m_Repaid.Clear();
    }

    /// <summary>Restores one table. Returns false if that fails, so that the others can still be restored.</summary>
    private bool IsRestored(Table table)
    {
        try
        {
            return table.Restore();
        }
        catch (Exception fault)
        {
            // Players who have a seat here already would lose it after three minutes, and would be paid a second time.
            table.Abandon();
            m_Tables.Remove(table.Id);
            if (Refusal.OfDisk(fault) is not null) throw;
            m_Services.Log.LogError(fault, "Table {Table} can't be restored", table.Id);
            return false;
        }
    }

    /// <summary>Opens the table at which a villager is shown alone, and reserves a seat there for a player.</summary>
    private Table JoinVillager(VillagerTable villagerTable, Account player, long buyIn, bool withTicket)
    {
        var isPaidFor = Check(player, villagerTable.Kind, buyIn, withTicket);
        if (!m_Services.Tables.TryOpen(villagerTable.Id, villagerTable.Kind.SaloonId)) throw Refusal.Expired();
        var table = villagerTable.Kind.Open(villagerTable.Id, false, m_Services, Village);
        table.Seats.Hold(player.Id, buyIn, isPaidFor);
        Add(table);
        Village.Settle(villagerTable.Host, table);
        GameLoop.Start(() => Run(table));
        return table;
    }

    private void Add(Table table)
    {
        m_Tables[table.Id] = table;
        table.Seats.Changed += player => SeatChanged?.Invoke(player);
    }

    private async Task Run(Table table, bool isRestored = false)
    {
        try
        {
            await table.Run();
            m_Tables.Remove(table.Id);
            m_Services.Tables.Dissolve(table.Id);
        }
        catch (Exception fault)
        {
            m_Services.Log.LogError(fault, "Table {Table} has failed and is restored from the database", table.Id);
            table.Abandon(Refusal.OfDisk(fault));
            m_Tables.Remove(table.Id);
            m_Failed.TryAdd(table.Id, []);
            // A restored table may fail again immediately. The pause leaves time for everything else on the loop.
            if (isRestored) await m_Services.Clock.Pause(m_RestorePause);
            await RestoreWhenPossible();
            m_Failed.Remove(table.Id, out var left);
            foreach (var player in left ?? []) Find(table.Id)?.Dismiss(player);
        }
    }

    /// <summary>
    /// Tries to restore the tables until that succeeds. After a single attempt, a fault that lasts, such as a full disk, would leave
    /// players without their chips until the next start.
    /// </summary>
    private async Task RestoreWhenPossible()
    {
        while (true)
        {
            try
            {
                Restore();
                return;
            }
            catch (SqliteException fault)
            {
                m_Services.Log.LogWarning("Tables still wait to be restored: {Why}", fault.Message);
            }
            await m_Services.Clock.Pause(m_RestorePause);
        }
    }

    /// <summary>Whether the player could sit down at a table of this kind now.</summary>
    public bool Admits(Account player, TableKind kind) => WhyNot(player, kind, kind.MinBuyIn) is null;

    /// <param name="given">The open table that the player wants to join, null for any.</param>
    /// <returns>Whether a ticket pays for the seat.</returns>
    private bool Check(Account player, TableKind kind, long buyIn, bool withTicket, Table? given = null)
    {
        var isPaidFor = kind.IsPaidFor(player.Id, buyIn, m_Services, given);
        if (withTicket && !isPaidFor) throw Refusal.Ticket();
        return WhyNot(player, kind, buyIn, given) is { } refusal ? throw refusal : isPaidFor;
    }

    private Refusal? WhyNot(Account player, TableKind kind, long buyIn, Table? given = null)
    {
        if ((kind.Event ?? kind.OpenDuring) is { } due && m_Services.Features.Get<CalendarFeature>()?.IsOn(due) != true) return Refusal.UnknownLocation();
        var isPaidFor = kind.IsPaidFor(player.Id, buyIn, m_Services, given);
        if (!isPaidFor && !kind.IsOpenTo(player, m_Services)) return Refusal.Level();
        if (!kind.Takes(buyIn)) return Refusal.BuyIn();
        if (player.Chips < buyIn && !isPaidFor) return Refusal.NotEnoughChips();
        Table[] own = [.. Tables.Where(table => table != given && table.Seats.Knows(player.Id))];
        return own.Count(table => table.Kind.Zone == kind.Zone) >= kind.MostOfGame ? Refusal.TooManyTables()
            : own.Count(table => table.Kind.SaloonId == kind.SaloonId) >= kind.MostTables ? Refusal.TooManyOfKind()
            : null;
    }
}
