using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Tables;

public class BotTableTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Bots_who_play_on_without_pauses_keep_nobody_waiting()
    {
        await server.Switch("""{"switch":"bots","perTable":2}""");
        using var table = (await server.Seat([0]))[0];
        await server.UntilPlaying(table.GameId);
        await server.Switch($$"""
            {"switch":"hand","gameId":{{table.GameId}},"button":0,"stacks":[100,5000,5000],"cards":"As Ks 2c Ah Kd 7d 3c 4d 9s Jc Qd"}
            """);
        // The player calls to the end of two hands: the running one, and the one in which they lose everything. While they think about a
        // rebuy, the bots play on.
        for (var hand = 0; hand < 2; hand++) await table.CallToTheEnd();
        await table.Wait(TableCommands.ON_REBUY_STATUS);
        for (var hand = 0; hand < 3; hand++) await table.Wait(TableCommands.ON_NEWHAND_STARTED);
        // If a client reads nothing for a while, only its own table waits for it.
        await Task.Delay(200);
        Assert.Equal(40_000, (await table.Player.Ask("heartbeat/heartbeat")).Member("bank").Long("chips"));
        await table.Ask(TableRequest.LEAVE);
        await table.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT);
    }
}
