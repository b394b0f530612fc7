using Quillfern.Desktop.Tests.Support;
using Quillfern.Players;
using Quillfern.Weather.Tests.Play;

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
            var fault = await new RandomPlayer(game, seed: 7).Play(TimeSpan.FromSeconds(30));
            Assert.True(fault is null, fault);
        }
        PlayedGame.DeleteFolder(folder);
    }
}
