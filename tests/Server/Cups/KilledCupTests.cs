/*
 * Checks that a cup survives the sudden end of the server process. A player folds through two
 * hands, the process is killed as the third begins, and after a new start the table must show the
 * stacks with which that hand began, the same prize and a buy-in paid once.
 */
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Server.Tests.Cups;

public class KilledCupTests
{
    [Fact]
    public async Task After_a_kill_the_tournament_goes_on_with_the_stacks_of_the_last_whole_hand()
    {
        // A process of its own, since the kill would end a server shared with other tests.
        using var server = new ServerProcess();
        await server.Start();
        await server.Switch("""{"switch":"bots","perTable":8,"delay":0,"pauses":false}""");
        using var player = server.NewPlayer();
        await player.LogIn();
        var game = (await player.Ask("poker/play-game", new() { ["locationId"] = 3001, ["buyin"] = 10_000 })).Int("id");
        // Ten times the buy-in of 10,000 is the prize of 100,000 expected after the restart.
        await server.Switch("""{"switch":"prize","saloonId":3001,"multi":10}""");
        var stacks = new Dictionary<int, long>();
        using (var line = new TablePlayer(server.Address, player))
        {
            await line.Sit(game);
            // The player folds until their turn in the third hand.
            for (var hand = 0; hand < 3;)
            {
                var message = await line.NextCall();
                if (message.Command == TableCommands.ON_NEWHAND_STARTED)
                {
                    hand++;
                    // Overwritten at each new hand. The third one also ends the loop, so the chips
                    // from its start are what remains here.
                    stacks = SocketRecord.Read<PokerNewHandData>(message.Payload).playerData.Index()
                        .ToDictionary(static seat => seat.Index, static seat => seat.Item.chips);
                }
                if (hand < 3 && message.Command == TableCommands.ON_TURN_START && message.Payload.Int("index") == line.Seat)
                    await line.Act(PokerPlayer.Action.FOLD);
            }
            // Killed while the line is still open, so the player has not left the cup.
            server.Kill();
        }

        await server.Start();
        await server.Switch("""{"switch":"bots","break":true,"pauses":false}""");
        var back = await player.LogIn();
        using var again = new TablePlayer(server.Address, player);
        await player.Ask("poker/play-game", new() { ["id"] = $"{game}", ["buyin"] = -1 });
        var room = await again.Sit(game);
        Assert.Equal((true, 100_000), (room.tourneyStarted, room.spinAndPlayPrize));
        // Three stacks of 2,500: no chips vanish with the broken hand.
        Assert.Equal(7_500, room.playerData.Sum(static seat => seat.UserChips));
        Assert.All(room.playerData, seat => Assert.Equal(stacks[seat.ServerSeatIndex], seat.UserChips));

        // The player leaves, which brings the only result of this cup.
        await again.Ask(TableRequest.LEAVE);
        // Places count from 0: if all three still have chips, leaving gives place 2, the last.
        var result = await again.Wait<SpinAndPlaySpinData>(TournamentCommands.ON_SPIN_AND_PLAY_RESULT);
        // A villager may have lost all their chips in the first hands.
        Assert.Equal((room.playerData.Count(static seat => seat.UserChips > 0) - 1, 0, 40_000), (result.place, result.prize, result.bank?.Chips));
    }
}
