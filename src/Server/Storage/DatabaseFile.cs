using Microsoft.Data.Sqlite;

namespace Quillfern.Server.Storage;

/// <param name="IsWhole">Whether everything was saved.</param>
/// <param name="File">The path under which the damaged file is kept.</param>
public sealed record Rescued(bool IsWhole, string File);

/// <summary>
/// The server's database on the disk. If it's damaged, as much as possible is saved into a new file, so that the server can still start.
/// </summary>
public sealed class DatabaseFile(string path, ILogger log)
{
    private const int CORRUPT = 11;
    private const int NO_DATABASE = 26;
    private const int UNREADABLE = 266;
    private const int TOO_SHORT = 522;
    private const string WAL = "-wal";
    private const string SHARED = "-shm";
    private const string KEPT = ".unreadable";

    /// <summary>The path of a copy, made when the server last started or a player was last deleted.</summary>
    private readonly string m_Copy = path + ".last";

    /// <summary>
    /// The path of the damaged file while it's being rescued. If it exists when the server starts, the last rescue was interrupted.
    /// </summary>
    private readonly string m_Damaged = path + ".damaged";

    public static bool IsDamage(SqliteException fault) =>
        fault.SqliteErrorCode is CORRUPT or NO_DATABASE || fault.SqliteExtendedErrorCode is UNREADABLE or TOO_SHORT;

    /// <summary>
    /// Opens the file or creates a new one. If the file is damaged, everything that can still be read is copied into a new file.
    /// </summary>
    public Database Open()
    {
        if (!File.Exists(m_Damaged))
        {
            // SQLite creates a missing file, and treats an empty one like a new one. But if there is a copy, the file used to have contents.
            var hasCopy = File.Exists(m_Copy);
            if (hasCopy && !File.Exists(path)) File.Create(path).Dispose();
            var isEmptied = hasCopy && new FileInfo(path).Length == 0;
            if (!isEmptied && TryOpen() is { } database) return database;
            // If a log of changes is left from an earlier damaged file, SQLite would apply it to this one.
            File.Delete(m_Damaged + WAL);
            File.Move(path, m_Damaged);
            if (File.Exists(path + WAL)) File.Move(path + WAL, m_Damaged + WAL, overwrite: true);
        }
        File.Delete(path);
        var isWhole = Rescue.Copy(m_Damaged, m_Copy, path);
        var kept = path + KEPT;
        for (var i = 2; File.Exists(kept); i++) kept = $"{path}{KEPT}{i}";
        // If the file was too damaged for SQLite to add the latest changes from the log, the log is kept, too.
        foreach (var part in (string[])[SHARED, WAL, ""])
            if (File.Exists(m_Damaged + part)) File.Move(m_Damaged + part, kept + part, overwrite: true);
        // The next copy won't contain what is lost.
        if (!isWhole && File.Exists(m_Copy)) Try("The last copy couldn't be kept", () => File.Move(m_Copy, kept + ".last", overwrite: true));
        log.LogWarning("{What} has been saved; the damaged file is kept as {File}", isWhole ? "Everything" : "A part", kept);
        var saved = new Database(path) { Rescued = new(isWhole, kept) };
        // Clients ignore balances with lower numbers than the last one that they got. Saved data may be older, so its numbers are raised.
        saved.Execute($"UPDATE account SET balance = balance + {1_000_000}");
        if (!isWhole) SkipNumbers(saved);
        return saved;
    }

    /// <summary>
    /// Keeps the numbers of lost players from new ones. Nobody knows how many players are lost, but their friends, clubs and chats are still
    /// stored under their numbers.
    /// </summary>
    private static void SkipNumbers(Database saved) => saved.Atomically(() =>
    {
        var last = saved.Number($"SELECT max(id) FROM (SELECT id FROM account UNION ALL SELECT seq FROM sqlite_sequence WHERE name = 'account')");
        saved.Execute($"DELETE FROM sqlite_sequence WHERE name = 'account'");
        saved.Execute($"INSERT INTO sqlite_sequence (name, seq) VALUES ('account', {last + 10_000})");
    });

    /// <summary>Prepares for a future rescue. Must be called when all tables exist.</summary>
    public void BackUp(Database database)
    {
        SpareRows.Create(database);
        Copy(database);
    }

    /// <summary>
    /// Removes deleted rows also from the copy and from SQLite's log of changes, and deletes everything that was kept after earlier damage.
    /// </summary>
    public void Purge(Database database)
    {
        database.Execute($"PRAGMA wal_checkpoint(TRUNCATE)");
        // An old copy still contains the deleted rows, and would even bring a deleted player back after damage.
        if (!Copy(database)) Try("The old copy couldn't be deleted", () => File.Delete(m_Copy));
        foreach (var kept in Directory.GetFiles(Path.GetDirectoryName(path)!, $"{Path.GetFileName(path)}{KEPT}*"))
            Try($"{kept} couldn't be deleted", () => File.Delete(kept));
    }

    private bool Copy(Database database) => Try("The database couldn't be copied", () =>
    {
        // A power cut may have left half a copy, which SQLite refuses to overwrite.
        DeleteHalfCopy();
        try
        {
            database.CopyTo(path + ".new");
        }
        catch
        {
            // If the disk has too little room for the copy, half of it would take all that is left.
            DeleteHalfCopy();
            throw;
        }
        File.Move(path + ".new", m_Copy, overwrite: true);
    });

    private void DeleteHalfCopy()
    {
        File.Delete(path + ".new");
        File.Delete(path + ".new-journal");
    }

    /// <summary>Does something with the kept files. Returns false if that fails, and the game goes on.</summary>
    private bool Try(string failure, Action work)
    {
        try
        {
            work();
            return true;
        }
        // Windows denies access to a file that another program is reading, such as a virus scanner.
        catch (Exception fault) when (fault is SqliteException or IOException or UnauthorizedAccessException)
        {
            log.LogWarning("{Failure}: {Why}", failure, fault.Message);
            return false;
        }
    }

    private Database? TryOpen()
    {
        try
        {
            return new(path);
        }
        catch (SqliteException fault) when (IsDamage(fault))
        {
            log.LogError(fault, "{File} is damaged", path);
            return null;
        }
    }
}
