using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Tables;

public class TableLifeTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_player_who_leaves_during_a_hand_folds_and_takes_their_stack_home()
    {
        using var table = await Sit();
        var (actor, other) = await table.NextTurn();
        await actor.Act(PokerPlayer.Action.RAISE, 1000);
        await other.Wait(TableCommands.ON_TURN_START, payload => payload.Int("index") == other.Seat);
        var stack = actor.Turn.ChipsAmount - 1000;

        await actor.Ask(TableRequest.LEAVE);
        var left = SocketRecord.Read<PokerPlayerRemoveData>((await actor.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT)).Payload);
        Assert.Equal((actor.Seat, stack, stack - 10_000, (long?)(40_000 + stack)), (left.index, left.chipsLeft, left.chipsResult, left.bank?.Chips));
        Assert.Equal(left.bank!.Value.Chips, await BankOf(actor));
        await other.Wait(TableCommands.ON_MOVE, payload => payload.Int("type") == (int)PokerPlayer.Action.FOLD);
        var seen = await other.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT);
        Assert.False(seen.Payload.Contains("bank"));
    }

    [Fact]
    public async Task The_last_player_in_the_hand_may_show_their_cards()
    {
        using var table = await Sit();
        var (actor, other) = await table.NextTurn();
        await actor.Act(PokerPlayer.Action.FOLD);
        Assert.Equal(other.Seat, (await other.Wait(TableCommands.ON_SHOW_OR_HIDE_CARDS)).Payload.Int("index"));
        await other.Ask(TableRequest.SHOW_OR_HIDE, new ShowOrHideRequest { Show = true });
        Assert.Equal(other.Seat, (await actor.Wait(TableCommands.ON_PLAYER_CARDS_REVEALED)).Payload.Int("index"));
        var end = SocketRecord.Read<PokerDevideWinningsData>((await actor.Wait(TableCommands.ON_DEVIDE_WINNINGS)).Payload);
        Assert.Equal(2, end.players.Single().pocketCards.Count);
    }

    /// <summary>Three wins bring the mark "on fire", and a lost showdown ends it.</summary>
    [Fact]
    public async Task Marks_for_winners_and_the_largest_stack_are_also_shown_to_players_who_come_later()
    {
        var players = await server.Seat([0, 1, 2]);
        using var table = new Duel(players);
        var game = players[0].GameId;
        // Seat 1 is dealt first. Seat 2 gets aces three times. The prepared cards come after the running hand.
        for (var hand = 0; hand < 3; hand++) await Lay("2c As 7d 3d Ac 8h Kd Qs Jh 6c 5s", table.PlayHand);
        await table.PlayHand();
        await server.UntilPlaying(game);

        using var late = await server.NewGuest();
        await server.Switch($$"""{"switch":"seat","userId":{{late.Id}},"seatIndex":3}""");
        await late.Ask("poker/play-game", new JsonObject { ["id"] = $"{game}", ["buyin"] = 5_000 });
        using var guest = new TablePlayer(server.Address, late);
        await guest.Sit(game);
        await guest.Wait(TableCommands.ON_UPDATE_PLAYER_STATUS,
            static payload => IsMark(payload, PokerPlayerStatusData.ON_FIRE, true) && SocketRecord.Read<PokerPlayerStatusData>(payload).isRepeated);
        Assert.Equal(1, (await players[2].Player.Ask("config/get-game-data")).Member("pokerStats").Int("onFire"));
        Assert.Contains(players[0].Received, static message =>
            message.Command == TableCommands.ON_UPDATE_PLAYER_STATUS && IsMark(message.Payload, PokerPlayerStatusData.CHIP_LEADER, true));

        Task All() => Task.WhenAll(players.Append(guest).Select(static player => player.CallToTheEnd()));
        await Lay("As 2c 7d 4h Ac 3d 8h 9c Kd Qs Jh 6c 5s", All);
        await All();
        // The mark ends when the next hand begins, or earlier if the player has also lost the hand before the prepared one.
        await All();
        Assert.Contains(players[0].Received, static message =>
            message.Command == TableCommands.ON_UPDATE_PLAYER_STATUS && IsMark(message.Payload, PokerPlayerStatusData.ON_FIRE, false));

        static bool IsMark(SocketObject payload, string type, bool isOn) =>
            SocketRecord.Read<PokerPlayerStatusData>(payload) is { index: 2 } mark && mark.type == type && mark.mode == isOn;

        async Task Lay(string cards, Func<Task> play)
        {
            await server.UntilPlaying(game);
            await server.Switch($$"""{"switch":"hand","gameId":{{game}},"button":0,"cards":"{{cards}}"}""");
            await play();
        }
    }

    [Fact]
    public async Task A_player_who_misses_their_turn_is_away_until_they_say_they_are_back()
    {
        using var table = await Sit(seconds: 1);
        var (actor, other) = await table.NextTurn();
        await other.Wait(TableCommands.ON_PLAYER_AWAY, payload => payload.Int("playerVandrelId") == actor.Player.Id);
        Assert.Equal(TableCommands.ON_MOVE, other.Received[^2].Command);
        await actor.Ask(TableRequest.IM_BACK);
        Assert.Equal(actor.Seat, (await other.Wait(TableCommands.ON_PLAYER_IS_BACK)).Payload.Int("seatIndex"));
        // The server answers again if a client has missed the answer and repeats its request.
        await actor.Wait(TableCommands.ON_PLAYER_IS_BACK);
        await actor.Ask(TableRequest.IM_BACK);
        await actor.Wait(TableCommands.ON_PLAYER_IS_BACK);
    }

    [Fact]
    public async Task A_player_who_is_away_keeps_their_seat_for_three_minutes_and_then_has_their_stack_in_the_bank_and_is_told_so()
    {
        using var table = await Sit(seconds: 1);
        var (sleeper, other) = await table.NextTurn();
        await other.Wait(TableCommands.ON_PLAYER_AWAY, payload => payload.Int("playerVandrelId") == sleeper.Player.Id);
        await server.Ask(game => game.Floor.Find(sleeper.GameId)!.Seats.Of(sleeper.Player.Id)!.HandsAway = 9);
        for (var hand = 0; hand < 3; hand++) await other.Wait(TableCommands.ON_NEWHAND_STARTED);
        Assert.DoesNotContain(other.Received, static message => message.Command == TableCommands.ON_PLAYER_REMOVED_FROM_SEAT);
        await server.Switch("""{"switch":"clock","forwardSeconds":180}""");
        var left = SocketRecord.Read<PokerPlayerRemoveData>((await other.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT)).Payload);
        var told = Balance.In((await sleeper.Wait(TableCommands.ON_ERROR)).Payload)!.Value.Chips;
        Assert.Equal((40_000 + left.chipsLeft, told), (told, await BankOf(sleeper)));
    }

    [Fact]
    public async Task A_move_that_comes_too_late_does_not_count_for_the_next_turn()
    {
        using var table = await Sit(seconds: 4);
        // With pauses, the player's late moves arrive before their next turn.
        await server.Switch("""{"switch":"bots","pauses":true}""");
        var (button, hesitant) = await table.NextTurn();
        bool IsHis(SocketObject payload) => payload.Int("index") == hesitant.Seat;
        await button.Act(PokerPlayer.Action.CALL);
        await hesitant.Wait(TableCommands.ON_TURN_START, IsHis);
        await hesitant.Act(PokerPlayer.Action.CALL);
        await button.Wait(TableCommands.ON_TURN_START, payload => !IsHis(payload));
        await button.Act(PokerPlayer.Action.CALL);
        await hesitant.Wait(TableCommands.ON_MOVE, payload => !IsHis(payload) && payload.Bool("can_check"));
        await hesitant.Act(PokerPlayer.Action.RAISE, 9_900);
        await hesitant.Ask(TableRequest.IM_BACK);
        await server.Switch("""{"switch":"bots","pauses":false}""");
        await hesitant.Wait(TableCommands.ON_TURN_START, IsHis);
        await hesitant.Act(PokerPlayer.Action.RAISE, 300);
        var raise = await button.Wait(TableCommands.ON_MOVE, payload => IsHis(payload) && payload.Int("type") == 4);
        Assert.Equal(300, SocketRecord.Read<PokerMoveData>(raise.Payload).money);
    }

    /// <summary>The server is busy when the player's time ends. Afterwards, it finds the move and the time-out together.</summary>
    [Fact]
    public async Task A_move_at_the_last_moment_counts_and_the_hand_goes_on()
    {
        using var table = await Sit(seconds: 1);
        var (actor, other) = await table.NextTurn();
        await server.Ask(game =>
        {
            var here = game.Floor.Find(actor.GameId)!;
            // On this thread, the table would notice the time-out before the move.
            Task.Run(() => server.Clock.Advance(TimeSpan.FromSeconds(2))).Wait();
            return here.Ask(here.Seats.Of(actor.Player.Id)!, TableRequest.MOVE, new MoveRequest { Action = PokerPlayer.Action.CALL }.ToSocketObject());
        });
        await other.Wait(TableCommands.ON_TURN_START, payload => payload.Int("index") == other.Seat);
        await other.Act(PokerPlayer.Action.CALL);
        await actor.Wait(TableCommands.ON_NEW_ROUND);
        Assert.DoesNotContain(
            actor.Received,
            message => message.Command == TableCommands.ON_PLAYER_AWAY && message.Payload.Int("playerVandrelId") == actor.Player.Id);
    }

    [Fact]
    public async Task A_broke_player_buys_in_again_is_asked_once_more_when_they_can_t_pay_and_goes_when_they_cheat()
    {
        using var table = await Sit();
        var (winner, loser) = (table.Players[0], table.Players[1]);
        await Bust(table);
        await loser.Wait(TableCommands.ON_REBUY_STATUS);
        await loser.Ask(TableRequest.REBUY, new RebuyRequest { Buyin = 5_000 });
        Assert.Equal(35_000, SocketRecord.Read<RebuyActivated>((await loser.Wait(TableCommands.ON_REBUY_ACTIVATED)).Payload).bank!.Value.Chips);
        Assert.Equal(5_000, SocketRecord.Read<RebuyActivated>((await winner.Wait(TableCommands.ON_REBUY_ACTIVATED)).Payload).buyin);
        // The new chips are stored at once, with the new buy-in. Otherwise, a server that is killed now would lose them, or later top the
        // stack up to the first buy-in.
        var stored = await server.Ask(game => game.Floor.Store.SeatsOf(loser.GameId).Single(seat => seat.PlayerId == loser.Player.Id));
        Assert.Equal((5_000, 5_000), (stored.Chips, stored.BuyIn));

        // The second question gives the player the full time again.
        await server.Switch("""{"switch":"clock","forwardSeconds":40}""");
        await Bust(table);
        Assert.Equal(60, SocketRecord.Read<RebuyStatusData>((await loser.Wait(TableCommands.ON_REBUY_STATUS)).Payload).timeLeft);
        await server.Switch("""{"switch":"clock","forwardSeconds":30}""");
        await loser.Ping();
        await server.Switch($$"""{"switch":"account","userId":{{loser.Player.Id}},"chips":4999}""");
        await loser.Ask(TableRequest.REBUY, new RebuyRequest { Buyin = 5_000 });
        var again = SocketRecord.Read<RebuyStatusData>((await loser.Wait(TableCommands.ON_REBUY_STATUS)).Payload);
        Assert.Equal((5_000, 4_999, 30), (again.missedBuyin, again.bank?.Chips, again.timeLeft));
        await loser.Ask(TableRequest.REBUY, new RebuyRequest { Buyin = 1_000_000 });
        Assert.Equal(813, await loser.Error());
        await winner.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT);
        Assert.Equal(4_999, await BankOf(loser));
    }

    /// <summary>The player's last chips were a blind that was posted while they were away.</summary>
    [Fact]
    public async Task A_player_who_buys_in_again_is_no_longer_away()
    {
        using var table = await Sit();
        var (other, loser) = (table.Players[0], table.Players[1]);
        await Bust(table);
        await loser.Wait(TableCommands.ON_REBUY_STATUS);
        await server.Ask(running => running.Floor.Find(loser.GameId)!.Seats.Of(loser.Player.Id)!.AwaySince = TimeSpan.Zero);
        await loser.Ask(TableRequest.REBUY, new RebuyRequest { Buyin = 5_000 });
        await other.Wait(TableCommands.ON_REBUY_ACTIVATED);
        await other.Wait(TableCommands.ON_NEWHAND_STARTED);
        Assert.Contains(other.Received, message => message.Command == TableCommands.ON_PLAYER_IS_BACK && message.Payload.Int("seatIndex") == loser.Seat);
    }

    [Fact]
    public async Task A_player_who_buys_no_chips_in_time_loses_their_seat_and_hears_why()
    {
        using var table = await Sit();
        var loser = table.Players[1];
        await Bust(table);
        await loser.Wait(TableCommands.ON_REBUY_STATUS);
        using var again = new TablePlayer(server.Address, loser.Player);
        await again.Sit(loser.GameId);
        Assert.InRange(SocketRecord.Read<RebuyStatusData>((await again.Wait(TableCommands.ON_REBUY_STATUS)).Payload).timeLeft, 1, 60);
        await server.Switch("""{"switch":"clock","forwardSeconds":61}""");
        Assert.Contains(
            "REFUSED_NO_CHIPS_LEFT", SocketRecord.Read<ErrorNotice>((await again.Wait(TableCommands.ON_ERROR)).Payload).Json, StringComparison.Ordinal);
        await table.Players[0].Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT);
    }

    /// <param name="isNoticed">Whether the server has noticed in time that the connection is dead.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_broke_player_who_loses_their_seat_without_a_connection_is_not_told_that_chips_came_back(bool isNoticed)
    {
        using var table = await Sit();
        var loser = table.Players[1];
        await Bust(table);
        await loser.Wait(TableCommands.ON_REBUY_STATUS);
        if (isNoticed)
        {
            loser.Dispose();
            await server.WaitForLog($"Player {loser.Player.Id} is gone from table");
        }
        await server.Switch("""{"switch":"clock","forwardSeconds":61}""");
        await table.Players[0].Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT);
        Assert.Equal((805, LostSeats.BROKE), await Rejoin(loser));
    }

    [Fact]
    public async Task Chips_spent_before_sitting_down_buy_no_seat_and_chips_at_a_table_count()
    {
        using var table = await Sit(buyIn: 5_000);
        var player = table.Players[0].Player;
        var second = (await player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 5_000, ["privacyLevel"] = 1 })).Int("id");
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":4999}""");
        using var late = new TablePlayer(server.Address, player);
        await late.LogIn();
        await late.Ask(TableRequest.JOIN_ROOM, new JoinRoomRequest { RoomId = $"{second}" });
        await late.Wait(TableCommands.ON_ROOM_JOINED);
        await late.Ask(TableRequest.READY_TO_SIT, new ReadyToSit());
        Assert.Equal(801, await late.Error());
        Assert.False(await server.Ask(game => game.Floor.Find(second)?.Seats.Knows(player.Id) == true));
        Assert.Equal(0, (await player.Ask("bailout/claim-bailout-chips")).Int("chipsReceived"));
        Assert.Equal(4_999, await BankOf(table.Players[0]));
    }

    [Fact]
    public async Task A_stack_is_filled_up_by_itself_when_the_player_wants_that()
    {
        using var table = await Sit();
        var (winner, loser) = (table.Players[0], table.Players[1]);
        using var again = new TablePlayer(server.Address, loser.Player);
        await again.Sit(loser.GameId, topsOff: true);
        table.Players[1] = again;
        await Bust(table);
        var filled = await again.Wait(TableCommands.ON_AUTO_TOPOFF, payload => payload.Long("deducted_amount") == 10_000);
        Assert.Equal(await BankOf(again), Balance.In(filled.Payload)!.Value.Chips);
        var stacks = SocketRecord.Read<PokerNewHandData>((await winner.Wait(TableCommands.ON_NEWHAND_STARTED)).Payload).playerData;
        Assert.Equal(10_000, stacks[again.Seat].chips);
    }

    [Fact]
    public async Task Experience_comes_after_each_hand_and_a_finished_level_pays()
    {
        using var table = await Sit();
        var player = table.Players[0];
        await server.Switch($$"""{"switch":"account","userId":{{player.Player.Id}},"xp":95}""");
        await table.PlayHand();
        var gain = SocketRecord.Read<XpData>((await player.Wait(TableCommands.ON_XP_GAINED)).Payload);
        Assert.Equal((10, 5, (long?)41_000), (gain.xpAdded, gain.xpTotal, gain.bank?.Chips));
        var data = await player.Player.Ask("config/get-game-data");
        Assert.Equal((2, 1), (data.Member("user").Int("level"), data.Member("pokerStats").Int("totalHandsPlayed")));
    }

    [Fact]
    public async Task A_player_comes_back_to_their_cards_and_loses_their_seat_only_after_minutes()
    {
        using var table = await Sit();
        var (actor, other) = await table.NextTurn();
        var cards = SocketRecord.Read<PokerCardsData>(actor.Received.Last(message => message.Command == TableCommands.ON_DEAL_PLAYER_CARDS).Payload).cards;
        actor.Dispose();
        using var again = new TablePlayer(server.Address, actor.Player);
        var room = await again.Sit(actor.GameId);
        var own = room.playerData.Single(entry => entry.UserID == actor.Player.Id);
        Assert.Equal(cards, own.UserCards);
        Assert.Equal((actor.Seat, 0, actor.Turn.ChipsAmount), (room.setPlayerInTurnIndex, own.UserChipsDeducted, own.UserChips));
        Assert.Single(await Tables(actor));

        again.Dispose();
        await server.WaitForLog($"Player {actor.Player.Id} is gone from table", times: 2);
        await server.Switch("""{"switch":"clock","forwardSeconds":175}""");
        await other.Ping();
        Assert.Single(await Tables(actor));
        await server.Switch("""{"switch":"clock","forwardSeconds":6}""");
        await other.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT);
        // The player lost their seat in their own turn. They get back the chips that they hadn't bet.
        Assert.Equal(40_000 + actor.Turn.ChipsAmount, await BankOf(actor));
        for (var attempt = 0; attempt < 2; attempt++) Assert.Equal((805, LostSeats.WITH_BET), await Rejoin(actor));
        Assert.Empty(await Tables(actor));
    }

    [Fact]
    public async Task A_player_who_comes_back_after_the_showdown_has_begun_sees_the_open_cards()
    {
        using var table = await Sit();
        var (actor, other) = await table.NextTurn();
        // With pauses, the player is back before the last card.
        await server.Switch("""{"switch":"bots","pauses":true}""");
        await actor.Act(PokerPlayer.Action.RAISE, actor.Turn.ChipsAmount);
        await other.Wait(TableCommands.ON_TURN_START, payload => payload.Int("index") == other.Seat);
        await other.Act(PokerPlayer.Action.CALL);
        await actor.Wait(TableCommands.ON_NEW_ROUND);
        using var again = new TablePlayer(server.Address, other.Player);
        Assert.Equal(10_000, (await again.Sit(other.GameId)).handBetAmount);
        await server.Switch("""{"switch":"bots","pauses":false}""");
        await again.Wait(TableCommands.ON_DEVIDE_WINNINGS);
        var shown = again.Received.Where(static message => message.Command == TableCommands.ON_PLAYER_CARDS_REVEALED)
            .Select(static message => SocketRecord.Read<PokerCardsRevealedData>(message.Payload)).ToArray();
        Assert.Equal([0, 1], shown.Select(static hand => hand.index).Order());
        var deal = actor.Received.Last(static message => message.Command == TableCommands.ON_DEAL_PLAYER_CARDS);
        var cards = SocketRecord.Read<PokerCardsData>(deal.Payload).cards;
        Assert.Equal(cards, shown.Single(hand => hand.index == actor.Seat).cards);
    }

    /// <summary>The player goes all in against aces, and loses their connection before the other player has called.</summary>
    [Fact]
    public async Task A_player_who_comes_back_after_the_end_of_a_hand_is_told_once_what_it_has_brought()
    {
        using var table = await Sit();
        await server.Switch($$"""
            {"switch":"hand","gameId":{{table.Players[0].GameId}},"button":0,"stacks":[10000,10000],"cards":"As 7c Ah 2d Kd 9s 8h 3c 4d"}
            """);
        await table.PlayHand();
        var (gone, other) = await table.NextTurn();
        await gone.Act(PokerPlayer.Action.RAISE, gone.Turn.ChipsAmount);
        await other.Wait(TableCommands.ON_TURN_START, payload => payload.Int("index") == other.Seat);
        gone.Dispose();
        await server.WaitForLog($"Player {gone.Player.Id} is gone from table");
        await other.Act(PokerPlayer.Action.CALL);
        await other.Wait(TableCommands.ON_DEVIDE_WINNINGS);
        foreach (var gain in (long[])[-10_000, 0])
        {
            using var again = new TablePlayer(server.Address, gone.Player);
            Assert.Equal(gain, (await again.Sit(gone.GameId)).handGain);
        }
    }

    [Fact]
    public async Task A_player_who_has_folded_before_their_connection_is_lost_is_not_told_the_price_of_their_blind()
    {
        using var table = await Sit();
        var (gone, other) = await table.NextTurn();
        // The end of the hand stays on the screen, so that the connection is lost before the next one.
        await server.Switch("""{"switch":"bots","pauses":true}""");
        await gone.Act(PokerPlayer.Action.FOLD);
        await other.Wait(TableCommands.ON_SHOW_OR_HIDE_CARDS);
        await other.Ask(TableRequest.SHOW_OR_HIDE, new ShowOrHideRequest { Show = false });
        await other.Wait(TableCommands.ON_DEVIDE_WINNINGS);
        gone.Dispose();
        await server.WaitForLog($"Player {gone.Player.Id} is gone from table");
        using var again = new TablePlayer(server.Address, gone.Player);
        Assert.Equal(0, (await again.Sit(gone.GameId)).handGain);
        await server.Switch("""{"switch":"bots","pauses":false}""");
    }

    [Fact]
    public async Task A_player_who_left_without_a_connection_is_not_told_later_that_they_have_lost_their_seat()
    {
        using var table = await Sit();
        var (leaver, other) = (table.Players[0], table.Players[1]);
        leaver.Dispose();
        await server.WaitForLog($"Player {leaver.Player.Id} is gone from table");
        await server.Switch("""{"switch":"clock","forwardSeconds":181}""");
        await other.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT);
        await leaver.Player.Ask(new LeaveTable { GameId = leaver.GameId });
        Assert.Empty((await leaver.Player.Ask("config/get-game-data")).Array("lostSeats"));
    }

    /// <summary>The server has heard the first request, but its answer is lost.</summary>
    [Fact]
    public async Task A_player_who_asks_again_to_leave_is_told_what_they_have_brought_home()
    {
        using var table = await Sit();
        var (leaver, other) = (table.Players[0], table.Players[1]);
        await leaver.Ask(TableRequest.LEAVE);
        await other.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT);
        var left = await leaver.Player.Ask("poker/leave-game", new() { ["id"] = leaver.GameId });
        Assert.Equal(await BankOf(leaver), left.Member(Balance.KEY).Long("chips"));
    }

    [Fact]
    public async Task A_new_log_in_ends_the_old_connections_but_keeps_the_seats()
    {
        using var table = await Sit();
        var player = table.Players[0];
        await player.Player.LogIn();
        Assert.Equal(410, await player.Error());
        await Assert.ThrowsAsync<EndOfStreamException>(async () => { while (true) await player.Next(); });
        using var again = new TablePlayer(server.Address, player.Player);
        Assert.Equal(player.Seat, (await again.Sit(player.GameId)).seatIndex);
    }

    /// <param name="fails">Whether the first attempt to restore the table fails, after the bets have been returned.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_hand_whose_end_can_not_be_stored_is_void_and_gives_back_every_bet(bool fails)
    {
        using var table = await Sit();
        var (actor, other) = await table.NextTurn();
        // The player's next level would pay more than a bank can hold.
        await server.Switch($$"""{"switch":"account","userId":{{other.Player.Id}},"chips":{{long.MaxValue}},"xp":95}""");
        if (fails) await server.Ask(static running => running.Database.Execute($"ALTER TABLE played_out RENAME TO hidden"));
        await actor.Act(PokerPlayer.Action.RAISE, 1000);
        await actor.Ask(TableRequest.LEAVE);
        await other.Wait(TableCommands.ON_SHOW_OR_HIDE_CARDS);
        await other.Ask(TableRequest.SHOW_OR_HIDE, new ShowOrHideRequest());
        await server.WaitForLog($"Table {other.GameId} has failed and is restored");

        Assert.Equal(50_000, await BankOf(actor));
        await server.Switch($$"""{"switch":"account","userId":{{other.Player.Id}},"chips":40000}""");
        if (fails) await server.Ask(static running => running.Database.Execute($"ALTER TABLE hidden RENAME TO played_out"));
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(30));
        while (await server.Ask(running => running.Floor.IsComingBack(other.GameId))) await server.Pause(0.01);
        using var again = new TablePlayer(server.Address, other.Player);
        var room = await again.Sit(other.GameId);
        Assert.Equal((10_000, true), (room.playerData.Single().UserChips, room.isHandVoid));
    }

    /// <summary>The other player has aces, and is asked to call when the player with the worse hand closes the game.</summary>
    [Fact]
    public async Task A_player_who_closes_the_game_folds_nobody_elses_hand_and_each_is_told_once_what_it_has_brought()
    {
        using var table = await Sit();
        await server.Switch($$"""
            {"switch":"hand","gameId":{{table.Players[0].GameId}},"button":0,"stacks":[10000,10000],"cards":"As 7c Ah 2d Kd 9s 8h 3c 4d"}
            """);
        await table.PlayHand();
        var (closer, other) = await table.NextTurn();
        await closer.Act(PokerPlayer.Action.RAISE, 1950);
        await other.Wait(TableCommands.ON_TURN_START, payload => payload.Int("index") == other.Seat);
        await server.Ask(running =>
        {
            running.Floor.PlayOut(closer.Player.Id);
            return true;
        });
        await server.Restart();
        await server.Switch("""{"switch":"bots","break":false}""");
        foreach (var (player, gain) in new[] { (closer, -100), (other, 100), (closer, 0), (other, 0) })
        {
            using var again = new TablePlayer(server.Address, player.Player);
            Assert.Equal(gain, (await again.Sit(player.GameId)).handGain);
        }
    }

    [Fact]
    public async Task A_player_who_has_lost_their_seat_is_not_told_the_result_of_an_old_hand_when_they_sit_there_again()
    {
        using var table = await Sit();
        var (gone, other) = (table.Players[0], table.Players[1]);
        await server.Ask(running =>
        {
            running.Floor.Store.AddPlayedOut(gone.GameId, gone.Player.Id, -100);
            return true;
        });
        await server.Restart();
        using var stays = new TablePlayer(server.Address, other.Player);
        await stays.Sit(gone.GameId);
        await server.Switch("""{"switch":"clock","forwardSeconds":181}""");
        await stays.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT);
        Assert.Equal((805, LostSeats.WITH_BET), await Rejoin(gone));

        await gone.Player.Ask("poker/play-game", new() { ["id"] = $"{gone.GameId}", ["buyin"] = 10_000 });
        using (var back = new TablePlayer(server.Address, gone.Player)) await back.Sit(gone.GameId);
        await server.Restart();
        using var again = new TablePlayer(server.Address, gone.Player);
        Assert.Equal(0, (await again.Sit(gone.GameId)).handGain);
    }

    [Fact]
    public async Task A_table_that_fails_after_a_restart_lets_its_players_ask_until_it_stands_again()
    {
        using var table = await Sit();
        var player = table.Players[0];
        await server.Restart();
        // Without this table of the database, no hand can begin and no table can be restored.
        await server.Ask(static running => running.Database.Execute($"ALTER TABLE open_bet RENAME TO hidden"));
        using var back = new TablePlayer(server.Address, player.Player);
        await back.Enter(player.GameId);
        await back.Ask(TableRequest.READY_TO_SIT, new ReadyToSit());
        await server.WaitForLog($"Table {player.GameId} has failed and is restored");
        Assert.False((await Ask()).Has("cmd"));
        await server.Ask(static running => running.Database.Execute($"ALTER TABLE hidden RENAME TO open_bet"));
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(30));
        JsonElement answer;
        while (!(answer = await Ask()).Has("cmd")) await server.Pause(0.01);
        Assert.Equal(player.GameId, answer.Int("id"));

        Task<JsonElement> Ask() => player.Player.Ask("poker/play-game", new() { ["id"] = $"{player.GameId}", ["buyin"] = -1 });
    }

    [Fact]
    public async Task A_player_who_leaves_while_their_table_is_being_restored_has_their_chips_as_soon_as_it_is_back()
    {
        using var table = await Sit();
        var (leaver, other) = (table.Players[0], table.Players[1]);
        await server.Restart();
        // Without this table of the database, no hand can begin and no table can be restored.
        await server.Ask(static running => running.Database.Execute($"ALTER TABLE open_bet RENAME TO hidden"));
        using var back = new TablePlayer(server.Address, leaver.Player);
        await back.Enter(leaver.GameId);
        await back.Ask(TableRequest.READY_TO_SIT, new ReadyToSit());
        await server.WaitForLog($"Table {leaver.GameId} has failed and is restored");
        Assert.True((await leaver.Player.Ask(new LeaveTable { GameId = leaver.GameId, UnlessBegun = true })).HasStayed);
        Assert.False((await leaver.Player.Ask(new LeaveTable { GameId = leaver.GameId })).HasStayed);
        await server.Ask(static running => running.Database.Execute($"ALTER TABLE hidden RENAME TO open_bet"));
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(30));
        while (await server.Ask(running => running.Floor.IsComingBack(leaver.GameId))) await server.Pause(0.01);
        Assert.Equal([other.Player.Id], await server.Ask(running => running.Floor.Find(leaver.GameId)!.Seats.PlayerIds.ToArray()));
        Assert.Equal(50_000, await BankOf(leaver));
    }

    /// <summary>The maintenance is already over, but the table still closes after the running hand.</summary>
    [Fact]
    public async Task Nobody_new_gets_a_seat_at_a_table_that_is_about_to_close()
    {
        using var table = await Sit();
        await table.NextTurn();
        foreach (var isOn in (string[])["true", "false"]) await server.Switch($$"""{"switch":"maintenance","on":{{isOn}},"saloonId":1001}""");
        using var late = await server.NewGuest();
        var game = table.Players[0].GameId;
        Assert.Equal(810, (await late.Ask("poker/play-game", new() { ["id"] = $"{game}", ["buyin"] = 5_000 })).Int("messageCode"));
        Assert.NotEqual(game, (await late.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 5_000 })).Int("id"));
    }

    [Fact]
    public async Task A_table_that_can_not_be_set_up_again_ends_and_keeps_no_other_from_going_on()
    {
        using var guest = await server.NewGuest();
        using var other = await server.NewGuest();
        await server.Ask(all =>
        {
            // No table has a seat 99, so the first of these two tables can't be set up.
            foreach (var (table, seat, player) in new[] { (77, 99, guest.Id), (78, 1, other.Id) })
            {
                all.Database.Execute($"INSERT INTO poker_table (id, saloon, is_private) VALUES ({table}, 1001, 0)");
                all.Database.Execute($"INSERT INTO seat (table_id, number, account, chips, buy_in, brought) VALUES ({table}, {seat}, {player}, 700, 700, 700)");
            }
            all.Floor.Restore();
            return 0;
        });
        Assert.Equal((50_700, 50_000), await server.Ask(all => (all.Purse.Of(guest.Id).Chips, all.Purse.Of(other.Id).Chips)));
        using var again = new TablePlayer(server.Address, other);
        Assert.Equal(700, (await again.Sit(78)).playerData.Single().UserChips);
    }

    [Fact]
    public async Task Hidden_cards_are_never_sent_to_other_players()
    {
        using var table = await Sit();
        for (var hand = 0; hand < 20; hand++)
        {
            var start = table.Players.Select(player => player.Received.Count).ToArray();
            await table.PlayHand();
            PokerCardsData DealTo(int i) => SocketRecord.Read<PokerCardsData>(
                table.Players[i].Received.Skip(start[i]).Last(m => m.Command == TableCommands.ON_DEAL_PLAYER_CARDS).Payload);
            for (var i = 0; i < 2; i++)
            {
                var before = table.Players[i].Received.Skip(start[i]).TakeWhile(m => m.Command != TableCommands.ON_PLAYER_CARDS_REVEALED);
                var seen = string.Concat(before.Select(m => m.Payload.ToJson()));
                foreach (var card in DealTo(i).cards) Assert.Contains(Sent(card), seen);
                foreach (var card in DealTo(1 - i).cards) Assert.DoesNotContain(Sent(card), seen);
            }
        }

        static string Sent(PokerCardData card) => $$"""{"suit":{{(int)card.Suit - 1}},"value":{{(int)card.Value - 1}}}""";
    }

    private async Task<Duel> Sit(int seconds = 60, long buyIn = 10_000) => new(await server.Seat([0, 1], buyIn, seconds));

    /// <summary>Lets seat 1 lose everything in the next hand.</summary>
    private async Task Bust(Duel table)
    {
        await server.UntilPlaying(table.Players[0].GameId);
        await server.Switch($$"""
            {"switch":"hand","gameId":{{table.Players[0].GameId}},"button":0,"stacks":[5000,100],"cards":"2c As 7d Ah Kd Qc 3c 4d 9s"}
            """);
        await table.PlayHand();
        await table.PlayHand();
    }

    private static async Task<long> BankOf(TablePlayer player) =>
        (await player.Player.Ask("heartbeat/heartbeat")).Member("bank").Long("chips");

    private static async Task<IEnumerable<JsonElement>> Tables(TablePlayer player) =>
        (await player.Player.Ask("config/get-game-data")).Objects("userMultiPlayerRoomInfo");

    private static async Task<(int, string)> Rejoin(TablePlayer player)
    {
        var answer = await player.Player.Ask("poker/play-game", new() { ["id"] = $"{player.GameId}", ["buyin"] = -1 });
        return (answer.Int("messageCode"), answer.Text("languageKey"));
    }
}
