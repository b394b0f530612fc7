// Plays random hands with 2 to 9 players and checks every chip and every winner:
//   dotnet run --project bench/Hands -c Release [HANDS]
using System.Diagnostics;
using Quillfern.Shared.RandomHands;

var hands = args.Length > 0 ? int.Parse(args[0]) : 100_000;
var events = 0L;
var clock = Stopwatch.StartNew();
Parallel.For(0, hands, seed => Interlocked.Add(ref events, RandomHand.Play(seed)));
Console.WriteLine($"{hands:N0} hands with {events:N0} events: every chip and every winner right, {clock.Elapsed.TotalSeconds:0.0} s");
