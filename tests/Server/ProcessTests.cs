using Quillfern.Players;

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
    public async Task The_server_ends_with_the_game()
    {
        using var server = new ServerProcess();
        await server.Start();
        server.Process.StandardInput.Close();
        Assert.True(server.Process.WaitForExit(TimeSpan.FromSeconds(5)));
        Assert.Equal(0, server.Process.ExitCode);
    }
}
