// Shows how the villagers play, and how much guests with simple habits win or lose against them: at every cash table, in cups and at the
// wheel. An exclamation mark stands before figures outside their limits.
//   dotnet run --project bench/Bots -c Release [HANDS] [CUPS] [THREADS] [WORDS]...
// Each printed line has a name, such as "200/400, 50: reader". With WORDS, only lines whose name contains one of them are played.
using System.Diagnostics;
using Quillfern.Server.Cups;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;
using Quillfern.Shared.Evenings;

using Guest = System.Func<Quillfern.Server.Poker.Bots.BotView, (Quillfern.Server.Poker.HandAction Action, long Value)>;

const int HANDS_AN_EVENING = 200, CUPS_AN_EVENING = 4, MOST_VILLAGERS = 7;
var (hands, cups, threads) = (Argument(0, 20_000), Argument(1, 400), new ParallelOptions { MaxDegreeOfParallelism = Argument(2, 4) });
string[] words = args.Length > 3 ? args[3..] : [""];
Guest[] simple = [Guests.Caller, Guests.Raiser, Guests.Shover, Guests.Folder, Guests.Beginner];
Guest[] shover = [Guests.Shover];
var missed = 0;
// Evenings behind the villagers' figures at the end. Only those with the reader at a depth of 100
// are added, so that the other guests' odd habits don't colour them.
var all = new List<Evening>();

foreach (var (index, kind) in CashKind.All.Index())
{
    // Besides the guest and the villagers, the table has one free seat.
    var villagers = Math.Min(MOST_VILLAGERS, kind.SeatCount - 2);
    foreach (var depth in (int[])[20, 50, 100])
    {
        var place = new Place(villagers, kind.BigBlind, depth);
        // The last two arguments are the least and the most big blinds per hundred hands that
        // pass. Simple guests may lose any plausible amount, but a win above 0 is marked.
        foreach (var guest in simple) Play($"{Table(kind)}, {depth}", guest, place, -10_000, 0);
        Play($"{Table(kind)}, {depth}, sits down anew", Guests.Shover, place with { Stay = 3 }, -10_000, 0);
        // The reader may lose at most 10 and win at most 5 at the first two kinds of table. At the
        // others the floor is -20, and 10,000 is in effect no ceiling.
        Play($"{Table(kind)}, {depth}", Guests.Reader, place, index < 2 ? -10 : -20, index < 2 ? 5 : 10_000);
    }
}
foreach (var depth in (int[])[10, 20])
    foreach (var guest in simple) Play($"All in or fold, {depth}", guest, new(MOST_VILLAGERS, 400, depth) { Rules = new(IsAllInOrFold: true) }, -10_000, 0);
foreach (var guest in simple) Play("Royal, 100", guest, new(4, 2_000, 100) { Rules = HandRules.Royal }, -10_000, 0);

(Guest Guest, double LeastOfFive, double MostOfFive, double LeastOfThree, double MostOfThree)[] newcomers =
[
    (Guests.Caller, 0, 1 / 6.0, 0, 1 / 3.0), (Guests.Shover, 0, 1 / 6.0, 0, 1 / 3.0), (Guests.Raiser, 0, 1, 0, 1), (Guests.Folder, 0, 1, 0, 1),
    (Guests.Beginner, 0.12, 1, 0.2, 1), (Guests.Reader, 0, 1, 0, 1), (Guests.Amateur, 0.2, 0.3, 0.3, 0.4), (Guests.Adept, 0, 1, 0, 1),
];
// Limits are shares of cups won. From 0 to 1 every result passes, so such lines only show a
// figure. A caller may win at most a sixth of the cups of five, less than the even share of a
// fifth.
foreach (var (guest, leastOfFive, mostOfFive, leastOfThree, mostOfThree) in newcomers)
{
    Enter("Cup of five", SitNGoKind.All[0], 10_000, guest, leastOfFive, mostOfFive);
    Enter("Wheel of three", new SpinAndPlayKind(), 2_000, guest, leastOfThree, mostOfThree);
}
// The cheaper the cup, the more mistakes villagers make in it.
foreach (var (cup, wheel) in SitNGoKind.All.Skip(1).Zip((long[])[10_000, 50_000, 250_000]))
    foreach (var guest in (Guest[])[Guests.Caller, Guests.Shover, Guests.Beginner, Guests.Amateur, Guests.Adept])
    {
        // Only the adept in the last kind of cup is held to a range on both sides, around the even
        // shares of 1/5 and 1/3. Delegates to the same method compare as equal, which makes these
        // tests work.
        var isKnown = cup == SitNGoKind.All[^1] && guest == Guests.Adept;
        var isPusher = guest == Guests.Shover || guest == Guests.Caller;
        Enter("Cup of five", cup, cup.Fee, guest, isKnown ? 0.17 : 0, isKnown ? 0.23 : isPusher ? 1 / 6.0 : 1);
        Enter("Wheel of three", new SpinAndPlayKind(), wheel, guest, isKnown ? 0.3 : 0, isKnown ? 0.37 : isPusher ? 1 / 3.0 : 1);
    }

