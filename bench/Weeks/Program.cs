// Follows players through six weeks. Each hand is really played, on a server whose clock is moved. Prints what becomes of their chips:
//   dotnet run --project bench/Weeks -c Release [DAYS [RUNS]]
// Run it after changing a prize. It ends with 1 if one of the aims at the end is missed.
using Quillfern.Weeks;

var days = args.Length > 0 ? int.Parse(args[0]) : 42;
var runs = args.Length > 1 ? int.Parse(args[1]) : 3;

Life[] lives = [.. Habit.All.SelectMany(habit => Enumerable.Range(0, runs).Select(_ => new Life(habit)))];
await Parallel.ForEachAsync(
    lives.OrderByDescending(static life => life.Habit.Stay), new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) },
    async (life, _) => await life.Live(days));

var report = new Report(lives);
report.PrintDays();
var isGood = days < 42 || report.PrintAims();
foreach (var life in lives) life.Dispose();
return isGood ? 0 : 1;
