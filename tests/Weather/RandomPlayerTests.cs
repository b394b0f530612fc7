/*
 * Signs in, then lets a random player click for thirty seconds and fails with the fault it
 * returns, if any.
 */
using Quillfern.Shared.Play;
using Quillfern.Shared.Players;

namespace Quillfern.Weather.Tests;

public sealed class RandomPlayerTests
{
    /// <c>bench/Weather clicks</c> plays for longer and in other ways.
    [DrawnFact]
    public async Task Half_a_minute_of_thoughtless_clicks_logs_no_error()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-clicks-").FullName;
        using (var game = new PlayedGame(folder, "--address", OwnAddress.New()))
        {
            await game.SignIn();
            // The fixed seed keeps the player's random choices repeatable.
            var player = new RandomPlayer(game, seed: 7);
            var fault = await player.Play(TimeSpan.FromSeconds(30));
            Assert.True(fault is null, fault);
            // Keeps a run from passing when hardly anything was clicked.
            Assert.True(player.Clicks > 10, $"There were only {player.Clicks} clicks.");
        }
        PlayedGame.DeleteFolder(folder);
    }
}
