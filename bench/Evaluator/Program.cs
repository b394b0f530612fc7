// Evaluates every seven-card hand there is, and compares the counts with the known ones:
//   dotnet run --project bench/Evaluator -c Release
using System.Diagnostics;
using Quillfern.Cards;

// Indexed by the number of the HandCategory, so the order must match that enum. The sum is
// 133,784,560, the number of ways to choose 7 cards from 52. The last category is taken out of the
// one before it, so that no hand counts twice.
long[] expected = [23_294_460, 58_627_800, 31_433_400, 6_461_620, 6_180_020, 4_047_644, 3_473_184, 224_848, 41_584 - 4_324, 4_324];
CardSet[] deck = [.. from suit in Enum.GetValues<Suit>() from value in Enumerable.Range(0, 13) select CardSet.Of(new Card(suit, value))];
(int First, int Second)[] starts = [.. from first in Enumerable.Range(0, 46) from second in Enumerable.Range(first + 1, 46 - first) select (first, second)];

// The first round isn't measured: while it runs, the compiler still optimises the code.
CountAll();
var clock = Stopwatch.StartNew();
var (counts, allocated) = CountAll();
clock.Stop();

for (var i = 0; i < counts.Length; i++)
    Console.WriteLine($"{(HandCategory)i,-14}{counts[i],12:N0}{(counts[i] == expected[i] ? "" : $"   should be {expected[i]:N0}")}");
Console.WriteLine($"{"all",-14}{counts.Sum(),12:N0}   {clock.Elapsed.TotalSeconds:0.00} s on {Environment.ProcessorCount} cores, {allocated} bytes allocated");
return counts.SequenceEqual(expected) ? 0 : 1;

(long[] Counts, long Allocated) CountAll()
{
    var counts = new long[expected.Length];
    var allocated = 0L;
    Parallel.ForEach(starts, start =>
    {
        // Counting on the stack allocates nothing that would distort the measurement, and the
        // shared counts are touched only once for each start.
        Span<long> mine = stackalloc long[expected.Length];
        var before = GC.GetAllocatedBytesForCurrentThread();
        Count(deck, start.Second + 1, 5, deck[start.First] | deck[start.Second], mine);
        Interlocked.Add(ref allocated, GC.GetAllocatedBytesForCurrentThread() - before);
        for (var i = 0; i < mine.Length; i++) Interlocked.Add(ref counts[i], mine[i]);
    });
    return (counts, allocated);
}

static void Count(CardSet[] deck, int from, int missing, CardSet cards, Span<long> counts)
{
    // Indexes only rise, so each set of cards comes up once. The bound leaves enough cards for the
    // deeper calls: with 5 missing, i ends at 47, with 1 missing at 51.
    for (var i = from; i <= deck.Length - missing; i++)
    {
        var more = cards | deck[i];
        if (missing == 1) counts[(int)HandEvaluator.Evaluate(more).Category]++;
        else Count(deck, i + 1, missing - 1, more, counts);
    }
}
