using System.Runtime.CompilerServices;

namespace Quillfern.Server.Storage;

/// <summary>
/// Thrown if a newer version of the server has written the data folder, since this version can't know what the tables mean.
/// </summary>
public sealed class NewerDataException(string message) : Exception(message);

/// <summary>Creates and updates the server's own tables and those of its features.</summary>
internal static class Schema
{
    private const long VERSION = 11;

    public static void Prepare(Database database)
    {
        var version = database.Number($"PRAGMA user_version");
        if (version > VERSION) throw new NewerDataException($"The data was written by a newer server (version {version}).");
        if (version < VERSION) SpareRows.Drop(database);
        if (version == 0) database.Atomically(() => Create(database));
        if (version < 2) database.Atomically(() => AddEvents(database));
        if (version < 3) database.Atomically(() => AddFeatures(database));
        if (version < 4) database.Atomically(() => AddCountry(database));
        if (version < 5) database.Atomically(() => AddRations(database));
        if (version < 6) database.Atomically(() => AddPlayedOut(database));
        if (version < 7) database.Atomically(() => NumberExperience(database));
        if (version < 8) database.Atomically(() => AddRequests(database));
        if (version < 9) database.Atomically(() => AddToldLevel(database));
        if (version < 10) database.Atomically(() => AddReasons(database));
        if (version < 11) DropDeletedRows(database);
    }

    /// <summary>Carries out the statements of a feature's storage that are new to this data folder.</summary>
    public static void Prepare(Database database, Feature feature)
    {
        var done = (int)database.Number($"SELECT steps FROM feature WHERE name = {feature.Name}");
        if (done > feature.Storage.Count) throw new NewerDataException($"The data of {feature.Name} was written by a newer server (step {done}).");
        if (done < feature.Storage.Count) SpareRows.Drop(database);
        foreach (var step in feature.Storage.Skip(done)) database.Execute(FormattableStringFactory.Create(step));
        database.Execute($"INSERT OR REPLACE INTO feature (name, steps) VALUES ({feature.Name}, {feature.Storage.Count})");
    }

    /// <summary>
    /// Rewrites the file, since rows that were deleted by earlier versions can still be read in it. SQLite can't do this in a transaction.
    /// </summary>
    private static void DropDeletedRows(Database database)
    {
        database.Execute($"VACUUM");
        database.Execute($"PRAGMA user_version = 11");
    }

    private static void AddReasons(Database database)
    {
        database.Execute($"ALTER TABLE lost_seat ADD COLUMN why TEXT NOT NULL DEFAULT 'kicked_for_inactive'");
        database.Execute($"PRAGMA user_version = 10");
    }

    /// <summary>
    /// Adds the level up to which players have been told what each level opens. Existing players have been told this up to their current
    /// level.
    /// </summary>
    private static void AddToldLevel(Database database)
    {
        database.Execute($"ALTER TABLE account ADD COLUMN told_level INTEGER NOT NULL DEFAULT 1");
        database.Execute($"UPDATE account SET told_level = level");
        database.Execute($"PRAGMA user_version = 9");
    }

    private static void AddRequests(Database database)
    {
        // The answers to each request in the order of their rows, and one row without a message for a request that is done.
        database.Execute($"CREATE TABLE request (account INTEGER NOT NULL REFERENCES account (id), id TEXT NOT NULL, message BLOB) STRICT");
        database.Execute($"CREATE INDEX request_id ON request (account, id)");
        // The session that began with this answer, if it was the answer to a log-in.
        database.Execute($"ALTER TABLE answer ADD COLUMN opened BLOB");
        database.Execute($"ALTER TABLE answer DROP COLUMN answered_at");
        database.Execute($"PRAGMA user_version = 8");
    }

    /// <summary>Lets a change of experience count as a new version of the balance, as changes of chips and gold do.</summary>
    private static void NumberExperience(Database database)
    {
        database.Execute($"DROP TRIGGER IF EXISTS account_balance");
        database.Execute($"""
            CREATE TRIGGER account_balance AFTER UPDATE OF chips, gold, level, xp ON account
            WHEN new.chips <> old.chips OR new.gold <> old.gold OR new.level <> old.level OR new.xp <> old.xp
            BEGIN UPDATE account SET balance = balance + 1 WHERE id = new.id; END
            """);
        database.Execute($"PRAGMA user_version = 7");
    }

    private static void AddPlayedOut(Database database)
    {
        database.Execute($"""
            CREATE TABLE played_out (account INTEGER NOT NULL, table_id INTEGER NOT NULL, gain INTEGER NOT NULL, PRIMARY KEY (account, table_id)) STRICT, WITHOUT ROWID
            """);
        database.Execute($"PRAGMA user_version = 6");
    }

