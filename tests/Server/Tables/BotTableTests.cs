using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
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
        await server.Pause(0.2);
        Assert.Equal(40_000, (await table.Player.Ask("heartbeat/heartbeat")).Member("bank").Long("chips"));
        await table.Ask(TableRequest.LEAVE);
        await table.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_villager_to_whom_everybody_folds_may_show_their_cards_before_they_get_the_pot(bool shows)
    {
        await server.Switch("""{"switch":"bots","perTable":0}""");
        using var table = (await server.Seat([0]))[0];
        await server.Switch($$"""{"switch":"hand","gameId":{{table.GameId}},"button":0,"stacks":[5000,5000]}""");
        await server.Switch($$"""{"switch":"bots","perTable":1,"shows":{{(shows ? "true" : "false")}}}""");
        await table.Wait(TableCommands.ON_TURN_START);
        await table.Act(PokerPlayer.Action.FOLD);
        var end = SocketRecord.Read<PokerDevideWinningsData>((await table.Wait(TableCommands.ON_DEVIDE_WINNINGS)).Payload);
        string[] choice = [TableCommands.ON_SHOW_OR_HIDE_CARDS, TableCommands.ON_PLAYER_CARDS_REVEALED];
        Assert.Equal(shows ? choice : [], table.Received.Select(static message => message.Command).Where(choice.Contains));
        Assert.Equal(shows ? 2 : 0, end.players[0].pocketCards.Count);
        var next = SocketRecord.Read<PokerNewHandData>((await table.Wait(TableCommands.ON_NEWHAND_STARTED)).Payload);
        Assert.Equal([4950, 5050], next.playerData.Take(2).Select(static seat => seat.chips));
    }
}
