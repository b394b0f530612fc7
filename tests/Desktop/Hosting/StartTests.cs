/*
 * Covers the start and end of the game: its options, window size, server address, claim on the
 * data folder, and exit on signals. Some tests call Options, GameStart and DataFolder directly.
 * The others run the game as a process of its own through Start: Refuses expects one sentence on
 * the error output and exit code 2, while EndsAsByTheCross sends signals and expects exit code 0
 * and a saved cache.
 */
using System.Diagnostics;
using Quillfern.Desktop.Hosting;
using Quillfern.Engine.Hosting;
using Quillfern.Shared.Players;

namespace Quillfern.Desktop.Tests.Hosting;

public sealed class StartTests
{
    /// <summary>
    /// The options are split at spaces, so a value in these rows can't contain one.
    /// </summary>
    [Theory]
    [InlineData("--nonsense", "is not an option")]
    [InlineData("--size 12", "--size needs two numbers")]
    [InlineData("--address 8.8.8.8", "an address of this machine")]
    [InlineData("--server-cert /nowhere", "There is no file")]
    [InlineData("--offscreen --data /dev/null", "can't write to its folder")]
    [InlineData("--picture Nothing out.png", "There is no exhibit")]
    public void A_wrong_option_is_told_in_one_sentence(string options, string sentence) => Refuses(options.Split(' '), sentence);

    /// <summary>
    /// The rows agree with 1920 by 1080 times the density, shrunk in the ratio 16:9 where the
    /// height doesn't leave 40 times the density free. At density 2, 2160 - 80 leaves 2080, and
    /// 2080 * 16 / 9 is cut to 3697. A display of 0 by 0 leaves the size at 1920 by 1080.
    /// </summary>
    [Theory]
    [InlineData(3840, 2160, 1, 1920, 1080)]
    [InlineData(3840, 2160, 1.5f, 2880, 1620)]
    [InlineData(3840, 2160, 2, 3697, 2080)]
    [InlineData(1920, 1080, 1, 1848, 1040)]
    [InlineData(1366, 728, 1, 1223, 688)]
    [InlineData(0, 0, 1, 1920, 1080)]
    public void The_window_fits_the_display_unless_a_size_is_asked_for(int across, int high, float density, int width, int height)
    {
        var display = new Resolution(across, high);
        var options = Options.Parse([]).FitTo(display, density);
        Assert.Equal((width, height), (options.Width, options.Height));
        // A size that was asked for is kept even where the display is narrower, such as 1366.
        Assert.Equal(2560, Options.Parse(["--size", "2560x1080"]).FitTo(display, density).Width);
        // The window gets its last size again if the display is large enough for it.
        options = (Options.Parse([]) with { LastSize = new(1300, 700) }).FitTo(display, density);
        // 1300 by 700 fits even the display of 1366 by 728, although a fresh window there would be
        // only 688 high. Nothing fits 0 by 0, so the usual width returns.
        Assert.Equal(across == 0 ? 1920 : 1300, options.Width);
    }

    [Fact]
    public async Task The_address_of_a_server_can_have_a_path()
    {
        var config = await GameStart.Configure(Options.Parse(["--server", "https://example.org/village/"]), server: null);
        Assert.Equal(("https://example.org/village/api/", "https://example.org/village/check.txt"), (config.ApiUrl, config.PingUrl));
    }

    [DrawnFact]
    public void Without_a_display_the_game_says_so()
    {
        if (OperatingSystem.IsLinux()) Refuses(["--gallery"], "There is no display");
    }

    [DrawnFact]
    public void A_second_game_on_the_same_folder_is_refused()
    {
        var data = Directory.CreateTempSubdirectory("quillfern-start-").FullName;
        using (DataFolder.Claim(data)) Refuses(["--offscreen", "--data", data], "in use by another running game");
        // Claiming the folder once more shows that nothing holds it any longer before it is
        // deleted.
        using (DataFolder.Claim(data)) { }
        Directory.Delete(data, recursive: true);
    }

