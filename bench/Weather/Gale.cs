/*
 * Runs a random player against a server while the line between them keeps failing. The game is
 * given the relay's address instead of the server's, so its traffic passes through the relay,
 * whose weather Blow changes while RandomPlayer clicks. Both get the same number of minutes. Once
 * both have ended and the line is clear again, IsBack tries to bring the game to the lobby or a
 * table, and the result becomes the exit code.
 */
using Quillfern.GameBase.Core.Configuration;
using Quillfern.Shared.Line;
using Quillfern.Shared.Play;
using Quillfern.Shared.Players;

namespace Quillfern.Weather;

/// <summary>
/// Clicks at random through the game while the faults of its connection change all the time, then checks that the lobby or a table is
/// reached.
/// </summary>
internal static class Gale
{
    public static async Task<int> Play(string[] options)
    {
        var minutes = options.Length > 0 ? double.Parse(options[0]) : 10;
        var seed = options.Length > 1 ? int.Parse(options[1]) : Random.Shared.Next();
        using var server = new ServerProcess();
        await server.Start();
        await server.Switch("""{"switch":"plan"}""");
        await server.Switch("""{"switch":"welcome","on":false}""");
        using var relay = new Relay(new BaseConfig
        {
            ApiUrl = $"https://{server.Address}:8443/api/",
            ServerCertificate = Path.Combine(server.Folder, "server-cert.pem"),
        }, TimeProvider.System);
        using var game = new PlayedGame(
            DataFolder.New(),
            "--server", new Uri(new Uri(relay.Config.ApiUrl), "/").AbsoluteUri, "--server-cert", relay.Config.ServerCertificate!);
        await game.SignIn();
        using var end = new CancellationTokenSource(TimeSpan.FromMinutes(minutes));
        var blowing = Blow(relay.Weather, new Random(seed), end.Token);
        var player = new RandomPlayer(game, seed, IsOfTheWeather);
        var fault = await player.Play(TimeSpan.FromMinutes(minutes));
        // Blow has to end before IsBack looks at the game. A pause cut short still leads on to
        // Fault.None, so awaiting it here also leaves the line clear.
        await end.CancelAsync();
        var faults = await blowing;
        if (fault is null && !await IsBack(game)) fault = $"The game has not come back.\n{game.Said}";
        Console.WriteLine(fault ?? $"{player.Clicks} clicks and {faults} faults of the line, and back in the lobby or at a table.");
        return fault is null ? 0 : 1;
    }

    /// <summary>Whether an error only reports that a message couldn't be read. The game is right to log these.</summary>
    private static bool IsOfTheWeather(string error) =>
        error.Contains("SocketDataException", StringComparison.Ordinal) || error.Contains("JsonException", StringComparison.Ordinal);

    private static async Task<int> Blow(Shared.Line.Weather weather, Random random, CancellationToken end)
    {
        for (var faults = 0; ; faults++)
        {
            // The draw leaves out its upper bound, so a calm lasts 3 to 19 seconds and a fault
            // below 1 to 11.
            await Pause(random.Next(3, 20));
            if (end.IsCancellationRequested) return faults;
            weather.Turn((Fault)random.Next(1, Enum.GetValues<Fault>().Length));
            await Pause(random.Next(1, 12));
            weather.Turn(Fault.None);
        }

        // The continuation swallows the cancellation of the delay. Without it, the end of the time
        // would throw out of Blow, perhaps with a fault still set, and the count would be lost.
        Task Pause(int seconds) => Task.Delay(TimeSpan.FromSeconds(seconds), end).ContinueWith(static _ => { }, CancellationToken.None);
    }

    private static async Task<bool> IsBack(PlayedGame game)
    {
        for (var left = 60; left > 0; left--)
        {
            // Which dialog the faults have left open is unknown, so every round tries all four
            // buttons before it looks for a place.
            foreach (var button in (string[])["RestartButton", "OkButton", "PlayAsGuestButton", "GDPR_ACCEPT_ALL"]) await game.Click(button);
            foreach (var place in (string[])["MainScene", "PokerView", "BlackjackView"])
                if (await game.Sees(place, 0.5)) return true;
        }
        return false;
    }
}
