/*
 * Runs LocalServer against the real server program or small shell scripts, and checks how it
 * restarts, reports trouble and ends its process. The tests watch it from two sides: through Ready
 * and Trouble, and through the process list, where the data folder or a random number in the
 * command line marks the right process. Since most results come from another process, Until polls
 * for them for up to a minute. The folder is deleted after each test, so the server must have let
 * go of it by then.
 */
using System.Diagnostics;
using Quillfern.Desktop.Hosting;
using Quillfern.Protocol.Hosting;
using Quillfern.Shared.Players;

namespace Quillfern.Desktop.Tests.Hosting;

public sealed class LocalServerTests : IDisposable
{
    private static readonly TimeSpan m_Long = TimeSpan.FromSeconds(60);
    private readonly string m_Address = OwnAddress.New();
    /// <summary>
    /// xUnit makes a new instance for each test, so no two tests share this folder. Its name also
    /// tells Find which server belongs to the test.
    /// </summary>
    private readonly string m_Data = Directory.CreateTempSubdirectory("quillfern-server-").FullName;

    public void Dispose() => Directory.Delete(m_Data, recursive: true);

    [Fact]
    public async Task The_server_comes_back_when_it_is_killed_and_ends_with_the_game()
    {
        using (var server = Start(LocalServer.Program))
        {
            var address = await server.Ready.WaitAsync(m_Long);
            Assert.Equal($"https://{m_Address}:8443/", address.AbsoluteUri);
            var first = Running();
            first.Kill();
            // Running throws while no server is there, which Until takes as "not yet". The id has
            // to differ, or the process that was just killed could pass for its successor.
            Assert.True(await Until(() => Running() is { } second && second.Id != first.Id), "It stayed away.");
        }
        // The end of the using block has disposed of the LocalServer, which stands for the end of
        // the game.
        Assert.True(await Until(() => Find() is null), "It outlives the game.");
    }

    [Fact]
    public async Task A_closed_terminal_or_a_shutdown_leaves_the_end_of_the_server_to_the_game()
    {
        if (OperatingSystem.IsWindows()) return;
        using var server = Start(LocalServer.Program);
        await server.Ready.WaitAsync(m_Long);
        var first = Running();
        using (var kill = Process.Start("kill", ["-HUP", $"{first.Id}"])) await kill.WaitForExitAsync();
        using (var kill = Process.Start("kill", ["-TERM", $"{first.Id}"])) await kill.WaitForExitAsync();
        // Gives the server a second to react to the signals. A server that had ended and been
        // restarted would show up too, because its id would differ.
        await Task.Delay(1000);
        Assert.Equal(first.Id, Find()?.Id);
    }

    [Fact]
    public async Task A_server_that_can_not_start_says_why_and_starts_as_soon_as_it_can()
    {
        using var server = Start(LocalServer.Program);
        // Opened without sharing, the lock file makes the server report DataInUse. The end of the
        // block releases it, and the same LocalServer must then become ready without another call
        // to Start.
        using (new FileStream(Path.Combine(m_Data, "server.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None))
        {
            Assert.True(await Until(() => server.Trouble is not null), "It says nothing.");
            Assert.Equal(ServerEnd.DataInUse, server.Trouble?.End);
        }
        await server.Ready.WaitAsync(m_Long);
        Assert.Null(server.Trouble);
    }

    [Fact]
    public async Task If_the_servers_file_is_missing_the_message_names_it()
    {
        using var server = Start("/bin/false-name");
        Assert.True(await Until(() => server.Trouble is not null), "It says nothing.");
        Assert.Contains("/bin/false-name", server.Trouble?.Words, StringComparison.Ordinal);
    }

    [Fact]
    public async Task A_server_that_crashes_after_each_start_is_given_a_pause_and_says_why()
    {
        if (OperatingSystem.IsWindows()) return;
        var starts = Path.Combine(m_Data, "starts");
        // This program notes the time of each start, reports that it is ready and then crashes.
        // The reason therefore has to come from its error output, although the start itself seemed
        // to succeed.
        var broken = Script("broken", $"""
            date +%s >> {starts}
            echo ready https://{m_Address}:8443/
            echo "Unhandled exception. The pot is cracked." >&2
            echo "   at Kitchen.Stove()" >&2
            exit 134
            """);
        using var server = Start(broken);
        var words = "";
        // The next start clears the reason.
        Assert.True(await Until(() => (words = server.Trouble?.Words) is not null), "It says nothing.");
        Assert.Contains("The pot is cracked.", words, StringComparison.Ordinal);
        Assert.True(await Until(() => Starts().Length > 2), "It isn't started again.");
        // The times are whole seconds, so a difference of 2 means that more than one second has
        // passed: 10.9 and 12.0 are noted as 10 and 12. The gap between the first two starts isn't
        // checked.
        Assert.InRange(Starts()[2] - Starts()[1], 2, int.MaxValue);

        long[] Starts() => [.. File.ReadLines(starts).Select(long.Parse)];
    }

    [Fact]
    public async Task A_server_that_does_not_stop_is_killed_with_the_game()
    {
        if (OperatingSystem.IsWindows()) return;
        // The number is both the time to sleep and the mark by which IsOurs knows the process.
        // Even the smallest, 100,000 seconds, is more than 27 hours, so the process can't end by
        // itself during the test.
        var seconds = $"{Random.Shared.Next(100_000, 1_000_000)}";
        // Ignored signals stay ignored across exec, so sleep takes no notice of TERM and INT
        // either. Because exec replaces the shell, sleep keeps the id of the process that was
        // started.
        var stubborn = Script("stubborn", $"trap '' TERM INT\necho ready https://{m_Address}:8443/\nexec sleep {seconds}");
        var server = Start(stubborn);
        await server.Ready.WaitAsync(m_Long);
        server.Dispose();
        Assert.True(await Until(() => !Process.GetProcessesByName("sleep").Any(IsOurs)), "It outlives the game.");

        bool IsOurs(Process process) =>
            File.Exists($"/proc/{process.Id}/cmdline") && File.ReadAllText($"/proc/{process.Id}/cmdline").Contains(seconds, StringComparison.Ordinal);
    }

    private LocalServer Start(string program)
    {
        var server = new LocalServer(program, m_Data, m_Address, test: false);
        server.Start();
        return server;
    }

    /// <summary>Writes a program that takes the place of the server.</summary>
    private string Script(string name, string lines)
    {
        var path = Path.Combine(m_Data, name);
        File.WriteAllText(path, $"#!/bin/sh\n{lines}\n");
        if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        return path;
    }

    private Process Running() => Find() ?? throw new InvalidOperationException("No server runs.");

    /// <summary>Finds the server of this test by its data folder.</summary>
    private Process? Find() => Process.GetProcessesByName("Quillfern.Server").FirstOrDefault(
        process => File.Exists($"/proc/{process.Id}/cmdline")
            && File.ReadAllText($"/proc/{process.Id}/cmdline").Contains(m_Data, StringComparison.Ordinal));

    /// <summary>
    /// Returns false when the time is up instead of throwing, so that the caller can say what is
    /// missing. The condition runs about every 50 ms and has to bear being repeated.
    /// </summary>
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
                // The old server has ended, and the new one hasn't started yet.
            }
            await Task.Delay(50);
        }
        return false;
    }
}
