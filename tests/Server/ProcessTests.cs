using Quillfern.Players;
using Quillfern.Protocol.Http;

namespace Quillfern.Server.Tests;

/// <summary>The server as the game starts it: a process of its own.</summary>
public class ProcessTests
{
    [Fact]
    public async Task A_killed_server_comes_back_with_the_stacks_from_before_the_hand()
    {
        using var table = new KilledTable();
        var inHand = 0;
        for (var round = 0; round < 4; round++) inHand += await table.Play(TimeSpan.FromMilliseconds(100 + 37 * round)) ? 1 : 0;
        Assert.True(inHand > 0);
    }

    [Fact]
    public async Task A_player_comes_back_to_a_damaged_file_with_all_his_chips_and_is_told_once()
    {
        using var server = new ServerProcess();
        await server.Start();
        using var player = server.NewPlayer();
        await player.LogIn();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":77777}""");
        server.Process.StandardInput.Close();
        server.Process.WaitForExit();
        using (var file = File.OpenWrite(Path.Combine(server.Folder, "server.db")))
        {
            // The first table is that of the accounts, right after the page that lists them all.
            file.Position = 4096;
            file.Write(new byte[4096]);
        }
        await server.Start();
        Assert.False((await player.LogIn()).Bool("isUserNew"));
        var data = await player.Ask("config/get-game-data");
        Assert.Equal((77_777, true), (data.Member("bank").Int("chips"), data.Member("rescued").Bool("isWhole")));
        Assert.False((await player.Ask("config/get-game-data")).Has("rescued"));
    }

    [Fact]
    public async Task The_server_ends_with_the_game()
    {
        using var server = new ServerProcess();
        await server.Start();
        server.Process.StandardInput.Close();
        Assert.True(server.Process.WaitForExit(TimeSpan.FromSeconds(60)));
        Assert.Equal(0, server.Process.ExitCode);
    }
}