    private static void AddRations(Database database)
    {
        database.Execute($"""
            CREATE TABLE ration (
                account INTEGER NOT NULL REFERENCES account (id), what TEXT NOT NULL, last INTEGER NOT NULL, PRIMARY KEY (account, what)) STRICT, WITHOUT ROWID
            """);
        database.Execute($"PRAGMA user_version = 5");
    }

    private static void AddCountry(Database database)
    {
        database.Execute($"ALTER TABLE account ADD COLUMN country TEXT NOT NULL DEFAULT ''");
        database.Execute($"PRAGMA user_version = 4");
    }

    private static void AddFeatures(Database database)
    {
        database.Execute($"CREATE TABLE feature (name TEXT PRIMARY KEY, steps INTEGER NOT NULL) STRICT, WITHOUT ROWID");
        database.Execute($"ALTER TABLE account ADD COLUMN balance INTEGER NOT NULL DEFAULT 1");
        database.Execute($"ALTER TABLE account ADD COLUMN utc_offset INTEGER NOT NULL DEFAULT 0");
        database.Execute($"ALTER TABLE account ADD COLUMN day INTEGER NOT NULL DEFAULT 0");
        // Every change of chips or gold raises the number of the balance, by which clients know the newest one.
        database.Execute($"""
            CREATE TRIGGER account_balance AFTER UPDATE OF chips, gold ON account WHEN new.chips <> old.chips OR new.gold <> old.gold
            BEGIN UPDATE account SET balance = balance + 1 WHERE id = new.id; END
            """);
        database.Execute($"PRAGMA user_version = 3");
    }

    private static void AddEvents(Database database)
    {
        database.Execute($"""
            CREATE TABLE event (id TEXT NOT NULL UNIQUE, account INTEGER NOT NULL, received_at INTEGER NOT NULL, body TEXT NOT NULL) STRICT
            """);
        database.Execute($"PRAGMA user_version = 2");
    }

    private static void Create(Database database)
    {
        // Secrets of players are kept as digests.
        database.Execute($"""
            CREATE TABLE account (
                id INTEGER PRIMARY KEY, provider_token BLOB NOT NULL UNIQUE, token BLOB UNIQUE,
                nickname TEXT NOT NULL, created_at INTEGER NOT NULL,
                level INTEGER NOT NULL DEFAULT 1, xp INTEGER NOT NULL DEFAULT 0,
                chips INTEGER NOT NULL CHECK (chips >= 0), gold INTEGER NOT NULL CHECK (gold >= 0),
                login_count INTEGER NOT NULL DEFAULT 0, consent TEXT NOT NULL DEFAULT '', bailout_at INTEGER NOT NULL DEFAULT 0,
                is_banned INTEGER NOT NULL DEFAULT 0) STRICT
            """);
        database.Execute($"""
            CREATE TABLE statistic (
                account INTEGER NOT NULL REFERENCES account (id), name TEXT NOT NULL, value INTEGER NOT NULL,
                PRIMARY KEY (account, name)) STRICT, WITHOUT ROWID
            """);
        // The answers of each session. They are encrypted, each with a key that is made from its request.
        database.Execute($"""
            CREATE TABLE answer (
                session BLOB NOT NULL, command INTEGER NOT NULL, checksum TEXT NOT NULL, reply BLOB NOT NULL, answered_at INTEGER NOT NULL,
                PRIMARY KEY (session, command)) STRICT, WITHOUT ROWID
            """);
        database.Execute($"CREATE TABLE poker_table (id INTEGER PRIMARY KEY AUTOINCREMENT, saloon INTEGER NOT NULL, is_private INTEGER NOT NULL) STRICT");
        database.Execute($"INSERT INTO sqlite_sequence (name, seq) VALUES ('poker_table', 500)");
        // The column "chips" contains the stack at the end of the last hand, with chips that were bought or spent since.
        database.Execute($"""
            CREATE TABLE seat (
                table_id INTEGER NOT NULL REFERENCES poker_table (id), account INTEGER NOT NULL REFERENCES account (id),
                number INTEGER NOT NULL, chips INTEGER NOT NULL CHECK (chips >= 0), buy_in INTEGER NOT NULL, brought INTEGER NOT NULL,
                PRIMARY KEY (table_id, account)) STRICT, WITHOUT ROWID
            """);
        // The players of a running hand, with the bets of players who have left the table. These players get their bets back if the hand
        // never ends.
        database.Execute($"""
            CREATE TABLE open_bet (
                table_id INTEGER NOT NULL, account INTEGER NOT NULL REFERENCES account (id), chips INTEGER NOT NULL,
                PRIMARY KEY (table_id, account)) STRICT, WITHOUT ROWID
            """);
        database.Execute(
            $"CREATE TABLE lost_seat (account INTEGER NOT NULL, table_id INTEGER NOT NULL, PRIMARY KEY (account, table_id)) STRICT, WITHOUT ROWID");
        database.Execute($"PRAGMA user_version = 1");
    }
}
