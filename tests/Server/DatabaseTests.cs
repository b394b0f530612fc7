using Microsoft.Extensions.Logging.Abstractions;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tests;

public sealed class DatabaseTests
{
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
}
