/*
 * Keeps each player's board in two SQLite tables: one row with the piece and the counters, and one
 * row for each street that has been built on. Of reads both into a new Board at every call, and
 * Save writes a board back whole. A change to a board from Of is therefore lost unless the caller
 * passes it to Save.
 */
using Quillfern.Server.Storage;

namespace Quillfern.Server.Boardwalk;

internal sealed class BoardStore(Database database)
{
    public static readonly IReadOnlyList<string> Storage =
    [
        """
        CREATE TABLE board (
            account INTEGER PRIMARY KEY REFERENCES account (id), number INTEGER NOT NULL, position INTEGER NOT NULL, thrown_at INTEGER NOT NULL,
            throws INTEGER NOT NULL, place INTEGER NOT NULL, edition INTEGER NOT NULL, token INTEGER NOT NULL) STRICT
        """,
        """
        CREATE TABLE board_street (
            account INTEGER NOT NULL REFERENCES account (id), tile INTEGER NOT NULL, level INTEGER NOT NULL, PRIMARY KEY (account, tile)) STRICT, WITHOUT ROWID
        """,
    ];

    /// <summary>Returns the player's board, or a new one if none has been saved yet.</summary>
    public Board Of(int player)
    {
        // A player without a row gets board 1 with nothing built, and nothing is written until
        // Save.
        var board = database.Query(
            $"SELECT number, position, thrown_at, throws, place, edition, token FROM board WHERE account = {player}",
            static row => new Board(row.GetInt32(0))
            {
                Position = row.GetInt32(1),
                ThrownAt = row.GetInt64(2),
                Throws = row.GetInt32(3),
                Place = row.GetInt32(4),
                Edition = row.GetInt32(5),
                Token = row.GetInt32(6),
            }).SingleOrDefault() ?? new Board(1);
        // Tile IDs start at 1 but the list at 0, so the row for tile 2 sets Tiles[1].
        foreach (var (tile, level) in database.Query($"SELECT tile, level FROM board_street WHERE account = {player}", static row =>
            (row.GetInt32(0), row.GetInt32(1))))
            board.Tiles[tile - 1].SetLevel(level);
        return board;
    }

    public void Save(int player, Board board)
    {
        database.Execute($"""
            INSERT OR REPLACE INTO board (account, number, position, thrown_at, throws, place, edition, token)
            VALUES ({player}, {board.Number}, {board.Position}, {board.ThrownAt}, {board.Throws}, {board.Place}, {board.Edition}, {board.Token})
            """);
        // Old rows go first, because only streets above level 0 are written again. Without this, a
        // street that is back at level 0 would keep its former level.
        database.Execute($"DELETE FROM board_street WHERE account = {player}");
        foreach (var street in board.Streets.Where(static street => street.Level > 0))
            database.Execute($"INSERT INTO board_street (account, tile, level) VALUES ({player}, {street.ID}, {street.Level})");
    }
}
