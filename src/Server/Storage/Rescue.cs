using Microsoft.Data.Sqlite;

namespace Quillfern.Server.Storage;

/// <summary>
/// Copies everything that can still be read from a damaged database, whatever tables it has. Each table is read from both ends, up to the
/// damage. Indexes that contain whole rows are elsewhere in the file, so they can save rows that the table itself has lost.
/// </summary>
internal sealed class Rescue(SqliteConnection old, SqliteConnection fresh)
{
    private const int ERROR = 1, CONSTRAINT = 19;

    private bool m_HasSaved;

    /// <summary>Makes a new file from a damaged one. In the damaged file, SQLite only adds the latest changes from its log.</summary>
    /// <param name="copy">The path of an older copy, used if the damaged file alone isn't enough. The copy may be missing.</param>
    /// <returns>Whether everything was saved.</returns>
    public static bool Copy(string damaged, string copy, string path)
    {
        var isWhole = TryCopy(damaged, path);
        if (isWhole == true || !IsSound(copy)) return isWhole == true;
        if (isWhole is null)
        {
            var mended = path + ".mended";
            File.Copy(damaged, mended, overwrite: true);
            SchemaPages.Mend(mended, copy);
            isWhole = TryCopy(mended, path);
            File.Delete(mended);
        }
        if (isWhole is null) TryCopy(copy, path);
        if (isWhole == false) AddLostPlayers(copy, path);
        return isWhole == true;
    }

    private static bool IsSound(string copy)
    {
        if (!File.Exists(copy)) return false;
        try
        {
            using var connection = Open(copy);
            return Texts(connection, "PRAGMA quick_check(1)") is ["ok"];
        }
        catch (SqliteException fault) when (DatabaseFile.IsDamage(fault))
        {
            return false;
        }
    }

    /// <summary>
    /// Copies what can be read. Returns whether that was everything, or null if the names of the tables or all their rows are unreadable.
    /// </summary>
    private static bool? TryCopy(string damaged, string path)
    {
        try
        {
            using var old = Open(damaged);
            if (Texts(old, "SELECT name FROM sqlite_schema").Count == 0) return null;
            // An earlier attempt that has saved no rows may have left a file with empty tables.
            File.Delete(path);
            using var fresh = Open(path);
            var rescue = new Rescue(old, fresh);
            var isWhole = rescue.Copy();
            return isWhole || rescue.m_HasSaved ? isWhole : null;
        }
        catch (SqliteException fault) when (DatabaseFile.IsDamage(fault))
        {
            return null;
        }
    }

    /// <summary>
    /// Brings players back whose accounts are lost, with everything that belongs to them alone, as it was when the copy was made. Their chips
    /// at tables return to their banks. Nothing else of the players comes from the copy, since what has changed hands since then would exist
    /// twice.
    /// </summary>
    private static void AddLostPlayers(string copy, string path)
    {
        using var old = Open(copy);
        using var fresh = Open(path);
        const string TABLES = "SELECT sql FROM sqlite_schema WHERE type = 'table' ORDER BY name", PLAYERS = "SELECT id FROM account";
        // Tables of another version may have other columns.
        if (!Texts(old, TABLES).SequenceEqual(Texts(fresh, TABLES))) return;
        var lost = string.Join(", ", Texts(old, PLAYERS).Except(Texts(fresh, PLAYERS)));
        using var transaction = fresh.BeginTransaction();
        var rescue = new Rescue(old, fresh);
        // A feature whose row is lost would try to create its tables again, and fail at each start.
        rescue.CopyRows("feature", ["name", "steps"], "");
        rescue.CopyRows("account", "id", lost);
        // The rescue has left out all rows that refer to a lost account, so these tables hold nothing newer of these players.
        foreach (var table in Texts(fresh, """
            SELECT entry.name FROM sqlite_schema entry JOIN pragma_foreign_key_list(entry.name) link
            WHERE entry.type = 'table' AND link."table" = 'account' AND link."from" = 'account' AND entry.name NOT IN ('seat', 'open_bet')
            """).Where(SpareRows.IsMissed)) rescue.CopyRows(table, "account", lost);
        foreach (var sql in Texts(old, $"""
            SELECT format('UPDATE account SET chips = chips + %d WHERE id = %d', sum(chips), account)
            FROM (SELECT account, chips FROM seat UNION ALL SELECT account, chips FROM open_bet) WHERE account IN ({lost}) GROUP BY account
            """)) rescue.Execute(sql);
        transaction.Commit();
    }

