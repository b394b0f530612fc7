using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Tables;

/// <summary>Measures how long a player waits when everybody plays at normal speed.</summary>
public class PatienceTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_player_who_has_folded_soon_gets_new_cards()
    {
        await server.Switch("""{"switch":"bots","perTable":3,"delay":null,"pauses":true}""");
        TablePlayer[] players = [.. (await Task.WhenAll(Enumerable.Range(0, 25).Select(_ => server.Seat([0])))).SelectMany(table => table)];
        double[] waits = [.. await Task.WhenAll(players.Select(WaitAfterFold))];
        // Players wait about eight seconds. Fifteen would mean that the villagers take their time.
        Assert.InRange(waits.Order().ElementAt(waits.Length / 2), 1, 12);
    }

    private async Task<double> WaitAfterFold(TablePlayer player)
    {
        using var _ = player;
        while (SocketRecord.Read<PokerTurnStartData>((await player.Wait(TableCommands.ON_TURN_START, IsOwn)).Payload).CallAmount == 0)
            await player.Act(PokerPlayer.Action.CALL);
        await player.Act(PokerPlayer.Action.FOLD);
        var folded = server.Now;
        await player.Wait(TableCommands.ON_DEAL_PLAYER_CARDS);
        return (server.Now - folded).TotalSeconds;

        bool IsOwn(SocketObject turn) => turn.Int("index") == player.Seat;
    }
}
