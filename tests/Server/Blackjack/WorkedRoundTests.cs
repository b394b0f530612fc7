using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Blackjack;

/// <summary>Plays the worked round of the server contract over real connections.</summary>
public class WorkedRoundTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private const string ROUND = """
        ask_bet {"decisionTime":15,"bets":[100,250,500,1000],"playersChips":[0,0,10000,0,8000]}
        bet_placed {"hand":{"playerIndex":4,"id":8,"amountBet":500,"betStyle":"high","cards":[]}}
        bet_placed {"hand":{"playerIndex":2,"id":4,"amountBet":1000,"betStyle":"high","cards":[]}}
        init_round {"CardDealTime":2564,"Hands":[{"playerIndex":2,"id":4,"amountBet":1000,"handValues":[16],"handValuesPerCard":[[8],[16]],"cards":[{"suit":1,"value":6},{"suit":3,"value":6}]},{"playerIndex":4,"id":8,"amountBet":500,"handValues":[16],"handValuesPerCard":[[10],[16]],"cards":[{"suit":0,"value":8},{"suit":2,"value":4}]},{"playerIndex":5,"id":10,"amountBet":0,"handValues":[6],"handValuesPerCard":[[6],[6]],"cards":[{"suit":3,"value":4},{"suit":4,"value":13}]}]}
        next_action {"index":2,"handId":4,"decisionTime":15,"playersChips":9000,"handValue":1000,"hit":true,"stand":true,"double":true,"split":true}
        split {"hand1":{"id":4,"amountBet":1000,"handValues":[11],"cards":[{"suit":1,"value":6},{"suit":0,"value":1}]},"hand2":{"id":5,"amountBet":1000,"handValues":[18],"cards":[{"suit":3,"value":6},{"suit":2,"value":11}]}}
        next_action {"index":2,"handId":4,"playersChips":8000,"handValue":1000,"hit":true,"stand":true,"double":true,"split":false}
        double {"newHand":{"id":4,"amountBet":2000,"isDoubled":true,"handValues":[21],"blackjack":false}}
        next_action {"index":2,"handId":5,"playersChips":7000,"handValue":1000,"hit":true,"stand":true,"double":true,"split":false}
        stand {"newHand":{"id":5,"amountBet":1000}}
        next_action {"index":4,"handId":8,"playersChips":7500,"handValue":500,"hit":true,"stand":true,"double":true,"split":false}
        hit {"newHand":{"playerIndex":4,"id":8,"amountBet":500,"amountWon":0,"busted":true,"handValues":[25]}}
        dealer_cards {"newHand":{"playerIndex":5,"id":10,"handValues":[18],"handValuesPerCard":[[6],[16],[18]],"cards":[{"suit":3,"value":4},{"suit":1,"value":10},{"suit":2,"value":0}]}}
        end_round {"hands":[{"id":4,"amountBet":2000,"amountWon":4000,"xpWon":10},{"id":5,"amountBet":1000,"amountWon":1000,"xpWon":0},{"id":8,"amountBet":500,"amountWon":0,"busted":true}]}
        """;

    [Fact]
    public async Task Every_message_of_the_round_is_right_to_the_chip()
    {
        await server.Switch("""{"switch":"bots","perTable":1}""");
        using var guest = await BlackjackGuest.Come(server, 2, seconds: 15);
        await server.Switch($$"""
            {"switch":"round","gameId":{{guest.GameId}},"stacks":[0,0,10000,0,8000],"cards":"8d Tc 6s 8s 6h Qd 3c Kh Th 9s 2h","moves":[[4,"bet",500],
             [4,"hit",0]]}
            """);
        await guest.Sit();
        Queue<(string, int)> moves = new([(BlackjackUserDecision.SPLIT, 4), (BlackjackUserDecision.DOUBLE, 4), (BlackjackUserDecision.STAND, 5)]);
        foreach (var line in ROUND.Split('\n'))
        {
            var message = await guest.Table.NextCall();
            while (message.Command is TableCommands.ON_PLAYER_ADD_TO_SEAT or BlackjackCommands.ON_PLAYER_LEAVES) message = await guest.Table.NextCall();
            Assert.Equal(line, $"{message.Command} {message.Payload.Like(line[line.IndexOf(' ')..])}");
            if (message.Command == BlackjackCommands.ON_BET_PLACED && moves.Count == 3 && message.Payload.Object("hand")!.Int("id") == 8)
                await guest.Act(BlackjackUserDecision.BET, chips: 1000);
            if (message.Command == BlackjackCommands.ON_NEXT_ACTION && moves.TryDequeue(out var move)) await guest.Act(move.Item1, move.Item2);
        }

        Assert.Equal(40_000, await guest.Bank());
        Assert.Equal([0, 0, 12_000, 0, 7_500], (await guest.Next<BlackjackAskBetData>(BlackjackCommands.ON_ASK_BET)).playersChips);
        await guest.Table.Ask(BlackjackRequest.EXIT);
        var left = await guest.Next<BlackjackPlayerLeaveData>(BlackjackCommands.ON_PLAYER_LEAVES);
        Assert.Equal((12_000, 2_000, 52_000), (left.chipsLeft, left.chipsResult, left.bank!.Value.Chips));
        Assert.Equal(52_000, await guest.Bank());
    }
}