    private static SqliteConnection Open(string path)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, ForeignKeys = true }.ToString());
        connection.Open();
        return connection;
    }

    private bool Copy()
    {
        const string SQL = "SELECT sql FROM sqlite_schema WHERE sql IS NOT NULL AND name NOT LIKE 'sqlite_%'";
        using var transaction = fresh.BeginTransaction();
        foreach (var sql in Texts(old, $"{SQL} AND type = 'table' ORDER BY rowid")) Execute(sql);
        Execute($"PRAGMA user_version = {Texts(old, "PRAGMA user_version")[0]}");
        var isWhole = true;
        foreach (var table in Texts(fresh, "SELECT name FROM sqlite_schema WHERE type = 'table' ORDER BY name = 'sqlite_sequence', rowid"))
        {
            isWhole &= CopyTable(table) || !SpareRows.IsMissed(table);
            if (table == "poker_table") AddLostTables();
        }
        // Triggers must not run before all rows have been copied.
        foreach (var sql in Texts(old, $"{SQL} AND type <> 'table' AND name NOT LIKE '%{SpareRows.ENDING}' ORDER BY rowid")) Execute(sql);
        foreach (var sql in Texts(old, $"{SQL} AND name LIKE '%{SpareRows.ENDING}' ORDER BY rowid")) CreateSpare(sql);
        transaction.Commit();
        return isWhole;
    }

    /// <summary>
    /// Adds the poker tables whose rows are lost although players have chips there. Their kind is unknown, so the server closes them when it
    /// starts, and the chips return to the players' banks.
    /// </summary>
    private void AddLostTables()
    {
        try
        {
            foreach (var table in Texts(old, "SELECT table_id FROM seat UNION SELECT table_id FROM open_bet"))
                Execute($"INSERT OR IGNORE INTO poker_table (id, saloon, is_private) VALUES ({table}, 0, 0)");
        }
        catch (SqliteException fault) when (DatabaseFile.IsDamage(fault))
        {
            // If the seats are damaged, too, nobody knows which tables there were.
        }
    }

    private bool CopyTable(string table)
    {
        if (table == "sqlite_sequence") Execute("DELETE FROM sqlite_sequence");
        var columns = Texts(old, $"SELECT name FROM pragma_table_info('{table}')");
        var key = Texts(old, SpareRows.KeyQuery(table));
        if (key.Count == 0)
        {
            key = ["rowid"];
            columns.Insert(0, key[0]);
        }
        if (CopyRows(table, columns, $"ORDER BY {string.Join(", ", key)}")) return true;
        foreach (var index in WholeIndexes(table, columns, key))
            if (CopyRows(table, columns, "", $"INDEXED BY \"{index}\"")) return true;
        CopyRows(table, columns, $"ORDER BY {string.Join(" DESC, ", key)} DESC");
        return false;
    }

    /// <summary>Returns the indexes that contain whole rows.</summary>
    private IEnumerable<string> WholeIndexes(string table, List<string> columns, List<string> key) =>
        from index in Texts(old, $"SELECT name FROM pragma_index_list('{table}') WHERE origin = 'c' AND NOT partial")
        let held = Texts(old, $"SELECT coalesce(name, '') FROM pragma_index_xinfo('{index}')")
        // Every index also contains the table's key, even if SQLite doesn't list the key among the index's columns.
        where columns.Except(key).All(held.Contains)
        select index;

    /// <summary>Copies the rows of some players.</summary>
    /// <param name="key">The column with the numbers of the players.</param>
    private void CopyRows(string table, string key, string players) =>
        CopyRows(table, Texts(old, $"SELECT name FROM pragma_table_info('{table}')"), "", $"WHERE {key} IN ({players})");

    /// <summary>Copies rows up to the end or the damage. Returns whether all of them were copied.</summary>
    private bool CopyRows(string table, List<string> columns, string order, string source = "")
    {
        var names = string.Join(", ", columns.Select(name => $"\"{name}\""));
        using var insert = fresh.CreateCommand();
        insert.CommandText = $"INSERT OR IGNORE INTO \"{table}\" ({names}) VALUES ({string.Join(", ", columns.Select((_, i) => $"@p{i}"))})";
        for (var i = 0; i < columns.Count; i++) insert.Parameters.Add(new SqliteParameter { ParameterName = $"@p{i}" });
        var isWhole = true;
        try
        {
            using var select = old.CreateCommand();
            select.CommandText = $"SELECT {names} FROM \"{table}\" {source} {order}";
            using var row = select.ExecuteReader();
            while (row.Read())
            {
                for (var i = 0; i < columns.Count; i++) insert.Parameters[i].Value = row.GetValue(i);
                isWhole &= TryInsert(insert);
            }
            return isWhole;
        }
        catch (SqliteException fault) when (DatabaseFile.IsDamage(fault))
        {
            return false;
        }
    }

    /// <summary>
    /// Copies one row. Returns false if it breaks a rule of the table, for example because it belongs to a row that is lost.
    /// </summary>
    private bool TryInsert(SqliteCommand insert)
    {
        try
        {
            m_HasSaved |= insert.ExecuteNonQuery() > 0;
            return true;
        }
        catch (SqliteException fault) when (fault.SqliteErrorCode == CONSTRAINT)
        {
            return false;
        }
    }

    /// <summary>
    /// Creates a spare index. If damage has changed a name in it, SQLite refuses that, and the server makes the index anew when it starts.
    /// </summary>
    private void CreateSpare(string sql)
    {
        try
        {
            Execute(sql);
        }
        catch (SqliteException fault) when (fault.SqliteErrorCode == ERROR)
        {
            // No row depends on the index.
        }
    }

    private void Execute(string sql)
    {
        using var command = fresh.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    private static List<string> Texts(SqliteConnection connection, string sql)
    {
        using var command = connection.CreateCommand();
        command.CommandText = sql;
        using var row = command.ExecuteReader();
        var texts = new List<string>();
        while (row.Read()) texts.Add(row.GetString(0));
        return texts;
    }
}
