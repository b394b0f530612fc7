using System.Runtime.CompilerServices;

namespace Quillfern.Server.Storage;

/// <summary>
/// Gives each table whose rows matter an index that contains whole rows. No query needs the index, but SQLite keeps it up to date on other
/// pages than the table itself. So if a page is damaged, <see cref="Rescue"/> still finds all rows.
/// </summary>
internal static class SpareRows
{
    public const string ENDING = "_spare";

    /// <summary>
    /// Creates the indexes that are missing or lack a column. Must be called when all tables have the columns of this version.
    /// </summary>
    public static void Create(Database database)
    {
        var tables = database.Query($"SELECT name FROM sqlite_schema WHERE type = 'table' AND sql LIKE 'CREATE TABLE%'", row => row.GetString(0));
        foreach (var table in tables.Where(IsMissed)) Create(database, table);
    }

    /// <summary>
    /// Removes the indexes before tables change: SQLite drops no column that an index uses. <see cref="Create(Database)"/> makes them again.
    /// </summary>
    public static void Drop(Database database)
    {
        foreach (var index in database.Query($"SELECT name FROM sqlite_schema WHERE type = 'index' AND name LIKE {"%" + ENDING}", row => row.GetString(0)))
            database.Execute(FormattableStringFactory.Create($"DROP INDEX \"{index}\""));
    }

    /// <summary>
    /// Whether it matters if rows of a table are lost. False for events that clients have reported, for stored answers, and for SQLite's
    /// own tables.
    /// </summary>
    public static bool IsMissed(string table) => table is not ("answer" or "request" or "event") && !table.StartsWith("sqlite_", StringComparison.Ordinal);

    /// <summary>
    /// Returns a query for the key of a table if every index contains the key anyway, because the key is the rowid or the table has no rowid.
    /// The query finds nothing for other keys, such as texts.
    /// </summary>
    public static string KeyQuery(string table) => $"""
        SELECT name FROM pragma_table_info('{table}') WHERE pk > 0 AND ((SELECT wr FROM pragma_table_list('{table}'))
            OR NOT EXISTS (SELECT * FROM pragma_index_list('{table}') WHERE origin = 'pk')) ORDER BY pk
        """;

    private static void Create(Database database, string table)
    {
        var key = database.Query(FormattableStringFactory.Create(KeyQuery(table)), row => row.GetString(0));
        var wanted = database.Query($"SELECT name FROM pragma_table_info({table})", row => row.GetString(0)).Except(key).ToList();
        if (wanted.Count == 0) wanted = database.Query($"SELECT name FROM pragma_table_info({table}) ORDER BY pk DESC", row => row.GetString(0));
        // If damage has changed the name of a column in the index, SQLite takes it for a text, which has no name.
        if (database.Query($"SELECT coalesce(name, '') FROM pragma_index_info({table + ENDING})", row => row.GetString(0)).SequenceEqual(wanted)) return;
        database.Atomically(() =>
        {
            database.Execute(FormattableStringFactory.Create($"DROP INDEX IF EXISTS \"{table}{ENDING}\""));
            database.Execute(FormattableStringFactory.Create(
                $"CREATE INDEX \"{table}{ENDING}\" ON \"{table}\" ({string.Join(", ", wanted.Select(name => $"\"{name}\""))})"));
        });
    }
}
