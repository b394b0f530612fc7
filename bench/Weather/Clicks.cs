using Quillfern.Shared.Play;
using Quillfern.Shared.Players;

namespace Quillfern.Weather;

/// <summary>Clicks at random through the whole game. The seed repeats a run as far as the machine's speed allows.</summary>
internal static class Clicks
{
    public static async Task<int> Play(string[] options)
    {
        var minutes = options.Length > 0 ? double.Parse(options[0]) : 60;
        var seed = options.Length > 1 ? int.Parse(options[1]) : Random.Shared.Next();
        var folder = DataFolder.New();
        using var game = new PlayedGame(folder, "--address", OwnAddress.New());
        await game.Expect("GDPR_ACCEPT_ALL");
        // All of today's events run, so that there is more to click. The welcome is left out, since it hides most of the lobby at first.
        await game.Switch("""{"switch":"plan"}""");
        await game.Switch("""{"switch":"welcome","on":false}""");
        await game.SignIn();
        var player = new RandomPlayer(game, seed);
        var fault = await player.Play(TimeSpan.FromMinutes(minutes));
        foreach (var (thing, times) in player.Pressed) Console.WriteLine($"{times,6}  {thing}");
        Console.WriteLine(fault ?? $"{player.Clicks} clicks, not one error. {await game.Health()}");
        return fault is null ? 0 : 1;
    }
}
