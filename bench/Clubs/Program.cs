// All fifty members of a full club write at once, fifteen lines each within a minute. Prints whether each member receives each line once,
// all in the same order, and how long a line takes:
//   dotnet run --project bench/Clubs -c Release [SECONDS]
using System.Diagnostics;
using Quillfern.Clubs;
using Quillfern.Shared.Players;

const int MEMBERS = 50;
const int LINES = 15;
const int KEPT = 50;
var seconds = args.Length > 0 ? int.Parse(args[0]) : 60;

using var server = new ServerProcess();
await server.Start();
var founder = await Member.Come(server, 0);
var club = await founder.Found();
// Task.WhenAll returns its results in the order of the numbers, whoever connects first, so the
// founder stays at index 0 and members[1..] are exactly those who still have to join.
Member[] members = [founder, .. await Task.WhenAll(Enumerable.Range(1, MEMBERS - 1).Select(number => Member.Come(server, number)))];
foreach (var member in members[1..]) await member.Join(club);
Console.WriteLine($"{MEMBERS} members say {LINES} lines each in {seconds} s");

var work = server.Process.TotalProcessorTime;
var clock = Stopwatch.StartNew();
// Each member waits for 50 × 15 = 750 lines. The task starts before anyone talks and is awaited
// only after the talking, so both run side by side.
var hearing = Task.WhenAll(members.Select(static member => member.Hear(MEMBERS * LINES)));
await Task.WhenAll(members.Select(member => member.Talk(LINES, TimeSpan.FromSeconds(seconds))));
// The empty continuation swallows a timeout, so a lost line doesn't end the program here but shows
// up in the counts below.
await hearing.WaitAsync(TimeSpan.FromSeconds(30)).ContinueWith(static _ => { });
// A Process keeps the figures it has read. Without Refresh, the second reading could repeat the
// first.
server.Process.Refresh();
work = server.Process.TotalProcessorTime - work;

var spoken = founder.Heard;
// Both counts are needed: 750 lines in all could hide a repeat in place of a lost line, and 750
// different ones could come with repeats.
var complete = members.Count(member => member.Heard.Distinct().Count() == MEMBERS * LINES && member.Heard.Count == MEMBERS * LINES);
var sameOrder = members.Count(member => member.Heard.SequenceEqual(spoken));
// The space after the number keeps member 1 from also matching the lines of members 10 to 19.
var ownOrder = members.Count(member => spoken.Where(line => line.StartsWith($"{member.Number} ")).SequenceEqual(member.Said));
var kept = 0;
foreach (var member in members)
    if ((await member.Kept(club)).SequenceEqual(spoken.TakeLast(KEPT))) kept++;
double[] times = [.. members.SelectMany(static member => member.Times).Order()];
Console.WriteLine($"{complete} members heard all {MEMBERS * LINES} lines once, {sameOrder} in the same order,"
    + $" {ownOrder} were heard in their own order, {kept} find the last {KEPT}");
Console.WriteLine($"line to ear: median {times[times.Length / 2]:n1} ms, 99 % {times[times.Length * 99 / 100]:n1} ms, worst {times[^1]:n1} ms");
Console.WriteLine($"{work.TotalMilliseconds / (MEMBERS * LINES):n2} ms of the server's processor time for each line, {clock.Elapsed.TotalSeconds:n0} s in all");
foreach (var member in members) member.Dispose();
foreach (var error in server.ErrorsInLog.Take(10)) Console.WriteLine(error);
return new[] { complete, sameOrder, ownOrder, kept }.All(static count => count == MEMBERS) && !server.ErrorsInLog.Any() ? 0 : 1;
