using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging.Abstractions;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tests;

public sealed class DatabaseTests
{
    private const int FULL = 13;

    [Fact]
    public void A_file_that_is_no_database_any_more_is_kept_and_the_server_begins_anew()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-database-").FullName;
        var file = Path.Combine(folder, "server.db");
        File.WriteAllText(file, new string('?', 5000));
        using (var database = Database.OpenOrBegin(file, NullLogger.Instance)) Assert.Equal(0, database.Number($"SELECT count(*) FROM account"));
        Assert.Equal(5000, new FileInfo(file + ".unreadable").Length);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_full_disk_is_reported_as_such_and_leaves_everything_as_it_was()
    {
        using var database = new Database(":memory:");
        database.Number($"PRAGMA max_page_count = 40");
        var fault = Assert.Throws<SqliteException>(() => database.Partly<int>(() =>
        {
            for (var i = 0; ; i++)
                database.Execute($"INSERT INTO event (id, account, received_at, body) VALUES ({$"{i}"}, 0, 0, {new string('x', 4000)})");
        }));
        Assert.Equal(FULL, fault.SqliteErrorCode);
        Assert.Equal(0, database.Number($"SELECT count(*) FROM event"));
        Assert.Equal(1, database.Atomically(() => database.Execute($"INSERT INTO event (id, account, received_at, body) VALUES ('a', 0, 0, '')")));
    }
}
