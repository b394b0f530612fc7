using Quillfern.Desktop.Tests.Support;
using Quillfern.Weather.Tests.Play;

namespace Quillfern.Weather.Tests;

public sealed class FirstStartTests
{
    /// <summary>What other people's computers tell every program that starts there.</summary>
    [DrawnTheory]
    [InlineData("https_proxy=http://127.0.0.1:1", "all_proxy=http://127.0.0.1:1")]
    public async Task A_first_start_leads_to_the_lobby_on_every_computer(params string[] computer)
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-first-").FullName;
        using (var game = new PlayedGame(computer, folder, "--address", PlayedGame.FreeAddress())) await game.SignIn();
        PlayedGame.Forget(folder);
    }
}