Console.WriteLine($"\n{"",-10}{"flop",8}{"raises",8}{"showdown",10}{"folds to bet",14}{"all-in",8}{"wins",7}{"BB/100",9}");
foreach (var (temperament, does) in Temperament.All.Zip(Evening.Sum(all)))
    Console.WriteLine($"{temperament.Name,-10}{does.FlopShare,8:P0}{does.RaiseShare,8:P0}{does.ShowdownShare,10:P0}"
        + $"{does.FoldShare,14:P0}{does.AllInShare,8:P1}{does.WinShare,7:P0}{does.WinRate,9:0}");
// The last entry of the sum belongs to the guest, as in Play, and is skipped: only villagers must
// never fold so cheaply.
var cheap = Evening.Sum(all).SkipLast(1).Sum(static does => does.CheapFolds);
Report("Folds that cost less than a tenth", $"{cheap,10:N0}", cheap == 0);
var (mean, longest) = (Company.DecisionTime.Mean.TotalMilliseconds, Company.DecisionTime.Long.TotalMilliseconds);
Report("A decision", $"{mean,10:0.000} ms, the longest of a thousand {longest:0.000}", longest < 2);
// The exit code is the number of marked lines, so 0 means that all figures were within their
// limits.
return missed;

void Play(string name, Guest guest, Place place, double least, double most)
{
    name = $"{name}: {guest.Method.Name.ToLowerInvariant()}";
    // Tested after the guest's name has been added, so a word can pick a guest as well as a table.
    if (!words.Any(name.Contains)) return;
    var start = Stopwatch.GetTimestamp();
    // Only whole evenings are played, and at least one: 500 hands become 2 evenings of 200, and 50
    // hands become one.
    var evenings = new Evening[Math.Max(1, hands / HANDS_AN_EVENING)];
    // Each evening writes only its own element, so the threads need no lock.
    Parallel.For(0, evenings.Length, threads, i => evenings[i] = new Evening(i, guest, place).Play(HANDS_AN_EVENING));
    var his = Evening.Sum(evenings)[^1];
    if (guest == Guests.Reader && place.Depth == 100) all.AddRange(evenings);
    // The ± shows two standard errors for the reader of the line; the verdict compares the bare
    // win rate with the limits.
    Report(name, $"{his.WinRate,10:0.0} ±{2 * his.StandardError:0.0}{Stopwatch.GetElapsedTime(start).TotalSeconds,8:0.0} s", his.WinRate >= least
        && his.WinRate <= most);
}

void Enter(string name, TournamentKind kind, long buyIn, Guest guest, double least, double most)
{
    name = $"{name}, {buyIn:N0}: {guest.Method.Name.ToLowerInvariant()}";
    if (!words.Any(name.Contains)) return;
    var won = new int[Math.Max(1, cups / CUPS_AN_EVENING)];
    Parallel.For(0, won.Length, threads, evening =>
    {
        // Gossip and chance last for one evening's cups and aren't shared between threads. The
        // seed is the evening's number, whichever thread plays it.
        var (gossip, chance) = (new Gossip(), new TableChance(new() { Seed = evening }));
        for (var i = 0; i < CUPS_AN_EVENING; i++)
            if (Cup.Play(kind, buyIn, guest, gossip, chance).Winner.Seat == kind.SeatCount - 1) won[evening]++;
    });
    // Divides by the cups really played, not by those asked for: 10 cups make 2 evenings of 4, so
    // 8.
    var share = (double)won.Sum() / (won.Length * CUPS_AN_EVENING);
    Report(name, $"{share,10:P1} won", share >= least && share <= most);
}

// Called only after the parallel loops have ended, so the count needs no interlocking.
void Report(string name, string result, bool isRight)
{
    if (!isRight) missed++;
    Console.WriteLine($"{(isRight ? "  " : "! ")}{name,-48}{result}");
}

static string Table(CashKind kind) => $"{kind.SmallBlind:N0}/{kind.BigBlind:N0}";

int Argument(int place, int otherwise) => args.Length > place ? int.Parse(args[place]) : otherwise;
