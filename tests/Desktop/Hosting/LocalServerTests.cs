using System.Diagnostics;
using Quillfern.Desktop.Hosting;

namespace Quillfern.Desktop.Tests.Hosting;

public sealed class LocalServerTests : IDisposable
{
    private static readonly TimeSpan m_Long = TimeSpan.FromSeconds(60);
    private readonly string m_Data = Directory.CreateTempSubdirectory("quillfern-server-").FullName;

    public void Dispose() => Directory.Delete(m_Data, recursive: true);

    [Fact]
    public async Task The_server_comes_back_when_it_is_killed_and_ends_with_the_game()
    {
        using (var server = new LocalServer(LocalServer.Program, m_Data, "127.0.0.77", test: false))
        {
            var address = await server.Ready.WaitAsync(m_Long);
            Assert.Equal("https://127.0.0.77:8443/", address.AbsoluteUri);
            var first = Running();
            first.Kill();
            Assert.True(await Until(() => Running() is { } second && second.Id != first.Id), "It stayed away.");
        }
        Assert.True(await Until(() => Find() is null), "It outlives the game.");
    }

    [Fact]
    public async Task A_server_that_never_listens_is_given_up_with_its_last_words()
    {
        using var server = new LocalServer("/bin/false-name", m_Data, "127.0.0.77", test: false);
        var fault = await Assert.ThrowsAsync<StartFault>(() => server.Ready.WaitAsync(m_Long));
        Assert.Contains("/bin/false-name", fault.Message, StringComparison.Ordinal);
    }

    private Process Running() => Find() ?? throw new InvalidOperationException("No server runs.");

    /// <summary>The server of this test alone, by its folder.</summary>
    private Process? Find() => Process.GetProcessesByName("Quillfern.Server").FirstOrDefault(
        process => File.Exists($"/proc/{process.Id}/cmdline")
            && File.ReadAllText($"/proc/{process.Id}/cmdline").Contains(m_Data, StringComparison.Ordinal));

    private static async Task<bool> Until(Func<bool> condition)
    {
        var start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start) < m_Long)
        {
            try
            {
                if (condition()) return true;
            }
            catch (InvalidOperationException)
            {
                // Between two servers.
            }
            await Task.Delay(50);
        }
        return false;
    }
}
