// Plays sit-and-gos among villagers, spins the wheel of "Spin and play", and checks fees and prizes:
//   dotnet run --project bench/Cups -c Release [CUPS] [SPINS] [SEED]
using Quillfern.Server.Tables;
using Quillfern.Server.Cups;
using Quillfern.Shared.Evenings;

var (cups, spins, seed) = (Argument(0, 1_000), Argument(1, 1_000_000), Argument(2, 1));
// Each cup has its own chance, seeded with seed, seed + 1 and so on, so its seed doesn't depend on
// which thread plays it.
var chances = Enumerable.Range(seed, Math.Max(1, cups)).Select(static one => new TableChance(new() { Seed = one })).ToArray();
Console.WriteLine($"{cups:N0} cups, {spins:N0} spins, seed {seed}");

var played = new (long Fees, long Prizes, int Hands, int Winner)[cups];
// The cups take the kinds in turn. Each pass writes only its own element of the array, so no lock
// is needed.
Parallel.For(0, cups, i => played[i] = Play(SitNGoKind.All[i % SitNGoKind.All.Count], chances[i]));
var (fees, prizes) = (played.Sum(static cup => cup.Fees), played.Sum(static cup => cup.Prizes));
// Compares in whole numbers, so nothing is rounded: fees of 1,000 need prizes of exactly 900,
// since 9,000 must equal 9,000.
var isRight = prizes * 10 == fees * 9;
Console.WriteLine(
    $"{(isRight ? "  " : "! ")}fees {fees:N0}  prizes {prizes:N0}  planned {fees * 9 / 10:N0}  hands {played.Average(static cup => cup.Hands):0.0} a cup");
Console.WriteLine(
    $"  wins by seat: {string.Join("  ", played.CountBy(static cup => cup.Winner).OrderBy(static seat => seat.Key).Select(static seat => seat.Value))}");

var wheel = new SpinAndPlayKind();
const long BUY_IN = 2_000;
var chance = new TableChance(new() { Seed = seed });
var drawn = new Dictionary<long, int>();
var paid = 0L;
for (var i = 0; i < spins; i++)
{
    var prize = wheel.DrawPrizes(BUY_IN, chance)[0];
    // Counts by multiple of the buy-in: a first prize of 6,000 counts under 3.
    drawn[prize / BUY_IN] = drawn.GetValueOrDefault(prize / BUY_IN) + 1;
    paid += prize;
}
foreach (var (multiple, often) in wheel.Slices)
{
    var part = often / 1_000_000d;
    // The standard error of a binomial count. A slice of 100,000 has a part of 0.1; in 1,000,000
    // spins that plans 100,000 draws with an error of 300, so up to 900 either way passes.
    var (planned, error) = (part * spins, Math.Sqrt(spins * part * (1 - part)));
    var isNear = Math.Abs(drawn.GetValueOrDefault(multiple) - planned) <= 3 * error;
    isRight &= isNear;
    Console.WriteLine($"{(isNear ? "  " : "! ")}{multiple,5}×  planned {planned,9:0}  drawn {drawn.GetValueOrDefault(multiple),9}  standard error {error:0.0}");
}
var back = 100d * paid / (spins * BUY_IN * wheel.SeatCount);
isRight &= Math.Abs(back - 95) <= 0.6;
Console.WriteLine($"{(Math.Abs(back - 95) <= 0.6 ? "  " : "! ")}{back:0.00} % of the fees come back");
return isRight ? 0 : 1;

int Argument(int place, int otherwise) => args.Length > place ? int.Parse(args[place]) : otherwise;

static (long, long, int, int) Play(SitNGoKind kind, TableChance chance)
{
    var cup = Cup.Play(kind, kind.Fee, guest: null, new(), chance);
    // With as many placings as seats, a shared place leaves fewer distinct places than seats. The
    // exception stops the whole run.
    if (cup.Placings.Count != kind.SeatCount || cup.Placings.DistinctBy(static placing => placing.Place).Count() != kind.SeatCount)
        throw new InvalidDataException("A place was given twice, or not at all.");
    return (kind.Fee * kind.SeatCount, cup.Placings.Sum(static placing => placing.Prize), cup.Hands, cup.Winner.Seat);
}
