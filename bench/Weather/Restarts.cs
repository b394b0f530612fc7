using System.Text.Json.Nodes;
using Quillfern.Shared.Play;
using Quillfern.Shared.Players;

namespace Quillfern.Weather;

/// <summary>
/// Restarts inside the game, a log-out, and a server that is gone for minutes: each must end in the lobby or at the table, and memory must
/// stay flat.
/// </summary>
internal static class Restarts
{
    private const int RESTARTS = 20;
    private const double MOST_GROWTH = 1.1;

    public static async Task<int> Play(string[] options)
    {
        var seconds = options.Length > 0 ? int.Parse(options[0]) : 120;
        var folder = DataFolder.New();
        // Only developers can restart the game by a key. This is the number of the first player of a new server.
        Directory.CreateDirectory(Path.Combine(folder, "server"));
        await File.WriteAllTextAsync(Path.Combine(folder, "server", "settings.json"), """{"developers":[1001]}""");
        using var game = new PlayedGame(folder, "--address", OwnAddress.New());
        await game.SignIn();
        var memory = new List<long>();
        for (var i = 0; i < RESTARTS; i++)
        {
            // This restart comes while the player is on the way to a table.
            if (i == RESTARTS / 2) await game.PressAll("PlayButton", "SelectButton", "PlayButton");
            await game.Ask(HttpMethod.Post, "key", new JsonObject { ["key"] = "R", ["control"] = true, ["shift"] = true });
            await game.Expect("StartScene");
            memory.Add(await Settle(game, "restart"));
        }
        await game.PressAll("MenuButton", "gear");
        // The button for the log-out lies below the visible rows. A drag has no effect while the window is still moving.
        for (var tries = 0; tries < 10 && !await game.Sees("LOGOUT", 0.5); tries++)
            await game.Ask(HttpMethod.Post, "drag", new JsonObject { ["from"] = Named("LANGUAGE"), ["to"] = Named("MUSIC") });
        await game.PressAll("LOGOUT", "YesButton");
        await game.Expect("StartScene");
        await game.PressAll("PlayAsGuestButton");
        memory.Add(await Settle(game, "log-out and log-in"));

        await game.SitDown();
        await game.Expect("CallButton", 60);
        await game.Switch($$"""{"switch":"restart","gameId":{{await GameId(game)}},"seconds":{{seconds}}}""");
        await game.Click("CallButton");
        for (var left = seconds + 10; left > 0; left -= 2)
        {
            if ((await game.Click("RestartButton")).IsDone) Console.WriteLine($"RESTART was pressed {left - 10} s before the server came back.");
            await Task.Delay(2000);
        }
        memory.Add(await Settle(game, $"server gone for {seconds} s"));
        var errors = await game.Errors();
        foreach (var error in errors) Console.WriteLine(error);
        var growth = (double)memory[^1] / memory[1];
        Console.WriteLine($"memory has grown to {growth:P0} of what it was after the second restart");
        return errors.Length == 0 && growth < MOST_GROWTH ? 0 : 1;
    }

    private static JsonObject Named(string name) => new() { ["name"] = name };

    private static async Task<long> Settle(PlayedGame game, string what)
    {
        if (!await game.Sees("MainScene", 40)) await game.Expect("PokerView", 5);
        await Task.Delay(2000);
        var health = await game.Health();
        var memory = (long)health["memoryBytes"]!;
        Console.WriteLine($"{what}: {health["scene"]}, {memory / 1e6:0.0} MB");
        return memory;
    }

    private static async Task<string> GameId(PlayedGame game) => PlayedGame.All(await game.Look()).Select(static node => (string)node["name"]!)
        .First(static name => name.StartsWith("PokerGame ", StringComparison.Ordinal)).Split(' ')[1];
}
