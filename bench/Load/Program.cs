// Lets many simulated players play at many tables, as fast as they can. Prints how long it takes until a table reports a move, and whether
// memory stays flat:
//   dotnet run --project bench/Load -c Release [SECONDS] [SEATS]
using System.Diagnostics;
using Quillfern.Load;
using Quillfern.Shared.Players;

const int TABLES = 40;
var seconds = args.Length > 0 ? int.Parse(args[0]) : 60;
var seats = args.Length > 1 ? int.Parse(args[1]) : 5;

using var server = new ServerProcess();
await server.Start();
// Without bots, the seats are left to the simulated players.
await server.Switch("""{"switch":"bots","perTable":0,"pauses":false}""");
Console.WriteLine($"{TABLES * seats} players at {TABLES} tables for {seconds} s");
Crowd[] crowds = [.. Enumerable.Range(0, TABLES).Select(_ => new Crowd(server))];
// The tables fill at the same time, but the players of one table sit down in turn.
await Task.WhenAll(crowds.Select(crowd => crowd.Sit(seats)));

// The time starts to run only now, so logging in and sitting down don't shorten the play.
using var end = new CancellationTokenSource(TimeSpan.FromSeconds(seconds));
var memory = new Memory(server.Process);
var watching = memory.Watch(end.Token);
var clock = Stopwatch.StartNew();
var work = server.Process.TotalProcessorTime;
await Task.WhenAll(crowds.Select(crowd => crowd.Play(end.Token)));
// Watch notices the end after its current pause of half a second. Only then is its list of samples
// complete.
await watching;

double[] times = [.. crowds.SelectMany(crowd => crowd.Times).Order()];
// Cuts the position down to a whole index: of 1,001 sorted times, 0.99 gives index 990 and 1 gives
// the last. There has to be at least one time.
double At(double share) => times[(int)(share * (times.Length - 1))];
server.Process.Refresh();
work = server.Process.TotalProcessorTime - work;
Console.WriteLine($"{work.TotalMilliseconds / times.Length:n2} ms of the server's processor time for each move");
Console.WriteLine($"{times.Length / clock.Elapsed.TotalSeconds:n0} moves a second, {crowds.Sum(crowd => crowd.Hands):n0} hands");
Console.WriteLine($"action to Move: median {At(0.5):n2} ms, 99 % {At(0.99):n2} ms, worst {At(1):n2} ms");
Console.WriteLine($"memory by quarters of the time: {string.Join(", ", Enumerable.Range(0, 4).Select(i => $"{memory.Quarter(i):n0} MB"))}");
server.Kill();
// Everybody is expected to own 50,000 chips, including what was at the table when the server was
// killed. With 5 seats that makes 10,000,000 in all, since play only moves chips between players.
var chips = crowds.SelectMany(crowd => crowd.Players).Sum(player => server.Stored(player.Player.Id).Chips);
Console.WriteLine($"{chips - 50_000L * TABLES * seats} chips too many");
var errors = crowds.SelectMany(crowd => crowd.Errors).Concat(server.ErrorsInLog).ToArray();
foreach (var error in errors.Take(10)) Console.WriteLine(error);
Console.WriteLine($"{errors.Length} errors");
// Errors, a 99 % time of 50 ms or more, or a wrong sum of chips fail the run. Memory and processor
// time are only printed.
return errors.Length == 0 && At(0.99) < 50 && chips == 50_000L * TABLES * seats ? 0 : 1;
