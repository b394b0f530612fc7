// Sends the game unusual values of each member of each answer and message, and lists what a player would notice:
//   dotnet run --project bench/Answers [-- REGULAR_EXPRESSION_FOR_THE_MEMBERS]
using System.Collections.Concurrent;
using System.Diagnostics;
using Quillfern.Answers;

// Both the number of child processes and the step between the groups of one child: child 1 tries
// groups 1, 5, 9 and so on. This covers each group once only if all children build the same list
// in the same order.
const int GAMES = 4;

if (args is ["share", var share, var names])
{
    using var tour = new Tour();
    // Must come before the grouping: creating the search plays two usual tours, which fill the
    // editor's members that Group reads.
    var search = new Search(tour);
    var groups = Search.Group(tour.Editor, names);
    for (var i = int.Parse(share); i < groups.Count; i += GAMES)
    {
        search.Try(groups[i]);
        // Progress goes to the error stream, because the parent takes each line of standard output
        // for a finding.
        Console.Error.WriteLine($"{i + 1} of {groups.Count} groups");
    }
    return 0;
}

var found = new ConcurrentBag<string>();
var failed = 0;
// A process has only one stage.
await Parallel.ForAsync(0, GAMES, async (game, _) =>
{
    using var process = Process.Start(
        new ProcessStartInfo(Environment.ProcessPath!, ["share", $"{game}", args.FirstOrDefault("")]) { RedirectStandardOutput = true })!;
    while (await process.StandardOutput.ReadLineAsync(CancellationToken.None) is { } line)
    {
        found.Add(line);
        Console.Error.WriteLine(line);
    }
    await process.WaitForExitAsync(CancellationToken.None);
    if (process.ExitCode == 0) return;
    Interlocked.Increment(ref failed);
    Console.Error.WriteLine($"Game {game} has ended before it had tried everything, with code {process.ExitCode}.");
});
foreach (var cause in found.Select(static line => line.Split('\t')).GroupBy(static line => line[0]).OrderBy(static cause => cause.Key))
{
    Console.WriteLine(cause.Key);
    foreach (var what in cause.GroupBy(static line => line[1], static line => line[2]).OrderBy(static what => what.Key))
        Console.WriteLine($"    {what.Key} ({string.Join(", ", what.Distinct().Order())})");
}
// Zero only if every child finished and nothing was found; one failed child and some findings give
// 2.
return failed + (found.IsEmpty ? 0 : 1);
