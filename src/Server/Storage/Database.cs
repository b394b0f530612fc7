using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Quillfern.Server.Storage;

/// <summary>
/// The server's SQLite file. Statements are written as interpolated strings, whose values become parameters. After the start, only the game
/// loop uses it.
/// </summary>
public sealed class Database : IDisposable
{
    internal const int READ_ONLY = 8;
    internal const int BROKEN_DISK = 10;
    private const int CORRUPT = 11;
    internal const int FULL_DISK = 13;
    private const int NO_DATABASE = 26;

    /// <summary>How long to wait if another program has locked the file. The time is short, since the player is waiting, too.</summary>
    private const int MOST_SECONDS_LOCKED = 2;

    private readonly SqliteConnection m_Connection;
    private readonly Dictionary<string, SqliteCommand> m_Commands = [];
    private readonly List<Action> m_Afterwards = [];
    private Action? m_Addition;
    private bool m_IsInTransaction;

    public Database(string path)
    {
        m_Connection = new(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, DefaultTimeout = MOST_SECONDS_LOCKED }.ToString());
        try
        {
            m_Connection.Open();
            // With these settings, commits survive a crash of the process but don't wait for the disk.
            Execute($"PRAGMA locking_mode = EXCLUSIVE");
            Execute($"PRAGMA journal_mode = WAL");
            Execute($"PRAGMA synchronous = NORMAL");
            Execute($"PRAGMA foreign_keys = ON");
            // Deleted rows are overwritten, so that nobody can read them in the file.
            Execute($"PRAGMA secure_delete = ON");
            Check();
            Schema.Prepare(this);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>What was saved from a damaged file that this one has replaced. Null if the file wasn't damaged.</summary>
    public Rescued? Rescued { get; init; }

    /// <summary>Whether the file or the disk is at fault, so that nothing at all can be stored any more.</summary>
    public static bool IsBeyondRepair(Exception fault) =>
        fault is SqliteException { SqliteErrorCode: READ_ONLY or BROKEN_DISK or CORRUPT or FULL_DISK or NO_DATABASE };

    /// <summary>
    /// Does work in a transaction, which is undone if the work throws. Within another transaction, the work becomes a part of that
    /// transaction.
    /// </summary>
    public T Atomically<T>(Func<T> work)
    {
        if (m_IsInTransaction) return work();
        Execute($"BEGIN IMMEDIATE");
        m_IsInTransaction = true;
        T result;
        try
        {
            result = work();
            if (m_Addition is { } add)
            {
                m_Addition = null;
                add();
            }
            Execute($"COMMIT");
        }
        catch
        {
            m_Afterwards.Clear();
            RollBack($"ROLLBACK");
            throw;
        }
        finally
        {
            m_IsInTransaction = false;
        }
        Action[] rest = [.. m_Afterwards];
        m_Afterwards.Clear();
        foreach (var step in rest) step();
        return result;
    }

    /// <summary>
    /// Does something when the current transaction has been stored, such as sending a message. If the transaction is undone, this is never
    /// done. Without a transaction, it's done immediately.
    /// </summary>
    public void Afterwards(Action tell)
    {
        if (m_IsInTransaction) m_Afterwards.Add(tell);
        else tell();
    }

    /// <summary>
    /// Stores something at the end of the next transaction, even if that changes nothing else. Changes outside a transaction don't count.
    /// Null cancels this.
    /// </summary>
    public void AddToNextTransaction(Action? store) => m_Addition = store;

    public void Atomically(Action work) => Atomically(() =>
    {
        work();
        return true;
    });

    /// <summary>Does a part of a transaction. If it throws, only this part is undone.</summary>
    public T InSavepoint<T>(Func<T> work) => Atomically(() =>
    {
        Execute($"SAVEPOINT part");
        var count = m_Afterwards.Count;
        try
        {
            var result = work();
            Execute($"RELEASE part");
            return result;
        }
        catch
        {
            m_Afterwards.RemoveRange(count, m_Afterwards.Count - count);
            RollBack($"ROLLBACK TO part");
            RollBack($"RELEASE part");
            throw;
        }
    });

    /// <summary>Carries out a statement and returns the number of changed rows.</summary>
    public int Execute(FormattableString sql) => Prepare(sql).ExecuteNonQuery();

    public List<T> Query<T>(FormattableString sql, Func<SqliteDataReader, T> read)
    {
        using var reader = Prepare(sql).ExecuteReader();
        var rows = new List<T>();
        while (reader.Read()) rows.Add(read(reader));
        return rows;
    }

    /// <summary>Returns the first column of the first row, 0 if there is no row or no whole number in it.</summary>
    public long Number(FormattableString sql) => Prepare(sql).ExecuteScalar() is long value ? value : 0;

    public void Dispose()
    {
        foreach (var command in m_Commands.Values) command.Dispose();
        m_Connection.Dispose();
    }

    /// <summary>
    /// Reads every page once and throws if one is damaged. Without this check, everything that needs the page would fail again and again. Also
    /// compares each row with its entries in the indexes, since SQLite never changes a row that differs from them.
    /// </summary>
    private void Check()
    {
        var found = Query($"PRAGMA integrity_check(1)", row => row.GetString(0));
        if (found is not ["ok"]) throw new SqliteException(string.Concat(found), CORRUPT);
    }

    /// <summary>Copies the current contents into another file.</summary>
    public void CopyTo(string path)
    {
        using var copy = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        copy.Open();
        m_Connection.BackupDatabase(copy);
    }

    /// <summary>
    /// Undoes a transaction or a part of it. Does nothing if SQLite has already ended the transaction, as it does on a full disk.
    /// </summary>
    private void RollBack(FormattableString sql)
    {
        if (raw.sqlite3_get_autocommit(m_Connection.Handle) == 0) Execute(sql);
    }

    private SqliteCommand Prepare(FormattableString sql)
    {
        if (!m_Commands.TryGetValue(sql.Format, out var command))
        {
            command = m_Connection.CreateCommand();
            object[] names = [.. Enumerable.Range(0, sql.ArgumentCount).Select(i => $"@p{i}")];
            command.CommandText = string.Format(null, sql.Format, names);
            foreach (string name in names) command.Parameters.Add(new SqliteParameter { ParameterName = name });
            m_Commands.Add(sql.Format, command);
        }
        for (var i = 0; i < sql.ArgumentCount; i++) command.Parameters[i].Value = sql.GetArgument(i) ?? DBNull.Value;
        return command;
    }
}
