using Quillfern.Server.Storage;

namespace Quillfern.Server.Promotions;

/// <summary>Stores which promotions players have seen, and how many packages they can still buy.</summary>
internal sealed class PromotionBook(Database database)
{
    public static readonly string[] Storage =
    [
        "CREATE TABLE promotion_seen (account INTEGER NOT NULL REFERENCES account (id), promotion INTEGER NOT NULL, "
            + "at INTEGER NOT NULL, PRIMARY KEY (account, promotion)) STRICT, WITHOUT ROWID",
        "CREATE TABLE promotion_left (account INTEGER NOT NULL REFERENCES account (id), promotion INTEGER NOT NULL, "
            + "amount INTEGER NOT NULL, PRIMARY KEY (account, promotion)) STRICT, WITHOUT ROWID",
    ];

    /// <summary>Returns when the player first saw the promotion, in server seconds; 0 if they never have.</summary>
    public long SeenAt(int player, int promotion) => database.Number($"SELECT at FROM promotion_seen WHERE account = {player} AND promotion = {promotion}");

    /// <summary>Records that the player has seen the promotion. Only the first time counts.</summary>
    public void NoteSeen(int player, int promotion, long now) =>
        database.Execute($"INSERT OR IGNORE INTO promotion_seen (account, promotion, at) VALUES ({player}, {promotion}, {now})");

    /// <summary>
    /// Returns how many packages of a promotion the player can still buy; <see cref="int.MaxValue"/> if no limit is stored.
    /// </summary>
    public int LeftOf(int player, int promotion) =>
        database.Query($"SELECT amount FROM promotion_left WHERE account = {player} AND promotion = {promotion}", static row => row.GetInt32(0))
            is [var left] ? left : int.MaxValue;

    public void NoteLeft(int player, int promotion, int amount) =>
        database.Execute($"INSERT OR REPLACE INTO promotion_left (account, promotion, amount) VALUES ({player}, {promotion}, {amount})");
}
