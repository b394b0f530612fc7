// Plays blackjack without a mistake, checks every chip, and prints what the house wins:
//   dotnet run --project bench/Blackjack -c Release [ROUNDS]
using System.Diagnostics;
using Quillfern.Shared.RandomHands;

const int EVENING = 100_000;
const double EXPECTED = 0.27, TOLERANCE = 0.11;
var evenings = Math.Max(1, (args.Length > 0 ? int.Parse(args[0]) : 10_000_000) / EVENING);
var clock = Stopwatch.StartNew();
var kept = ParallelEnumerable.Range(0, evenings).Sum(static seed => RandomRound.PlayWell(seed, EVENING)) / ((double)evenings * EVENING);
Console.WriteLine(
    $"{evenings * EVENING:N0} rounds with every chip right: the house keeps {kept:0.000} % of the first stakes, {clock.Elapsed.TotalSeconds:0.0} s");
return Math.Abs(kept - EXPECTED) <= TOLERANCE ? 0 : 1;
