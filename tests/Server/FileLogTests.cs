using Microsoft.Extensions.Logging;
using Quillfern.Server.Core;

namespace Quillfern.Server.Tests;

public sealed class FileLogTests
{
    [Fact]
    public void Text_from_clients_can_not_forge_log_lines_and_a_closed_log_throws_no_exception()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-log-").FullName;
        var file = Path.Combine(folder, "server.log");
        using (var log = new FileLog(file))
        {
            var web = log.CreateLogger("Quillfern.Server.Web");
            web.LogWarning("There is no command {Path}", "a\n2026-01-01 Error Loop: b");
            log.Dispose();
            web.LogWarning("Too late");
        }
        Assert.EndsWith(" Warning     Web: There is no command a 2026-01-01 Error Loop: b", Assert.Single(File.ReadAllLines(file)));
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>A folder stands in the way, as a file does on Windows that another program has open.</summary>
    [Theory]
    [InlineData("server.log.old", "First", "Second")]
    [InlineData("server.log")]
    public void A_log_that_can_not_be_opened_or_replaced_keeps_nothing_from_starting(string taken, params string[] lines)
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-log-").FullName;
        Directory.CreateDirectory(Path.Combine(folder, taken));
        var file = Path.Combine(folder, "server.log");
        foreach (var line in new[] { "First", "Second" })
            using (var log = new FileLog(file)) log.CreateLogger("Host").LogInformation("{Line}", line);
        Assert.Equal(lines, File.Exists(file) ? File.ReadAllLines(file).Select(static line => line.Split(' ')[^1]) : []);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Starts_that_fail_leave_the_log_of_the_last_good_one()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-log-").FullName;
        var file = Path.Combine(folder, "server.log");
        using (var log = new FileLog(file)) log.CreateLogger("Host").LogInformation("Good");
        for (var i = 0; i < 2; i++)
            using (var log = new FileLog(file))
            {
                log.CreateLogger("Host").LogCritical("Bad");
                log.PutAside();
            }
        Assert.EndsWith("Good", Assert.Single(File.ReadAllLines(file)));
        Assert.EndsWith("Bad", Assert.Single(File.ReadAllLines(file + ".failed")));
        Directory.Delete(folder, recursive: true);
    }
}
