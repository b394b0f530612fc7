using Quillfern.Server.Storage;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Cups;

/// <summary>The state of a tournament after its last complete hand.</summary>
/// <param name="Played">The time played so far, on which the blinds depend.</param>
/// <param name="BigBlindPlayer">The number of the player who posted the big blind in that hand, 0 before the first hand.</param>
public sealed record StoredTournament(long BuyIn, IReadOnlyList<long> Prizes, long BegunAt, TimeSpan Played, int Button, int BigBlindPlayer, int Hands);

/// <summary>The result of a player who hasn't seen it yet.</summary>
/// <param name="EndedAt">When the player's game ended, in server seconds.</param>
public sealed record StoredResult(int Player, Placing Placing, long EndedAt, TimeSpan Duration);

/// <summary>
/// Stores a running tournament with all stacks, including those of villagers, and the results that players haven't seen yet.
/// </summary>
internal sealed class TournamentStore(Database database, int table)
{
    public static IReadOnlyList<string> Storage { get; } =
    [
        """
        CREATE TABLE tournament (
            table_id INTEGER PRIMARY KEY, buy_in INTEGER NOT NULL, prizes TEXT NOT NULL, begun_at INTEGER NOT NULL,
            played INTEGER NOT NULL DEFAULT 0, button INTEGER NOT NULL DEFAULT -1, hands INTEGER NOT NULL DEFAULT 0) STRICT
        """,
        // The place is null while the player is still in. The row is deleted when the player has seen their result.
        """
        CREATE TABLE entrant (
            table_id INTEGER NOT NULL REFERENCES tournament (table_id), player INTEGER NOT NULL, seat INTEGER NOT NULL, chips INTEGER NOT NULL,
            place INTEGER, prize INTEGER NOT NULL DEFAULT 0, ended_at INTEGER NOT NULL DEFAULT 0, duration INTEGER NOT NULL DEFAULT 0,
            PRIMARY KEY (table_id, player)) STRICT, WITHOUT ROWID
        """,
    ];

    public const string LATER_STORAGE = "ALTER TABLE tournament ADD COLUMN big_blind_player INTEGER NOT NULL DEFAULT 0";

    /// <summary>Adapts running cups, since all blinds have become five times as high.</summary>
    public const string HIGHER_STACKS = "UPDATE entrant SET chips = chips * 5";

    public void Begin(StoredTournament tournament, IEnumerable<Seat> seats)
    {
        database.Execute($"""
            INSERT INTO tournament (table_id, buy_in, prizes, begun_at)
            VALUES ({table}, {tournament.BuyIn}, {string.Join(' ', tournament.Prizes)}, {tournament.BegunAt})
            """);
        foreach (var seat in seats)
            database.Execute($"INSERT INTO entrant (table_id, player, seat, chips) VALUES ({table}, {seat.PlayerId}, {seat.Number}, {seat.Chips})");
    }

    public StoredTournament? Find() =>
        database.Query($"SELECT buy_in, prizes, begun_at, played, button, big_blind_player, hands FROM tournament WHERE table_id = {table}",
        static row => new StoredTournament(row.GetInt64(0), [.. row.GetString(1).Split(' ').Select(long.Parse)], row.GetInt64(2),
            TimeSpan.FromMilliseconds(row.GetInt64(3)), row.GetInt32(4), row.GetInt32(5), row.GetInt32(6)))
        .SingleOrDefault();

    /// <summary>Returns the seats of the players who are still in.</summary>
    public IReadOnlyList<Seat> Seats() => database.Query($"""
        SELECT seat, player, entrant.chips, coalesce(nickname, ''), coalesce(level, 1)
        FROM entrant LEFT JOIN account ON account.id = player WHERE table_id = {table} AND place IS NULL
        """, static row => Villager.Find(row.GetInt32(1)) is { } villager
            ? new Seat(row.GetInt32(0), villager.Id, villager.Name, villager.Level, row.GetInt64(2)) { Villager = villager }
            : new Seat(row.GetInt32(0), row.GetInt32(1), row.GetString(3), row.GetInt32(4), row.GetInt64(2)));

    public IReadOnlyList<StoredResult> Results() => database.Query($"""
        SELECT player, seat, place, prize, ended_at, duration FROM entrant WHERE table_id = {table} AND place IS NOT NULL
        """, static row => new StoredResult(row.GetInt32(0),
            new(row.GetInt32(1), row.GetInt32(2), row.GetInt64(3)), row.GetInt64(4), TimeSpan.FromSeconds(row.GetInt64(5))));

    public void StoreHand(TimeSpan played, int button, int bigBlindPlayer, int hands, IEnumerable<Seat> seats)
    {
        database.Execute($"""
            UPDATE tournament SET played = {(long)played.TotalMilliseconds}, button = {button}, big_blind_player = {bigBlindPlayer}, hands = {hands}
            WHERE table_id = {table}
            """);
        foreach (var seat in seats) StoreChips(seat);
    }

    public void StoreChips(Seat seat) => database.Execute($"UPDATE entrant SET chips = {seat.Stack} WHERE table_id = {table} AND player = {seat.PlayerId}");

    public void Place(StoredResult result) => database.Execute($"""
        UPDATE entrant SET chips = 0, place = {result.Placing.Place}, prize = {result.Placing.Prize},
        ended_at = {result.EndedAt}, duration = {(long)result.Duration.TotalSeconds}
        WHERE table_id = {table} AND player = {result.Player}
        """);

    public void Delete(int player) => database.Execute($"DELETE FROM entrant WHERE table_id = {table} AND player = {player}");

    public void Delete() => database.Atomically(() =>
    {
        database.Execute($"DELETE FROM entrant WHERE table_id = {table}");
        database.Execute($"DELETE FROM tournament WHERE table_id = {table}");
    });
}
