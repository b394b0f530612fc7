using System.Security.Cryptography;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Accounts;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tables;

/// <summary>Stores which tables are open, and who sits there with how many chips.</summary>
public sealed class TableStore(Database database, Purse purse)
{
    /// <summary>
    /// Stores a new table and returns its number. The number is random, since everybody who knows the number of a private table can sit
    /// down there.
    /// </summary>
    public int Open(int saloon, bool isPrivate)
    {
        while (true)
        {
            var id = RandomNumberGenerator.GetInt32(1, int.MaxValue);
            if (database.Execute($"INSERT OR IGNORE INTO poker_table (id, saloon, is_private) VALUES ({id}, {saloon}, {isPrivate})") == 1) return id;
        }
    }

    /// <summary>Stores a new table with a given number. Returns false if another table has that number.</summary>
    public bool TryOpen(int id, int saloon) =>
        database.Execute($"INSERT OR IGNORE INTO poker_table (id, saloon, is_private) VALUES ({id}, {saloon}, FALSE)") == 1;

    public IReadOnlyList<(int Id, int Saloon, bool IsPrivate)> All() =>
        database.Query($"SELECT id, saloon, is_private FROM poker_table", row => (row.GetInt32(0), row.GetInt32(1), row.GetBoolean(2)));

    public IReadOnlyList<Seat> SeatsOf(int table) => database.Query($"""
        SELECT number, account, nickname, level, seat.chips, buy_in, brought FROM seat JOIN account ON account.id = account WHERE table_id = {table}
        """, row => new Seat(row.GetInt32(0), row.GetInt32(1), row.GetString(2), row.GetInt32(3), row.GetInt64(4))
    {
        BuyIn = row.GetInt64(5),
        Brought = row.GetInt64(6),
    });

    /// <summary>Deletes a table, and moves the stacks that are still there to the players' banks.</summary>
    /// <returns>The players who sat there.</returns>
    public IReadOnlyList<int> Dissolve(int table) => database.Atomically(() =>
    {
        var seats = SeatsOf(table);
        foreach (var seat in seats) purse.Give(seat.PlayerId, Prize.Chips(seat.Chips));
        database.Execute($"DELETE FROM seat WHERE table_id = {table}");
        database.Execute($"DELETE FROM played_out WHERE table_id = {table}");
        database.Execute($"DELETE FROM poker_table WHERE id = {table}");
        return seats.Select(static seat => seat.PlayerId).ToArray();
    });

    /// <summary>Returns bets to players who left in the middle of a hand that never ended.</summary>
    /// <returns>The players who were dealt in.</returns>
    public IReadOnlyList<int> ReturnOpenBets(int table) => database.Atomically(() =>
    {
        var bets = database.Query($"SELECT account, chips FROM open_bet WHERE table_id = {table}", row => (row.GetInt32(0), row.GetInt64(1)));
        foreach (var (player, chips) in bets)
            if (chips > 0) purse.Give(player, Prize.Chips(chips));
        database.Execute($"DELETE FROM open_bet WHERE table_id = {table}");
        return bets.ConvertAll(static bet => bet.Item1);
    });

    /// <summary>
    /// Stores what a player has won or lost in a hand that was played out because the game was closed. The entry is deleted when the player
    /// comes back to their seat or loses it, or with the table.
    /// </summary>
    public void AddPlayedOut(int table, int player, long gain) => database.Execute($"""
        INSERT INTO played_out (table_id, account, gain) VALUES ({table}, {player}, {gain}) ON CONFLICT DO UPDATE SET gain = gain + excluded.gain
        """);

    /// <summary>
    /// Returns what the player has won or lost in hands that were played out without them: 0 if their bets were returned, null if there was
    /// no such hand.
    /// </summary>
    public long? PlayedOut(int table, int player) =>
        database.Query($"SELECT gain FROM played_out WHERE table_id = {table} AND account = {player}", static row => (long?)row.GetInt64(0)).SingleOrDefault();

    public void ForgetPlayedOut(int table, int player) => database.Execute($"DELETE FROM played_out WHERE table_id = {table} AND account = {player}");

    /// <param name="why">One of <see cref="LostSeats"/>.</param>
    public void AddLostSeat(int player, int table, string why) =>
        database.Execute($"INSERT OR REPLACE INTO lost_seat (account, table_id, why) VALUES ({player}, {table}, {why})");

    /// <summary>
    /// Returns why a player has lost their seat at a table while they were gone, or null if they haven't. Each loss is returned once.
    /// </summary>
    public string? TakeLostSeat(int player, int table) =>
        database.Query($"DELETE FROM lost_seat WHERE account = {player} AND table_id = {table} RETURNING why", static row => row.GetString(0))
            .SingleOrDefault();

    /// <summary>Returns why a player has lost seats at any tables while they were gone. Each loss is returned once.</summary>
    public IReadOnlyList<string> TakeLostSeats(int player) =>
        [.. database.Query($"DELETE FROM lost_seat WHERE account = {player} RETURNING why", static row => row.GetString(0)).Distinct()];
}
