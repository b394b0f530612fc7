/*
 * Plays one fixed poker hand over a real connection and compares its messages with a written
 * transcript. One order fixes the cards, the stacks and the other seats' moves, while the test
 * itself acts for seat 3 whenever its turn comes. Messages are gathered from the dealer's button
 * until the winnings are shared out, then checked line by line against HAND and, for the second
 * winner, against WINNER.
 */
using System.Text.Json.Nodes;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Tables;

/// <summary>Plays the worked hand of the server contract over real connections.</summary>
public class WorkedTableTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>
    /// Each line is a command, a space and the JSON to match to the character. Seat 1's 550 lifts
    /// the bet from 400 to 650, which is 250 more and so less than the last raise of 300. Seats 3
    /// and 4 may therefore only call, and their maxRaise is 250 despite larger stacks.
    /// </summary>
    private const string HAND = """
        dealer_index {"dealer_index":4}
        newHandStarted {"playerChips":[5000,650,0,2400,8000]}
        Move {"index":0,"type":1,"money":50,"chipsLeft":4950,"costCall":0}
        Move {"index":1,"type":2,"money":100,"chipsLeft":550,"costCall":0}
        deal_cards {"playerindex":3,"cards":[{"suit":1,"value":11},{"suit":1,"value":10}],"deal_sequence":[0,1,3,4,0,1,3,4],"dealer_index":4}
        TurnStart {"index":3,"costCall":100,"minRaise":200,"maxRaise":2400,"chipAmount":2400,"potAmount":150,"raiseSteps":100,"turntime":15}
        Move {"index":3,"type":4,"money":400,"chipsLeft":2000,"costCall":100}
        TurnStart {"index":4,"costCall":400,"minRaise":700,"maxRaise":8000,"chipAmount":8000,"potAmount":550}
        Move {"index":4,"type":3,"money":400,"chipsLeft":7600,"costCall":400}
        TurnStart {"index":0,"costCall":350,"minRaise":650,"maxRaise":4950,"chipAmount":4950,"potAmount":950}
        Move {"index":0,"type":5,"money":0,"chipsLeft":4950,"costCall":350}
        TurnStart {"index":1,"costCall":300,"minRaise":600,"maxRaise":550,"chipAmount":550,"potAmount":950}
        Move {"index":1,"type":4,"money":550,"chipsLeft":0,"costCall":300}
        TurnStart {"index":3,"costCall":250,"minRaise":550,"maxRaise":250,"chipAmount":2000,"potAmount":1500}
        Move {"index":3,"type":3,"money":250,"chipsLeft":1750,"costCall":250}
        TurnStart {"index":4,"costCall":250,"minRaise":550,"maxRaise":250,"chipAmount":7600,"potAmount":1750}
        Move {"index":4,"type":3,"money":250,"chipsLeft":7350,"costCall":250}
        new_round {"round":1,"cards":[{"suit":2,"value":11},{"suit":2,"value":6},{"suit":0,"value":1}]}
        TurnStart {"index":3,"costCall":0,"minRaise":100,"maxRaise":1750,"chipAmount":1750,"potAmount":2000}
        Move {"index":3,"type":4,"money":1000,"chipsLeft":750,"costCall":0}
        TurnStart {"index":4,"costCall":1000,"minRaise":2000,"maxRaise":7350,"chipAmount":7350,"potAmount":3000}
        Move {"index":4,"type":4,"money":3000,"chipsLeft":4350,"costCall":1000}
        TurnStart {"index":3,"costCall":2000,"minRaise":4000,"maxRaise":750,"chipAmount":750,"potAmount":6000}
        Move {"index":3,"type":3,"money":750,"chipsLeft":0,"costCall":2000}
        player_cards_revealed {"index":1,"cards":[{"suit":3,"value":6},{"suit":1,"value":6}]}
        player_cards_revealed {"index":3,"cards":[{"suit":1,"value":11},{"suit":1,"value":10}]}
        player_cards_revealed {"index":4,"cards":[{"suit":2,"value":12},{"suit":2,"value":10}]}
        new_round {"round":2,"cards":[{"suit":1,"value":2}]}
        new_round {"round":3,"cards":[{"suit":3,"value":7}]}
        devide_win {"MaxBettingPlayerGetsBack":1250,"MaxBettingPlayerGetsBackAtIndex":4}
        """;

    /// <summary>
    /// Seats 3 and 4 each put in 1,750 beyond seat 1's 650, which makes this side pot of 3,500. The
    /// 1,250 that seat 4 bet beyond that goes back to it.
    /// </summary>
    private const string WINNER = """
        {"index":3,"winnerOrder":1,"hand_type":"pair","betted":2400,"win":[{"win_amount":3500,"pot_index":1}],
         "cards":[{"suit":1,"value":11},{"suit":2,"value":11},{"suit":1,"value":10},{"suit":3,"value":7},{"suit":2,"value":6}],
         "pocketcards":[{"suit":1,"value":11},{"suit":1,"value":10}]}
        """;

    [Fact]
    public async Task Every_message_of_the_hand_is_right_to_the_chip()
    {
        using var table = (await server.Seat([3], seconds: 15))[0];
        // Cards go singly to seats 0, 1, 3 and 4, twice round, then to the board. Seat 3 gets the
        // third and seventh, Kd and Qd, which HAND shows as values 11 and 10 of suit 1. Each move
        // is a seat, a move type and an amount; seat 3 has none here.
        await server.Switch($$"""
            {"switch":"hand","gameId":{{table.GameId}},"button":4,"stacks":[5000,650,0,2400,8000],"cards":"7c 8s Kd Ah 2d 8d Qd Qh Kh 8h 3c 4d 9s",
             "moves":[[4,3,0],[0,5,0],[1,4,550],[4,3,0],[4,4,3000]]}
            """);

        // The last raise offers 750 against 2,000 to call, so HAND expects it back as a Move of
        // type 3, like a call.
        Queue<(PokerPlayer.Action, long)> own =
            new([(PokerPlayer.Action.RAISE, 400), (PokerPlayer.Action.CALL, 0), (PokerPlayer.Action.RAISE, 1000), (PokerPlayer.Action.RAISE, 750)]);
        await table.Wait(TableCommands.ON_DEALER_INDEX);
        // Wait leaves the awaited message last in Received, so the transcript starts with it.
        var from = table.Received.Count - 1;
        while (table.Received[^1].Command != TableCommands.ON_DEVIDE_WINNINGS)
        {
            if (table.Received[^1] is { Command: TableCommands.ON_TURN_START } turn && turn.Payload.Int("index") == 3)
            {
                var (action, value) = own.Dequeue();
                await table.Act(action, value);
            }
            await table.NextCall();
        }

        string[] expected = HAND.Split('\n');
        var received = table.Received.Skip(from).ToArray();
        // Zip stops at the shorter side, so without this count a missing or extra message at the
        // end would go unnoticed.
        Assert.Equal(expected.Length, received.Length);
        foreach (var (line, message) in expected.Zip(received))
        {
            var payload = line[line.IndexOf(' ')..];
            Assert.Equal(line, $"{message.Command} {message.Payload.Like(payload)}");
        }
        var winners = received[^1].Payload.Array("players");
        Assert.Equal(2, winners?.Count);
        // Parsing WINNER and writing it out again drops its line breaks before the texts are
        // compared.
        Assert.Equal(JsonNode.Parse(WINNER)!.ToJsonString(), winners![1].Get<SocketObject>().Like(WINNER));
    }
}
