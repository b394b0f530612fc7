using System.Diagnostics;
using System.Text.Json.Nodes;
using Quillfern.Shared.Play;
using Quillfern.Shared.Players;

namespace Quillfern.Weather;

/// <summary>Stops the game's process at a table, as a closed laptop does, and prints what the player sees after it continues.</summary>
internal static class Sleep
{
    public static async Task<int> Play(string[] options)
    {
        var minutes = options.Length > 0 ? double.Parse(options[0]) : 2;
        using var game = new PlayedGame(DataFolder.New(), "--address", OwnAddress.New());
        await game.SignIn();
        await game.SitDown();
        await Task.Delay(5000);
        Console.WriteLine($"before: {await Describe(game)}");
        await Signal("-STOP", game.ProcessId);
        await Task.Delay(TimeSpan.FromMinutes(minutes));
        await Signal("-CONT", game.ProcessId);
        foreach (var seconds in (int[])[1, 4, 5, 10])
        {
            await Task.Delay(TimeSpan.FromSeconds(seconds));
            Console.WriteLine($"after {seconds} s more: {await Describe(game)}");
        }
        var errors = await game.Errors();
        foreach (var error in errors) Console.WriteLine(error);
        return errors.Length == 0 ? 0 : 1;
    }

    private static async Task Signal(string signal, int process)
    {
        using var kill = Process.Start("kill", [signal, $"{process}"]);
        await kill.WaitForExitAsync();
    }

    private static async Task<string> Describe(PlayedGame game) => string.Join(" | ", PlayedGame.All(await game.Look()).Select(Describe).OfType<string>());

    /// <summary>Returns the name of a scene or table, or the text of a label; null for all other nodes.</summary>
    private static string? Describe(JsonNode node)
    {
        var name = (string)node["name"]!;
        if (name.StartsWith("PokerGame ", StringComparison.Ordinal) || name.EndsWith("Scene", StringComparison.Ordinal)) return name;
        return (string?)node["type"] == "Label" ? (string?)node["text"] : null;
    }
}
