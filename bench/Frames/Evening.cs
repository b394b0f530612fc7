using System.Diagnostics;
using Quillfern.Shared.Play;
using Quillfern.Shared.Players;

namespace Quillfern.Frames;

/// <summary>
/// Plays the game with its own server from the log-in to a table, and measures how much of the machine it uses and how evenly it runs.
/// </summary>
internal static class Evening
{
    private const double MOST_MEGABYTES = 450, MOST_WHILE_IDLE = 0.55, LONGEST_FRAME = 4;
    private static readonly TimeSpan m_Rest = TimeSpan.FromSeconds(30), m_Look = TimeSpan.FromSeconds(15), m_Game = TimeSpan.FromSeconds(60);

    /// <summary>
    /// Plays on another thread. On this one, awaited work would wait for the next frame of a stage that another measurement has left
    /// behind.
    /// </summary>
    public static void Measure() => Task.Run(Play).GetAwaiter().GetResult();

    private static async Task Play()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-evening-").FullName;
        using (var game = new PlayedGame(folder, "--drawn", "--size", "1280x720", "--address", OwnAddress.New()))
        {
            await game.SignIn();
            await Task.Delay(m_Rest);
            using var process = Process.GetProcessById(game.ProcessId);
            var megabytes = process.WorkingSet64 / 1e6;
            Console.WriteLine($"memory in the lobby: {megabytes:f0} MB {Bars.Hold(megabytes, MOST_MEGABYTES)}");

            var idle = await Cores(process, m_Look, static () => Task.CompletedTask);
            // The key does nothing, but while the player presses keys, the game draws every frame.
            var awake = await Cores(process, m_Look, () => game.Press("Home"));
            Console.WriteLine(
                $"cores in the lobby: {idle:f2} while idle, {awake:f2} awake; {idle / awake:f2} times as many {Bars.Hold(idle / awake, MOST_WHILE_IDLE)}");

            await game.SitDown();
            await game.Health();
            await Cores(process, m_Game, () => game.Click("CallButton"));
            var frame = (double)(await game.Health())["frameMilliseconds"]!["p99"]!;
            Console.WriteLine($"99 of 100 frames at a table: {frame:f2} ms {Bars.Hold(frame, LONGEST_FRAME)}");
        }
        PlayedGame.DeleteFolder(folder);
    }

    private static async Task<double> Cores(Process process, TimeSpan length, Func<Task> act)
    {
        process.Refresh();
        var (before, start) = (process.TotalProcessorTime, Stopwatch.GetTimestamp());
        while (Stopwatch.GetElapsedTime(start) < length)
        {
            await act();
            await Task.Delay(500);
        }
        process.Refresh();
        return (process.TotalProcessorTime - before) / Stopwatch.GetElapsedTime(start);
    }
}
