// Clicks at random through the whole game: minutes, then a seed to repeat a run by.
using Quillfern.Weather.Tests.Play;

var minutes = args.Length > 0 ? double.Parse(args[0]) : 60;
var seed = args.Length > 1 ? int.Parse(args[1]) : Random.Shared.Next();
var folder = Directory.CreateTempSubdirectory("quillfern-clicks-").FullName;
using var game = new PlayedGame(folder, "--address", PlayedGame.FreeAddress());
await game.SignIn();
var player = new RandomPlayer(game, seed);
var fault = await player.Play(TimeSpan.FromMinutes(minutes));
foreach (var (thing, times) in player.Pressed) Console.WriteLine($"{times,6}  {thing}");
Console.WriteLine(fault ?? $"{player.Clicks} clicks, not one error. {await game.Health()}");
return fault is null ? 0 : 1;
