// Kills the server during play, again and again, and counts everybody's chips. Fails if a chip is missing or too many:
//   dotnet run --project bench/Kills -c Release [TIMES]
using Quillfern.Shared.Players;

var rounds = args.Length > 0 ? int.Parse(args[0]) : 50;
using var table = new KilledTable();
var inHand = 0;
for (var round = 0; round < rounds; round++)
    if (await table.Play(TimeSpan.FromMilliseconds(Random.Shared.Next(20, 600)))) inHand++;
Console.WriteLine($"{rounds} kills, {inHand} of them in mid-hand: every chip is where it was before the hand.");
