// Shows how the bots play, and what they make of guests of simple habits:
//   dotnet run --project bench/Bots -c Release [HANDS]
using Quillfern.Server.Poker.Bots;
using Quillfern.Server.Tests.Poker.Evenings;

const int EVENINGS = 200;
var hands = args.Length > 0 ? int.Parse(args[0]) : 20_000;

foreach (var guest in new[] { Guests.Reader, Guests.Beginner, Guests.Caller, Guests.Raiser, Guests.Shover, Guests.Folder })
{
    Evening[] evenings = [.. Enumerable.Range(0, EVENINGS).Select(seed => new Evening(seed, guest))];
    Parallel.ForEach(evenings, evening => evening.Play(hands / EVENINGS));

    Console.WriteLine($"{"",-10}{"flop",8}{"raises",8}{"showdown",10}{"folds to bet",14}{"all-in",8}{"wins",7}{"BB/100",9}");
    var names = Temperament.All.Select(temperament => temperament.Name).Append(guest.Method.Name.ToLowerInvariant());
    foreach (var (name, does) in names.Zip(Evening.Sum(evenings)))
        Console.WriteLine($"{name,-10}{does.FlopShare,8:P0}{does.RaiseShare,8:P0}{does.ShowdownShare,10:P0}{does.FoldShare,14:P0}{does.AllInShare,8:P1}{does.WinShare,7:P0}{does.WinRate,9:0}");
    var milliseconds = evenings.Sum(evening => evening.DecisionTime.TotalMilliseconds) / evenings.Sum(evening => evening.Decisions);
    Console.WriteLine($"a decision takes {milliseconds:0.000} ms\n");
}
