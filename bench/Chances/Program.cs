// Plays the small games many times with the server's own random draws, and prints what they pay next to the planned amounts:
//   dotnet run --project bench/Chances -c Release [TIMES] [SEED]
using Quillfern.Protocol.Items;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Purse;
using Quillfern.Server.LuckyDice;
using Quillfern.Server.ScratchCards;
using Quillfern.Server.Tower;
using Quillfern.Server.Wheels;

var times = args.Length > 0 ? int.Parse(args[0]) : 100_000;
var seed = args.Length > 1 ? int.Parse(args[1]) : 1;
var isRight = true;

Console.WriteLine($"{times:N0} times each, seed {seed}");
// All games draw from this one generator in turn, so an added, removed or moved draw changes every
// later figure for the same seed.
var random = new Random(seed);
var slices = WheelPlan.Daily.Lay(1_000, WheelPlan.Size).Slices;
Prize[] spins = [.. Enumerable.Range(0, times).Select(_ => slices[WheelPlan.Draw(random, slices.Count)].Reward)];
// Spins that win something else count as 0, so the mean is per spin, not per win. The same spins
// serve both wheel reports.
Report("wheel, chips in prize units", 3.55, [.. spins.Select(static prize => prize.Type == Prize.CHIPS ? prize.Value / 1_000d : 0)]);
Report("wheel, board money", 1.45, [.. spins.Select(static prize => prize.Type == Prize.BOARD_MONEY ? prize.Value : 0d)]);

foreach (var difficulty in TowerPlan.Difficulties)
{
    var passed = new int[times];
    // Climbs until a wrong tile or the top. Each floor takes its row from a fresh plan, and a set
    // bit is a safe tile: in the row 0110, tile 2 leads on and tile 0 ends the climb.
    for (var climb = 0; climb < times; climb++)
        while (passed[climb] < difficulty.TotalRows
            && (TowerPlan.Draw(random, difficulty)[passed[climb]] >> random.Next(difficulty.TilesPerRow) & 1) == 1) passed[climb]++;
    for (var row = 0; row < difficulty.TotalRows; row++)
    {
        // Leaving after this floor pays its factor to every climb that got past it. With 3 safe
        // tiles of 4, the third floor is passed with a chance of 0.75³, about 0.42, which times
        // the factor is the planned amount.
        var (floor, factor) = (row, difficulty.Multipliers[row]);
        Report($"{difficulty.DifficultyName}, floor {row + 1} at {factor}×",
            factor * Math.Pow((double)difficulty.SafeTilesPerRow / difficulty.TilesPerRow, row + 1),
            [.. passed.Select(floors => floors > floor ? factor : 0)]);
    }
}

LuckyDiceBet[] bets = [new() { index = 3, chips = [new() { value = 1_000, amount = 1 }] }];
Report("dice, one sign", 1,
    [.. Enumerable.Range(0, times).Select(_ => DiceTable.Winnings(bets, DiceTable.Throw(random)).Sum(static won => won.winAmount) / 1_000d)]);
var oak = ScratchPlan.All[ItemIds.CLASSIC_SCRATCH_COIN];
Report("scratch card, base prizes", 4.14,
    [.. Enumerable.Range(0, times).Select(_ => (double)oak.Draw(random, 1).Numbers.Sum(static field => field.WinWeightValue))]);
return isRight ? 0 : 1;

void Report(string what, double planned, double[] paid)
{
    var mean = paid.Average();
    // The standard error of the mean: if half of 100,000 payments are 0 and half 2, the deviation
    // is 1 and the error about 0.0032, so a mean within 0.0095 of the plan passes. If all payments
    // are equal, the error is 0 and only an exact match does.
    var error = Math.Sqrt(paid.Average(one => (one - mean) * (one - mean)) / paid.Length);
    var isNear = Math.Abs(mean - planned) <= 3 * error;
    isRight &= isNear;
    Console.WriteLine($"{(isNear ? "  " : "! ")}{what,-36} planned {planned,7:0.000}  paid {mean,7:0.000}  standard error {error:0.0000}");
}
