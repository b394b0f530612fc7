/*
 * Compares how soon the game shows its logo with how soon an empty window shows a frame. Compare
 * starts this same executable again as the game, and the empty window as a second program, each in
 * a process of its own. A child reports its time as a line that begins with "first", which OfGame
 * prints for the game. Run picks that line out of the output that Start has collected. The data
 * folder has to be filled by longer starts before the measured runs.
 */
using System.Diagnostics;
using System.Globalization;
using Quillfern.Desktop;
using Quillfern.Desktop.Hosting;

namespace Quillfern.Frames;

/// <summary>
/// Measures the time from the start of the process to the end of the first frame with the logo, compared with an empty window of MonoGame.
/// </summary>
internal static class FirstFrame
{
    private const int RUNS = 9, FRAMES_TO_FILL_CACHES = 300, FRAMES_TO_LOGO = 3;

    private static readonly string m_Game = Environment.ProcessPath ?? throw new InvalidOperationException("The program doesn't know its name.");
    private static readonly string m_Empty = Path.Combine(AppContext.BaseDirectory, "empty", "Quillfern.EmptyWindow");

    public static void Compare()
    {
        var data = Directory.CreateTempSubdirectory("quillfern-first-").FullName;
        // The first start has no opening picture yet, and saves one for the next start.
        Start(m_Game, "game", data, $"{FRAMES_TO_FILL_CACHES}");
        Start(m_Game, "game", data, $"{FRAMES_TO_FILL_CACHES}");
        var (game, empty) = (new double[RUNS], new double[RUNS]);
        // The two programs take turns and never run at the same time, so a slow spell of the
        // machine tends to hit both series.
        for (var i = 0; i < RUNS; i++) (empty[i], game[i]) = (Run(m_Empty), Run(m_Game, "game", data, $"{FRAMES_TO_LOGO}"));
        Directory.Delete(data, recursive: true);
        var (ours, theirs) = (Sprites.Median(game), Sprites.Median(empty));
        Console.WriteLine($"the logo is there after:             {ours:f0} ms");
        Console.WriteLine($"the first frame of an empty window:  {theirs:f0} ms; ours takes {ours / theirs:f2} times as long {Bars.Hold(ours / theirs, 1.5)}");
    }

    public static void OfGame(string data, int frames)
    {
        var options = new Options { Offscreen = true, DataFolder = data, Server = new Uri("https://127.0.0.1:8443/") };
        var isSeen = false;
        // The handler runs after each frame and counts the parameter down, so 3 closes the window
        // after the third frame.
        GameStart.Play(options, window => window.FrameEnded += () =>
        {
            // The logo can stay for several frames; the flag makes only the first of them report a
            // time.
            if (!isSeen && window.Opening is { IsShown: true })
            {
                isSeen = true;
                // Counts from the start of the process, so loading the runtime is included, just
                // as for the empty window.
                Console.WriteLine($"first {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds.ToString(CultureInfo.InvariantCulture)}");
            }
            if (--frames == 0) window.Exit();
        });
    }

    private static double Run(string program, params string[] arguments)
    {
        var said = Start(program, arguments);
        var first = said.Split('\n').FirstOrDefault(static line => line.StartsWith("first ", StringComparison.Ordinal));
        // Skips the six characters of "first ", so "first 412.5" gives 412.5. If the line is
        // missing, the exception carries the whole output to show what happened instead.
        return first is null
            ? throw new InvalidOperationException($"{program} has shown nothing.\n{said}") : double.Parse(first[6..], CultureInfo.InvariantCulture);
    }

    private static string Start(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, Environment = { ["SDL_VIDEODRIVER"] = "offscreen" } };
        using var process = Process.Start(start) ?? throw new InvalidOperationException($"{program} doesn't start.");
        // Reads before waiting: a child that fills the pipe would block until someone reads, and
        // waiting first could then last forever.
        var said = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        return said;
    }
}
