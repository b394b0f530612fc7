// Measures the time from a double click to a lobby that reacts, with the game's own server. Needs a quiet machine:
//   dotnet run --project bench/Start -c Release [RUNS]
// Measures how much long lists of missions add to that:
//   dotnet run --project bench/Start -c Release missions [RUNS]
using System.Diagnostics;
using Quillfern.Shared.Play;
using Quillfern.Shared.Players;
using Quillfern.Start;

const double FIRST = 10, LATER = 7;

if (args is ["missions", ..]) return await LongLists.Measure(args.Length > 1 ? int.Parse(args[1]) : 10);
var folder = Directory.CreateTempSubdirectory("quillfern-start-").FullName;
var first = await Start("GDPR_ACCEPT_ALL", "PlayAsGuestButton");
var later = new List<double>();
for (var runs = args.Length > 0 ? int.Parse(args[0]) : 3; runs > 0; runs--) later.Add(await Start());
Directory.Delete(folder, recursive: true);
Console.WriteLine($"the very first start: {first:f1} s (bar: {FIRST}); later ones: {later.Min():f1} to {later.Max():f1} s (bar: {LATER})");
return first <= FIRST && later.Max() <= LATER ? 0 : 1;

async Task<double> Start(params string[] questions)
{
    var begun = Stopwatch.GetTimestamp();
    using var game = new PlayedGame(folder, "--address", OwnAddress.New());
    await game.PressAll([.. questions, "PlayButton"]);
    await game.Expect("SelectCashGamePopup");
    var seconds = Stopwatch.GetElapsedTime(begun).TotalSeconds;
    await game.Ask(HttpMethod.Post, "quit");
    while (!game.HasEnded) await Task.Delay(50);
    return seconds;
}
