/*
 * Runs the script that NoticeWatch prepares for the time after the game, and checks what it shows,
 * when, and what makes it end. Start puts a substitute for notify-send first in the PATH, which
 * appends the uptime, title and text to the file Shown. The tests read that file and wait for the
 * script to exit. Folders under m_Root take the place of the game's data and the user's session,
 * so a test can delete them to end either.
 */
using System.Diagnostics;
using System.Globalization;
using System.Runtime.Versioning;
using Quillfern.Desktop.Hosting;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Tests.Hosting;

[SupportedOSPlatform("linux")]
public sealed class NoticeWatchTests : IDisposable
{
    private const double PAUSE = 0.3;
    private const string PICTURE = "chips.svg";
    private static readonly TimeSpan m_Long = TimeSpan.FromSeconds(60);
    /// <summary>
    /// The keys are the theory's data and appear in the names of its cases. Nothing_waits_after
    /// looks up the action by its key, so a new entry here becomes a new case.
    /// </summary>
    private static readonly Dictionary<string, Action<NoticeWatchTests>> m_Ends = new()
    {
        ["the return to the game"] = static test => NoticeWatch.End(test.Data),
        ["the end of a later game"] = static test =>
        {
            NoticeWatch.End(test.Data);
            // The later game only prepares its notices and starts no script. The process that the
            // test waits for is still the earlier one, which must not take the new preparation for
            // its own.
            NoticeWatch.Prepare(test.Data, [new(0, "Free chips", "", "")], PAUSE);
        },
        ["the end of the data folder"] = static test => Directory.Delete(test.Data, recursive: true),
        ["a log-out"] = static test => Directory.Delete(test.LogIn),
        ["a log-out and a new log-in"] = static test =>
        {
            // The folder is back at once, so a script that only looked whether it exists could
            // miss the log-out.
            Directory.Delete(test.LogIn);
            Directory.CreateDirectory(test.LogIn);
        },
    };

    private readonly string m_Root = Directory.CreateTempSubdirectory("quillfern-notices-").FullName;

    public static TheoryData<string> Ends => [.. m_Ends.Keys];

    private string Data => Path.Combine(m_Root, "data");
    private string LogIn => Path.Combine(m_Root, "log-in");
    private string Shown => Path.Combine(m_Root, "shown");

    public void Dispose() => Directory.Delete(m_Root, recursive: true);

    [Fact]
    public async Task Notices_appear_one_after_the_other_when_they_are_due_even_if_the_terminal_has_been_closed()
    {
        if (!OperatingSystem.IsLinux()) return;
        var due = SystemClock.Seconds + 3;
        // The texts hold a line break, quotes, Cyrillic letters, a percent sign and a command
        // substitution. They have to arrive as written, except that the line break becomes a
        // space; a shell that evaluated them would run ls.
        using var script = Start(
            new(0, "New missions", "Look at\nthe \"board\".", PICTURE),
            new(0, "Новая дверь", "$(ls) 100 %", PICTURE),
            new(due, "Free chips", "A new pile", PICTURE));
        // The first notice proves that the script is at work, so the signals reach it while it
        // still has notices to show.
        await Until(() => File.Exists(Shown));
        foreach (var signal in (string[])["-HUP", "-INT"])
            using (var kill = Process.Start("kill", [signal, $"{script.Id}"])) await kill.WaitForExitAsync();
        await script.WaitForExitAsync().WaitAsync(m_Long);
        // Cuts at the first space only: "12.34 Free chips: A new pile" becomes "12.34" and "Free
        // chips: A new pile".
        var shown = File.ReadAllLines(Shown).Select(static line => line.Split(' ', 2)).ToArray();
        Assert.Equal(["New missions: Look at the \"board\".", "Новая дверь: $(ls) 100 %", "Free chips: A new pile"], shown.Select(static notice => notice[1]));
        var times = shown.Select(static notice => double.Parse(notice[0], CultureInfo.InvariantCulture)).ToArray();
        // The uptime has only two decimals, so the test allows for rounding and asks for 0.27 of
        // the 0.3 seconds.
        Assert.True(times[1] - times[0] > PAUSE * 0.9, "Two at once.");
        Assert.True(times[2] >= due, "Too early.");
    }

    [Fact]
    public async Task A_notice_that_has_become_untrue_while_the_computer_slept_is_left_out()
    {
        if (!OperatingSystem.IsLinux()) return;
        var now = SystemClock.Seconds;
        // Both notices are due at once, so only Latest tells them apart: one moment has passed,
        // the other is 1000 seconds away.
        using var script = Start(
            new(0, "Hold your rank", "Eight hours left", PICTURE, Latest: now - 2), new(0, "Your booster", "It runs", PICTURE, Latest: now + 1000));
        await script.WaitForExitAsync().WaitAsync(m_Long);
        Assert.EndsWith(" Your booster: It runs", Assert.Single(File.ReadAllLines(Shown)));
    }

    [Theory]
    [MemberData(nameof(Ends))]
    public async Task Nothing_waits_after(string end)
    {
        if (!OperatingSystem.IsLinux()) return;
        // The notice is due long after the minute that the test waits, so an exit in time can only
        // come from the chosen end.
        using var script = Start(new LeftNotice(SystemClock.Seconds + 1000, "Free chips", "", PICTURE));
        await Task.Delay(TimeSpan.FromSeconds(3 * PAUSE));
        Assert.False(script.HasExited);
        m_Ends[end](this);
        await script.WaitForExitAsync().WaitAsync(m_Long);
    }

    /// <summary>Starts the script with a program that writes the notices to a file instead of showing them.</summary>
    private Process Start(params LeftNotice[] notices)
    {
        var programs = Path.Combine(m_Root, "programs");
        foreach (var folder in (string[])[Data, LogIn, programs]) Directory.CreateDirectory(folder);
        var notifier = Path.Combine(programs, "notify-send");
        // Prints its fourth and fifth arguments as title and text, so it depends on the order in
        // which the script passes them to notify-send.
        File.WriteAllText(notifier, $"""
            #!/bin/sh
            read -r now rest </proc/uptime
            printf '%s %s: %s\n' "$now" "$4" "$5" >>'{Shown}'
            """);
        File.SetUnixFileMode(notifier, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        var start = NoticeWatch.Prepare(Data, notices, PAUSE);
        start.Environment["PATH"] = $"{programs}:{start.Environment["PATH"]}";
        start.Environment["XDG_RUNTIME_DIR"] = LogIn;
        return Process.Start(start) ?? throw new InvalidOperationException("The script doesn't start.");
    }

    private static async Task Until(Func<bool> condition)
    {
        for (var start = Stopwatch.GetTimestamp(); !condition(); await Task.Delay(50))
            Assert.True(Stopwatch.GetElapsedTime(start) < m_Long, "No notice appears.");
    }
}
