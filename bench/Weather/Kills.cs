using System.Security.Cryptography;
using Quillfern.Shared.Play;
using Quillfern.Shared.Players;

namespace Quillfern.Weather;

/// <summary>
/// Kills the game at any moment, again and again with the same data folder. After each kill, the game must start as usual with the same
/// player.
/// </summary>
internal static class Kills
{
    public static async Task<int> Play(string[] options)
    {
        var rounds = options.Length > 0 ? int.Parse(options[0]) : 30;
        var folder = DataFolder.New();
        var address = OwnAddress.New();
        using (var first = new PlayedGame(folder, "--address", address)) await first.SignIn();
        var (started, identity) = (0, Identity(folder));
        for (var round = 0; round < rounds; round++)
        {
            using var game = new PlayedGame(folder, "--address", address);
            // In every second round, the game is killed while it is starting.
            var life = TimeSpan.FromSeconds(Random.Shared.NextDouble() * (round % 2 == 0 ? 6 : 25));
            if (round % 2 == 0)
            {
                await Task.Delay(life);
                continue;
            }
            if (!await game.Sees("MainScene", 30) && !await game.Sees("PokerScene", 1)) return Fail(round, "reached neither lobby nor table", game);
            started++;
            if (await new RandomPlayer(game, round).Play(life) is { } fault) return Fail(round, fault, game);
            if (Identity(folder) != identity) return Fail(round, "is another player", game);
        }
        Console.WriteLine($"{rounds} kills, {started} times on to the lobby or a table, the same player each time.");
        return 0;
    }

    private static string Identity(string folder) => Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(Path.Combine(folder, "identity.json"))));

    private static int Fail(int round, string what, PlayedGame game)
    {
        Console.WriteLine($"Start {round}: {what}\n{game.Said}");
        return 1;
    }
}
