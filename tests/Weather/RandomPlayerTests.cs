using Quillfern.Desktop.Tests.Support;
using Quillfern.Weather.Tests.Play;

namespace Quillfern.Weather.Tests;

public sealed class RandomPlayerTests
{
    [DrawnFact]
    public async Task A_minute_of_thoughtless_clicks_logs_no_error()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-clicks-").FullName;
        using (var game = new PlayedGame(folder, "--address", PlayedGame.FreeAddress()))
        {
            await game.SignIn();
            var fault = await new RandomPlayer(game, Random.Shared.Next()).Play(TimeSpan.FromMinutes(1));
            Assert.True(fault is null, fault);
        }
        Directory.Delete(folder, recursive: true);
    }
}
