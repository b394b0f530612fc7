/*
 * Runs two trials in turn and prints their times without judging them. The first starts a game
 * process while its server is down, brings the server back, and presses RESTART until the consent
 * window appears. The second plays a game through a relay, holds back the answer to the request
 * for items, and follows the game until it offers a restart. A wait that runs out throws, so Play
 * returns 0 after both have come to their end.
 */
using System.Diagnostics;
using Quillfern.Shared.Play;
using Quillfern.Shared.Players;
using Quillfern.Shared.Storms;

namespace Quillfern.Weather;

/// <summary>Measures how long the game waits for its server, and what it shows while it waits.</summary>
internal static class Patience
{
    public static async Task<int> Play()
    {
        await StartBeforeServer();
        using var held = new HeldAnswer();
        held.Play();
        return 0;
    }

    private static async Task StartBeforeServer()
    {
        using var server = new ServerProcess();
        await server.Start();
        // The server has to run once, because the game needs its address and certificate at the
        // start, even though nobody answers there.
        server.Kill();
        using var game = new PlayedGame(
            DataFolder.New(),
            "--server", $"https://{server.Address}:8443/", "--server-cert", Path.Combine(server.Folder, "server-cert.pem"));
        await Task.Delay(TimeSpan.FromSeconds(30));
        Console.WriteLine($"No server for 30 s: {(await game.Sees("ConnectionPopup", 0) ? "the player is told" : "nothing is said")}.");
        await server.Start();
        var clock = Stopwatch.StartNew();
        var pressed = 0;
        while (!await game.Sees("GDPR_ACCEPT_ALL", 0.5))
        {
            // Counts a press if the button was there to be clicked; otherwise the loop just looks
            // again.
            if ((await game.Click("RestartButton")).IsDone) pressed++;
            if (clock.Elapsed.TotalSeconds > 60) throw new TimeoutException($"The log-in has not come.\n{game.Said}");
        }
        Console.WriteLine($"Consent and log-in {clock.Elapsed.TotalSeconds:0.0} s after the server came, RESTART pressed {pressed} times.");
    }

    private sealed class HeldAnswer : RelayedGame
    {
        private const string ITEMS = "item/get-items";

        public void Play()
        {
            Server.Switch($$"""{"switch":"hold","path":"{{ITEMS}}"}""");
            StartGame();
            Click("GDPR_ACCEPT_ALL");
            Click("PlayAsGuestButton");
            if (!Live(() => Reachable("RestartButton") is not null, 120, isWatching: true)) throw new TimeoutException("No restart was offered.");
            // Times count from the first request: posts sent at 12.0 s and 17.5 s print as 0.0 and
            // 5.5.
            var posts = Relay.Posts.Where(static post => post.Path.Contains(ITEMS)).Select(static post => post.Sent).ToArray();
            Console.WriteLine($"The items never came. Posted after {string.Join(", ", posts.Select(post => $"{(post - posts[0]).TotalSeconds:0.0}"))} s, "
                + $"RESTART offered after {(Clock.GetUtcNow() - posts[0]).TotalSeconds:0.0} s.");
            // Must come before the press, or the restarted game would wait for the same held
            // answer.
            Server.Switch($$"""{"switch":"release","path":"{{ITEMS}}"}""");
            Click("RestartButton");
            UntilLobby();
            Console.WriteLine("Pressed, and in the lobby.");
        }

        public override void Dispose()
        {
            // The game also logs for developers what it was waiting for.
            Forgive(static line => line.Text.StartsWith("Loading has stopped", StringComparison.Ordinal));
            base.Dispose();
        }
    }
}
