using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests;

public class FirstHandTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_new_guest_gets_from_the_start_to_the_end_of_a_hand()
    {
        await server.Switch("""{"switch":"bots","perTable":3}""");
        using var player = server.NewPlayer();
        Assert.Equal("GetConfig", (await player.Ask("config/get-config")).Text("cmd"));
        Assert.True((await player.LogIn()).Bool("isUserNew"));
        var data = await player.Ask("config/get-game-data");
        Assert.Equal(50_000, data.Member("bank").Long("chips"));

        var game = await player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 10_000, ["privacyLevel"] = 0 });
        using var table = new TablePlayer(game.Text("serverIp"), player);
        var room = await table.Sit(game.Int("id"));
        Assert.Equal(10_000, room.playerData.Single(entry => entry.UserID == player.Id).UserChipsDeducted);

        await table.CallToTheEnd();
        Assert.Contains(table.Received, message => message.Command == TableCommands.ON_DEAL_PLAYER_CARDS && message.Payload.Array("cards")?.Count == 2);
    }
}
