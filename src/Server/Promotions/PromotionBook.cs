using Quillfern.Server.Storage;

namespace Quillfern.Server.Promotions;

/// <summary>Stores which promotions players have seen, when these have opened by themselves, and how many packages players can still buy.</summary>
internal sealed class PromotionBook(Database database)
{
    public static readonly string[] Storage =
    [
        "CREATE TABLE promotion_seen (account INTEGER NOT NULL REFERENCES account (id), promotion INTEGER NOT NULL, "
            + "at INTEGER NOT NULL, PRIMARY KEY (account, promotion)) STRICT, WITHOUT ROWID",
        "CREATE TABLE promotion_left (account INTEGER NOT NULL REFERENCES account (id), promotion INTEGER NOT NULL, "
            + "amount INTEGER NOT NULL, PRIMARY KEY (account, promotion)) STRICT, WITHOUT ROWID",
    ];

    /// <summary>The latest day on which a promotion has opened by itself, and the player's log-in at which it has, counted from 1.</summary>
    public const string OPENINGS = "CREATE TABLE promotion_opened (account INTEGER NOT NULL REFERENCES account (id), promotion INTEGER NOT NULL, "
        + "day INTEGER NOT NULL, log_in INTEGER NOT NULL, PRIMARY KEY (account, promotion)) STRICT, WITHOUT ROWID";

    /// <summary>Returns when the player first saw the promotion, in server seconds; 0 if they never have.</summary>
    public long SeenAt(int player, int promotion) => database.Number($"SELECT at FROM promotion_seen WHERE account = {player} AND promotion = {promotion}");

    /// <summary>Records that the player has seen the promotion. Only the first time counts.</summary>
    public void NoteSeen(int player, int promotion, long now) =>
        database.Execute($"INSERT OR IGNORE INTO promotion_seen (account, promotion, at) VALUES ({player}, {promotion}, {now})");

    /// <summary>Whether the promotion opens by itself after the player's latest log-in.</summary>
    public bool HasOpened(int player, int promotion) => database.Number($"""
        SELECT count(*) FROM promotion_opened JOIN account ON id = account AND login_count = log_in WHERE account = {player} AND promotion = {promotion}
        """) > 0;

    /// <summary>Returns the latest day on which a promotion has opened by itself for the player; 0 if none ever has.</summary>
    public long LastOpening(int player) => database.Number($"SELECT max(day) FROM promotion_opened WHERE account = {player}");

    /// <summary>Records that the promotion opens by itself after the player's latest log-in.</summary>
    public void NoteOpening(int player, int promotion, long day) => database.Execute($"""
        INSERT OR REPLACE INTO promotion_opened (account, promotion, day, log_in) SELECT id, {promotion}, {day}, login_count FROM account WHERE id = {player}
        """);

    /// <summary>
    /// Returns how many packages of a promotion the player can still buy; <see cref="int.MaxValue"/> if no limit is stored.
    /// </summary>
    public int LeftOf(int player, int promotion) =>
        database.Query($"SELECT amount FROM promotion_left WHERE account = {player} AND promotion = {promotion}", static row => row.GetInt32(0))
            is [var left] ? left : int.MaxValue;

    public void NoteLeft(int player, int promotion, int amount) =>
        database.Execute($"INSERT OR REPLACE INTO promotion_left (account, promotion, amount) VALUES ({player}, {promotion}, {amount})");
}
