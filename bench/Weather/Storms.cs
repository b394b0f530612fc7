/*
 * Pairs faults with moments and plays the pairs side by side. PlayAll starts this same program
 * with the "storm" arguments for a pair, and the new process arrives in Play. The two sides share
 * nothing but the exit code and the output, from which PlayAll prints a line per pair and, at the
 * end, the errors of those that failed.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Quillfern.Shared.Line;
using Quillfern.Shared.Storms;

namespace Quillfern.Weather;

/// <summary>
/// Plays every fault of the connection at every moment of the game. A process has only one stage, so each fault is played in a process of
/// its own.
/// </summary>
internal static class Storms
{
    private const double PATIENCE = 60;

    /// <summary>
    /// Reports failure by an exception, which ends the process with another exit code than 0 and
    /// leaves its text on the error output.
    /// </summary>
    public static int Play(string fault, string moment, string seconds)
    {
        using var storm = new Storm();
        Console.WriteLine($"back after {storm.Endure(Enum.Parse<Fault>(fault), Enum.Parse<Moment>(moment), double.Parse(seconds), PATIENCE):0.0} s");
        return 0;
    }

    public static async Task<int> PlayAll(string[] options)
    {
        var seconds = options.Length > 0 ? options[0] : "5";
        // GetValues sorts by number, and Skip drops the lowest fault. Four faults and three
        // moments would make nine pairs.
        var all = from fault in Enum.GetValues<Fault>().Skip(1) from moment in Enum.GetValues<Moment>() select (fault, moment);
        var failed = new ConcurrentBag<string>();
        await Parallel.ForEachAsync(all, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, async (storm, _) =>
        {
            var start = new ProcessStartInfo(Environment.ProcessPath!, ["storm", $"{storm.fault}", $"{storm.moment}", seconds])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            };
            using var process = Process.Start(start)!;
            // Both outputs are read while the process runs. If it filled a pipe that nobody
            // empties, it would never exit.
            var (said, complained) =
                (process.StandardOutput.ReadToEndAsync(CancellationToken.None), process.StandardError.ReadToEndAsync(CancellationToken.None));
            await process.WaitForExitAsync(CancellationToken.None);
            Console.WriteLine($"{storm.fault,-14}{storm.moment,-14}{(process.ExitCode == 0 ? (await said).Trim() : "FAILED")}");
            if (process.ExitCode != 0) failed.Add($"\n{storm.fault} {storm.moment}\n{await complained}");
        });
        foreach (var failure in failed) Console.WriteLine(failure);
        return failed.IsEmpty ? 0 : 1;
    }
}
