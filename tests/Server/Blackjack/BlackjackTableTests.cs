using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Blackjack;

public class BlackjackTableTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_player_who_comes_back_finds_what_they_have_left()
    {
        using var guest = await Come("8d 6s 8s Qd 3c Kh");
        await guest.Sit();
        await guest.Bet(250);
        await guest.Next<BlackjackNextDecisionData>(BlackjackCommands.ON_NEXT_ACTION);
        await guest.Act(BlackjackUserDecision.SPLIT, 0);
        var before = await guest.Next<BlackjackNextDecisionData>(BlackjackCommands.ON_NEXT_ACTION);

        var room = await guest.Return();
        Assert.Equal((9_500, 0), (room.Players.Single().UserChips, room.Players.Single().UserChipsDeducted));
        Assert.Equal([(0, 250, 11), (1, 250, 18), (10, 0, 6)], room.Hands.Select(hand => (hand.id, hand.amountBet, hand.handValues.Single())));
        Assert.Equal(BlackjackHandData.HiddenCard, room.Hands[2].cards[1]);
        var after = await guest.Next<BlackjackNextDecisionData>(BlackjackCommands.ON_NEXT_ACTION);
        Assert.Equal((before.handId, before.handValue, before.playersChips, before.split), (after.handId, after.handValue, after.playersChips, after.split));
        await guest.Act(BlackjackUserDecision.STAND, 0);
        await guest.Next<BlackjackDecisionData>(BlackjackCommands.ON_STAND);
    }

    [Fact]
    public async Task A_player_who_returns_during_the_betting_receives_all_bets_so_far()
    {
        using var guest = await Come("");
        await guest.Sit();
        using var other = await BlackjackGuest.Come(server, 3, guest);
        await other.Sit();
        await guest.Bet(500);
        await other.Next<BlackjackBetPlacedData>(BlackjackCommands.ON_BET_PLACED);

        var room = await guest.Return();
        Assert.Empty(room.Hands);
        Assert.Equal(10_000, room.Players.Single(player => player.ServerSeatIndex == 0).UserChips);
        Assert.Equal(10_000, (await guest.Next<BlackjackAskBetData>(BlackjackCommands.ON_ASK_BET)).playersChips[0]);
        Assert.Equal(500, (await guest.Next<BlackjackBetPlacedData>(BlackjackCommands.ON_BET_PLACED)).hand.amountBet);
        await guest.Act(BlackjackUserDecision.BET, chips: 1000);
        await other.Act(BlackjackUserDecision.BET, chips: 100);
        Assert.Equal([500, 100, 0], (await guest.Next<BlackjackRoundData>(BlackjackCommands.ON_INIT_ROUND)).Hands.Select(hand => hand.amountBet));
    }

    [Fact]
    public async Task A_player_who_leaves_during_a_round_loses_their_stake_and_nobody_waits_for_them()
    {
        using var guest = await Come("8d Td 6s 8s Ts Qd", seat: 1);
        await guest.Sit();
        using var other = await BlackjackGuest.Come(server, 3, guest);
        await other.Sit();
        await guest.Bet(1000);
        await other.Bet(500);
        await guest.Next<BlackjackNextDecisionData>(BlackjackCommands.ON_NEXT_ACTION);

        await guest.Table.Ask(BlackjackRequest.EXIT);
        await guest.Table.Wait(TableCommands.ON_EXIT_ROOM_REQUEST);
        await guest.Table.Ask(BlackjackRequest.EXIT_NOW);
        var left = await guest.Next<BlackjackPlayerLeaveData>(BlackjackCommands.ON_PLAYER_LEAVES);
        Assert.Equal(49_000, left.bank!.Value.Chips);

        await other.Table.Wait(BlackjackCommands.ON_NEXT_ACTION, turn => turn.Int("index") == 3);
        await other.Act(BlackjackUserDecision.STAND, 6);
        Assert.Equal(3, (await other.Next<BlackjackEndRoundData>(BlackjackCommands.ON_END_ROUND)).hands.Single().playerIndex);
        Assert.Equal(49_000, await guest.Bank());
        // The lost bet of 1,000 still brings its part to the player's vault.
        Assert.Equal(2, (long)(await server.Switch($$"""{"switch":"ledger","userId":{{left.vandrelId}}}"""))["vault"]!);
    }

    [Fact]
    public async Task A_player_who_asks_to_leave_after_the_last_decision_leaves_when_the_round_is_over()
    {
        using var guest = await Come("8d Tc 8s 7h 5c");
        await server.Switch("""{"switch":"bots","pauses":true}""");
        await guest.Sit();
        await guest.Bet(1000);
        await guest.Next<BlackjackNextDecisionData>(BlackjackCommands.ON_NEXT_ACTION);
        await guest.Act(BlackjackUserDecision.STAND, 0);
        await guest.Table.Ask(BlackjackRequest.EXIT);
        await guest.Table.Wait(BlackjackCommands.ON_END_ROUND);
        Assert.Equal(49_000, (await guest.Next<BlackjackPlayerLeaveData>(BlackjackCommands.ON_PLAYER_LEAVES)).bank!.Value.Chips);
        await server.Switch("""{"switch":"bots","pauses":false}""");
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 3)]
    public async Task Villagers_sit_down_at_public_tables_only(bool isPrivate, int players)
    {
        await server.Switch("""{"switch":"bots","perTable":null}""");
        using var guest = await BlackjackGuest.Come(server, 1, isPrivate: isPrivate);
        await guest.Sit();
        // One of the villagers may have left already.
        Assert.InRange(
            (await guest.Next<BlackjackAskBetData>(BlackjackCommands.ON_ASK_BET)).playersChips.Count(static chips => chips > 0), Math.Min(players, 2), players);
        await server.Switch("""{"switch":"bots","perTable":0}""");
    }

    [Fact]
    public async Task The_cards_are_dealt_as_soon_as_the_last_villager_has_bet()
    {
        await server.Switch("""{"switch":"bots","perTable":1,"delay":0.5}""");
        using var guest = await BlackjackGuest.Come(server, 1);
        await guest.Sit();
        await guest.Bet(250);
        for (var stakes = 0; stakes < 2; stakes++) await guest.Table.Wait(BlackjackCommands.ON_BET_PLACED);
        var last = server.Now;
        await guest.Table.Wait(BlackjackCommands.ON_INIT_ROUND);
        Assert.InRange((server.Now - last).TotalSeconds, 0, 5);
        await server.Switch("""{"switch":"bots","perTable":0,"delay":0}""");
    }

    [Fact]
    public async Task Nobody_waits_long_for_the_bet_of_a_player_who_has_lost_the_connection()
    {
        using var guest = await Come("");
        await guest.Sit();
        using var other = await BlackjackGuest.Come(server, 3, guest);
        await other.Sit();
        await guest.Bet(500);
        await guest.Table.Wait(BlackjackCommands.ON_BET_PLACED);
        other.Table.Dispose();
        var lost = server.Now;
        await guest.Table.Wait(BlackjackCommands.ON_INIT_ROUND);
        Assert.InRange((server.Now - lost).TotalSeconds, 7, 10);
    }

    [Fact]
    public async Task A_player_who_loses_the_connection_for_a_moment_can_still_bet_although_the_others_have()
    {
        using var guest = await Come("");
        await guest.Sit();
        using var other = await BlackjackGuest.Come(server, 3, guest);
        await other.Sit();
        await guest.Bet(500);
        await guest.Table.Wait(BlackjackCommands.ON_BET_PLACED);
        other.Table.Dispose();
        await server.WaitForLog($"Player {other.Table.Player.Id} is gone from table");
        await Task.Delay(TimeSpan.FromSeconds(5), server.Clock);
        await other.Return();
        await other.Bet(100);
        Assert.Equal([500, 100, 0], (await guest.Next<BlackjackRoundData>(BlackjackCommands.ON_INIT_ROUND)).Hands.Select(hand => hand.amountBet));
    }

    [Fact]
    public async Task A_villager_who_leaves_in_their_turn_ends_the_round()
    {
        await server.Switch("""{"switch":"bots","perTable":1}""");
        using var guest = await BlackjackGuest.Come(server, 1);
        await server.Switch($$"""
            {"switch":"round","gameId":{{guest.GameId}},"stacks":[0,10000,0,8000,0],"cards":"8d Td 6s 8s Ts Qd","moves":[[3,"bet",100]]}
            """);
        await guest.Sit();
        await guest.Bet(250);
        await guest.Next<BlackjackNextDecisionData>(BlackjackCommands.ON_NEXT_ACTION);
        await server.Switch("""{"switch":"bots","perTable":0,"delay":600}""");
        await guest.Act(BlackjackUserDecision.STAND, 2);
        await guest.Table.Wait(BlackjackCommands.ON_NEXT_ACTION, turn => turn.Int("index") == 3);
        await server.Switch($$"""{"switch":"leave","gameId":{{guest.GameId}},"seatIndex":3}""");
        Assert.Equal(1, (await guest.Next<BlackjackEndRoundData>(BlackjackCommands.ON_END_ROUND)).hands.Single().playerIndex);
        await guest.Next<BlackjackAskBetData>(BlackjackCommands.ON_ASK_BET);
        await server.Switch("""{"switch":"bots","delay":0}""");
    }

    [Fact]
    public async Task Chips_can_be_bought_at_any_time_within_the_limits()
    {
        using var guest = await Come("");
        await guest.Sit();
        foreach (var refused in new[] { 1_999, 20_001 }) await guest.Table.Ask(TableRequest.REBUY, new RebuyRequest { Buyin = refused });
        // The player hasn't bet for three rounds. Buying chips counts as being there.
        await guest.Next<BlackjackAskBetData>(BlackjackCommands.ON_ASK_BET);
        await Seat(static seat => seat.HandsAway = 3);
        await guest.Table.Ask(TableRequest.REBUY, new RebuyRequest { Buyin = 5_000 });
        var added = SocketRecord.Read<AutoTopoffData>((await guest.Table.Wait(TableCommands.ON_AUTO_TOPOFF)).Payload);
        Assert.Equal((5_000, 35_000, 0), (added.deducted_amount, added.bank!.Value.Chips, await Seat(static seat => seat.HandsAway)));

        // The first request takes so many chips that the second one fails. The player is told how many chips the bank still holds.
        for (var time = 0; time < 2; time++) await guest.Table.Ask(TableRequest.REBUY, new RebuyRequest { Buyin = 20_000 });
        var missed = await guest.Next<RebuyStatusData>(TableCommands.ON_REBUY_STATUS);
        Assert.Equal((20_000, 15_000), (missed.missedBuyin, missed.bank!.Value.Chips));
        Assert.Equal(35_000, (await guest.Return()).Players.Single().UserChips);

        Task<int> Seat(Func<Seat, int> look) => server.Ask(running => look(running.Floor.Find(guest.GameId)!.Seats.Humans.Single()));
    }

    [Fact]
    public async Task A_player_whose_seat_is_given_up_while_they_are_elsewhere_hears_at_once_that_they_own_more()
    {
        using var guest = await Come("");
        await guest.Sit();
        using var elsewhere = new SocialPlayer(server.Address, guest.Table.Player);
        await elsewhere.Join();
        guest.Table.Dispose();
        await server.WaitForLog($"Player {guest.Table.Player.Id} is gone from table");
        await server.Switch("""{"switch":"clock","forwardSeconds":181}""");
        await elsewhere.Wait(SocialCommands.ON_STANDING_CHANGED);
        Assert.Equal(50_000, await guest.Bank());
    }

    [Fact]
    public async Task A_player_who_bets_nothing_for_three_rounds_loses_their_seat_but_may_wait_alone_at_a_private_table()
    {
        using var guest = await Come("", seconds: 1);
        await guest.Sit();
        for (var round = 0; round < 4; round++) await guest.Table.Wait(BlackjackCommands.ON_ASK_BET);

        using var other = await BlackjackGuest.Come(server, 3, guest);
        await other.Sit();
        await guest.Table.Wait(TableCommands.ON_PLAYER_ADD_TO_SEAT, seated => seated.Int("index") == 3);
        // While the other player has no connection, the guest counts as alone.
        other.Table.Dispose();
        for (var round = 0; round < 4; round++) await guest.Table.Wait(BlackjackCommands.ON_ASK_BET);
        await other.Return();
        var before = guest.Table.Received.Count;
        var left = await guest.Next<BlackjackPlayerLeaveData>(BlackjackCommands.ON_PLAYER_LEAVES);
        Assert.Equal((0, BlackjackPlayerLeaveData.INACTIVE, 50_000), (left.index, left.reason, left.bank?.Chips));
        Assert.Equal([false, false, true], guest.Table.Received.Skip(before).Where(static message => message.Command == BlackjackCommands.ON_ASK_BET)
            .Select(static message => SocketRecord.Read<BlackjackAskBetData>(message.Payload).isLastChance));
    }

    [Fact]
    public async Task After_a_crash_of_the_server_every_blackjack_bet_is_returned()
    {
        using var guest = await Come("8d Td 6s 8s Ts Qd", seat: 1);
        await guest.Sit();
        using var other = await BlackjackGuest.Come(server, 3, guest);
        await other.Sit();
        await guest.Bet(1000);
        await other.Bet(500);
        await guest.Next<BlackjackNextDecisionData>(BlackjackCommands.ON_NEXT_ACTION);
        var starts = server.Log.Split("The server listens").Length;
        await server.Switch($$"""{"switch":"restart","gameId":{{guest.GameId}},"seconds":0.1}""");
        await guest.Table.Ask(BlackjackRequest.EXIT_NOW);
        await Assert.ThrowsAnyAsync<Exception>(async () => { while (true) await other.Table.Next(); });
        await server.WaitForLog("The server listens", starts);
        Assert.Equal(50_000, await guest.Bank());
        Assert.Equal(10_000, (await other.Return()).Players.Single().UserChips);
    }

    [Theory]
    [InlineData("8d Tc 8s 7h 5c", true, -1000, false)] // another card would win
    [InlineData("9d Tc 8s 7h 4c", true, 0, false)] // a push
    [InlineData("8d Tc 8s 7h 5c", false, 0, true)]
    public async Task A_player_who_closes_the_game_stands_and_nobody_else_loses_by_it(string cards, bool isHe, long gain, bool isVoid)
    {
        using var guest = await Come(cards);
        await guest.Sit();
        await guest.Bet(1000);
        await guest.Next<BlackjackNextDecisionData>(BlackjackCommands.ON_NEXT_ACTION);
        await server.Ask(server =>
        {
            server.Floor.PlayOut(isHe ? guest.Table.Player.Id : 1);
            return true;
        });
        await server.Restart();
        await server.Switch("""{"switch":"bots","break":false}""");
        var room = await guest.Return();
        Assert.Equal((gain, isVoid, 10_000 + gain), (room.handGain, room.isHandVoid, room.Players.Single().UserChips));
    }

    /// <summary>Makes a guest at a private table, where no villagers sit.</summary>
    private async Task<BlackjackGuest> Come(string cards, int seat = 0, int seconds = 60)
    {
        var guest = await BlackjackGuest.Come(server, seat, seconds: seconds);
        if (cards.Length > 0) await server.Switch($$"""{"switch":"round","gameId":{{guest.GameId}},"cards":"{{cards}}"}""");
        return guest;
    }
}
