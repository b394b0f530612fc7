/*
 * Checks that one prepared round of blackjack or hand of poker advances the right missions of a
 * mania. Each test stages the event and the cards first, then plays, and finally collects the
 * progress messages sent to the player. Missions are recognized by ids calculated from the event's
 * id.
 */
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Blackjack;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Missions;

public sealed class ManiaTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_dealt_blackjack_advances_all_missions_of_its_mania()
    {
        // Mission ids are 20,000,000 plus ten times the event id plus the mission's index. Event 7
        // would have 20,000,070 to 20,000,073.
        var first = 20_000_000 + 10 * await Stage("BLACKJACK");
        using var guest = await BlackjackGuest.Come(server, 0);
        await server.Switch($$"""{"switch":"round","gameId":{{guest.GameId}},"cards":"As 6s Kh Td"}""");
        await guest.Sit();
        await guest.Bet(250);
        // Holds indexes within the mania. Progress of other missions falls outside the range from
        // 0 to 9 and is skipped, while a repeated index would fail the comparison below.
        var told = new List<int>();
        // The mania has four missions: rounds played, rounds won, a blackjack, and more rounds won.
        while (told.Count < 4)
            if ((await guest.Next<MissionProgressData>(MissionProgressData.OTHER)).MissionId - first is >= 0 and < 10 and var mission) told.Add(mission);
        // Sorted, since the order in which the messages arrive doesn't matter.
        Assert.Equal([0, 1, 2, 3], told.Order());
    }

    [Fact]
    public async Task A_bluff_with_all_chips_counts_as_all_in_and_its_hidden_flush_as_a_flush()
    {
        var first = 20_000_000 + 10 * await Stage("CASH_GAME");
        using var table = new Duel(await server.Seat([0, 1]));
        var (winner, loser) = (table.Players[0], table.Players[1]);
        // The cards go to the two players in turn, beginning with the loser, and then to the
        // board. The winner gets As 2s and has a flush with 9s 5s Js on the flop, the loser 2c 7d.
        await server.Switch($$"""{"switch":"hand","gameId":{{winner.GameId}},"button":0,"cards":"2c As 7d 2s 9s 5s Js Qc 4h"}""");
        // The prepared cards are for the next hand. The running one ends before the flop, so that it can't count as a flush.
        await (await table.NextTurn()).Actor.Act(PokerPlayer.Action.FOLD);
        // Both call until the winner has nothing to call and raises with all chips. The loser then
        // faces more than 1,000 and folds, which ends the loop without a showdown.
        for (var hasFolded = false; !hasFolded;)
        {
            var (actor, _) = await table.NextTurn();
            hasFolded = actor == loser && actor.Turn.CallAmount > 1_000;
            var goesAllIn = actor == winner && actor.Turn.CallAmount == 0;
            await actor.Act(hasFolded
                ? PokerPlayer.Action.FOLD : goesAllIn ? PokerPlayer.Action.RAISE : PokerPlayer.Action.CALL, goesAllIn ? actor.Turn.ChipsAmount : 0);
        }
        // The server must have offered the choice before the winner can answer it.
        await winner.Wait(TableCommands.ON_SHOW_OR_HIDE_CARDS);
        await winner.Ask(TableRequest.SHOW_OR_HIDE, new ShowOrHideRequest());

        // The third and the fourth mission count a flush and a win with all chips.
        var advanced = new HashSet<int>();
        while (!advanced.IsSupersetOf([first + 2, first + 3])) advanced.Add((await winner.Wait<MissionProgressData>(MissionProgressData.OTHER)).MissionId);
        // The result sent to the loser gives no hand type for anyone, although the flush was
        // counted for the winner.
        Assert.All((await loser.Wait<PokerDevideWinningsData>(TableCommands.ON_DEVIDE_WINNINGS)).lastHandResult, static player =>
            Assert.Equal("", player.handType));
    }

    /// <summary>
    /// The mania begins at once and lasts an hour.
    /// </summary>
    private async Task<int> Stage(string game) =>
        (int)(await server.Switch($$"""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600,"game":"{{game}}"}"""))["gameEventId"]!.GetValue<long>();
}
