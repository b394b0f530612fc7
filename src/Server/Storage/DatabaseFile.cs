using Microsoft.Data.Sqlite;

namespace Quillfern.Server.Storage;

/// <param name="IsWhole">Nothing was lost.</param>
/// <param name="File">Where the damaged one is kept.</param>
public sealed record Rescued(bool IsWhole, string File);

/// <summary>The server's database on the disk, which may be damaged. Whatever has happened to it, the server gets one to play with.</summary>
public sealed class DatabaseFile(string path, ILogger log)
{
    private const int CORRUPT = 11;
    private const int NO_DATABASE = 26;
    private const int UNREADABLE = 266;
    private const int TOO_SHORT = 522;
    private const string WAL = "-wal";

    /// <summary>The database as it was when the server started last.</summary>
    private readonly string m_Copy = path + ".last";

    /// <summary>Its name tells a later start that this one has ended in the middle of the rescue.</summary>
    private readonly string m_Damaged = path + ".damaged";

    public static bool IsDamage(SqliteException fault) =>
        fault.SqliteErrorCode is CORRUPT or NO_DATABASE || fault.SqliteExtendedErrorCode is UNREADABLE or TOO_SHORT;

    /// <summary>Opens the file or begins a new one. A damaged one is put aside, and what can still be read of it taken over.</summary>
    public Database Open()
    {
        if (!File.Exists(m_Damaged))
        {
            // SQLite takes an empty file for a new one, but there was something in it.
            var isEmptied = File.Exists(m_Copy) && new FileInfo(path) is { Exists: true, Length: 0 };
            if (!isEmptied && TryOpen() is { } database) return database;
            File.Move(path, m_Damaged);
            if (File.Exists(path + WAL)) File.Move(path + WAL, m_Damaged + WAL, overwrite: true);
        }
        File.Delete(path);
        var isWhole = Rescue.Copy(m_Damaged, m_Copy, path);
        var kept = path + ".unreadable";
        for (var i = 2; File.Exists(kept); i++) kept = $"{path}.unreadable{i}";
        File.Move(m_Damaged, kept);
        log.LogWarning("{What} has been saved; the damaged file is kept as {File}", isWhole ? "Everything" : "A part", kept);
        var saved = new Database(path) { Rescued = new(isWhole, kept) };
        // Clients that are still playing know newer balances than an old copy does, and would take none of these.
        saved.Execute($"UPDATE account SET balance = balance + {1_000_000}");
        return saved;
    }

    /// <summary>Prepares for the next damage. To be called when all tables are ready.</summary>
    public void BackUp(Database database)
    {
        SpareRows.Create(database);
        Copy(database);
    }

    /// <summary>Leaves nothing of what has been deleted beside the tables: neither in the copy nor in SQLite's log of changes.</summary>
    public void Purge(Database database)
    {
        database.Execute($"PRAGMA wal_checkpoint(TRUNCATE)");
        Copy(database);
    }

    private void Copy(Database database)
    {
        try
        {
            // A power cut may have left half a copy, which SQLite refuses to overwrite.
            File.Delete(path + ".new");
            database.CopyTo(path + ".new");
            File.Move(path + ".new", m_Copy, overwrite: true);
        }
        // Windows denies access to a file that another program is reading, such as a virus scanner.
        catch (Exception fault) when (fault is SqliteException or IOException or UnauthorizedAccessException)
        {
            log.LogWarning("There is no new copy of the database: {Why}", fault.Message);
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