    [Fact]
    public async Task A_game_that_is_opened_again_at_once_waits_until_the_closed_one_has_ended()
    {
        var data = Directory.CreateTempSubdirectory("quillfern-start-").FullName;
        var closed = DataFolder.Claim(data);
        // Claim blocks its thread while it waits. Called directly, it would hold up the test
        // before closed.Dispose() could free the folder.
        var opened = Task.Run(() => DataFolder.Claim(data));
        await Task.Delay(500);
        Assert.False(opened.IsCompleted);
        closed.Dispose();
        (await opened).Dispose();
        Directory.Delete(data, recursive: true);
    }

    [DrawnFact]
    public Task Ctrl_C_ends_the_game_as_the_cross_does() => EndsAsByTheCross("-INT");

    /// <summary>The shell and the system each send the signal.</summary>
    [DrawnFact]
    public Task A_closed_terminal_ends_the_game_as_the_cross_does() => EndsAsByTheCross("-HUP", "-HUP");

    private static async Task EndsAsByTheCross(params string[] signals)
    {
        if (OperatingSystem.IsWindows()) return;
        var data = Directory.CreateTempSubdirectory("quillfern-start-");
        using var game = Start(["--offscreen", "--size", "640x360", "--data", data.FullName, "--address", OwnAddress.New()]);
        // The game creates this folder while it runs, so a signal sent now meets a game that is
        // past its start.
        var isDrawing = await Until(() => Directory.Exists(Path.Combine(data.FullName, "cache", "pictures")));
        foreach (var signal in signals)
            using (var kill = Process.Start("kill", [signal, $"{game.Id}"])) await kill.WaitForExitAsync();
        var hasEnded = await Until(() => game.HasExited);
        // The message of the next assertion is read even when all is well, and reading ends only
        // when the error output closes. A game that went on would hang the test there.
        if (!hasEnded) game.Kill(entireProcessTree: true);
        Assert.True(isDrawing && hasEnded, await game.StandardError.ReadToEndAsync());
        Assert.Equal(0, game.ExitCode);
        Assert.True(File.Exists(Path.Combine(data.FullName, "cache", "picture-sizes.txt")), "The next start has to learn anew what it shows.");
        data.Delete(recursive: true);

        static async Task<bool> Until(Func<bool> condition)
        {
            // Waits for up to 1800 times 100 ms, about three minutes, and then looks one last
            // time.
            for (var i = 0; i < 1800 && !condition(); i++) await Task.Delay(100);
            return condition();
        }
    }

    /// <summary>
    /// On Linux, env replaces itself with the game, so the id of the returned process is the game's
    /// and signals reach it directly. Without the two display variables, the game finds no display,
    /// whatever the desktop of the tester.
    /// </summary>
    private static Process Start(string[] options)
    {
        string[] game = ["dotnet", "exec", Path.Combine(AppContext.BaseDirectory, "Quillfern.Desktop.dll"), .. options];
        // Tests that run in the background of a shell ignore Ctrl+C, and so would the programs that they start.
        if (OperatingSystem.IsLinux()) game = ["env", "--default-signal=INT,HUP", .. game];
        var start = new ProcessStartInfo(game[0], game[1..]) { RedirectStandardError = true };
        start.Environment.Remove("DISPLAY");
        start.Environment.Remove("WAYLAND_DISPLAY");
        return Process.Start(start) ?? throw new InvalidOperationException("dotnet doesn't start.");
    }

    private static void Refuses(string[] options, string sentence)
    {
        using var game = Start(options);
        // Reading begins before the wait, because a game that filled the pipe would otherwise
        // block and never exit.
        var said = game.StandardError.ReadToEndAsync();
        var hasEnded = game.WaitForExit(TimeSpan.FromSeconds(60));
        if (!hasEnded) game.Kill(entireProcessTree: true);
        Assert.True(hasEnded, "It goes on.");
        Assert.Contains(sentence, said.GetAwaiter().GetResult(), StringComparison.Ordinal);
        Assert.Equal(2, game.ExitCode);
    }
}
