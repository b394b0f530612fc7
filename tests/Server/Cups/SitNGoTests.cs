/*
 * Tests a cup from its entry fee to its prize, including failures of the database, restarts, a
 * wrong clock and tickets. CupTable.Begin seats a new guest among villagers and returns once the
 * fee is announced; PlayOneHand then decides the player's place in a single prepared hand, and
 * PlayToTheEnd reads messages until the result. Chips start from a guest's 50,000 less the buy-in,
 * unless a ticket pays. Places count from 0. The tests share one server, so the triggers, pauses
 * and maintenance are undone before a test ends.
 */
using System.Text.Json;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Cups;

public class SitNGoTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>
    /// The stacks add up to 37,500, five times 7,500, and fix the player's place. With 5,000,
    /// 25,000, 6,500, 500 and 500 the second seat's aces beat everybody in one hand. Those who go
    /// out together rank by their stacks, and as 6,500 is more than 5,000, the player gets place 2,
    /// behind two others.
    /// </summary>
    [Theory]
    [InlineData(0, 32_000, 240, new long[] { 35_500, 500, 500, 500, 500 })]
    [InlineData(1, 13_000, 120, new long[] { 10_000, 25_000, 1_000, 1_000, 500 })]
    [InlineData(2, 0, 60, new long[] { 5_000, 25_000, 6_500, 500, 500 })]
    [InlineData(4, 0, 60, new long[] { 500, 32_500, 1_500, 1_500, 1_500 })]
    public async Task Every_place_in_a_cup_gets_its_prize_once(int place, long prize, int xp, long[] stacks)
    {
        using var table = await CupTable.Begin(server);
        Assert.Equal(40_000, await table.Chips());

        await table.PlayOneHand(stacks, wins: place == 0);
        var result = await table.PlayToTheEnd();

        Assert.Equal((place, prize, 40_000 + prize), (result.place, result.prize, result.bank?.Chips));
        Assert.Equal(40_000 + prize, await table.Chips());
        Assert.Equal(xp, table.PlaceXp);
        // The result may have been lost on its way, so the server keeps it until the player says that they have left.
        Assert.Single((await table.Player.Ask("user/catch-up")).Array("userMultiPlayerRoomInfo"));
        // The leave request releases the kept result, so the next list of the player's rooms is
        // empty.
        await table.Player.Ask("poker/leave-game", new() { ["id"] = table.Line.GameId });
        Assert.Empty((await table.Player.Ask("config/get-game-data")).Array("userMultiPlayerRoomInfo"));
    }

    [Fact]
    public async Task A_player_who_leaves_a_cup_at_once_is_the_last_and_gains_no_experience()
    {
        using var table = await CupTable.Begin(server);
        await table.Line.Ask(TableRequest.LEAVE);
        var result = await table.PlayToTheEnd();
        Assert.Equal((4, 0, 40_000), (result.place, result.prize, result.bank?.Chips));
        Assert.Equal(0, (await server.Switch($$"""{"switch":"ledger","userId":{{table.Player.Id}}}"""))["xp"]!.GetValue<long>());
    }

    [Fact]
    public async Task A_prize_that_could_not_be_stored_is_not_announced()
    {
        using var table = await CupTable.Begin(server);
        // The database refuses the hand's experience, which is stored after the place.
        await server.Ask(static game => game.Database.Execute($"""
            CREATE TRIGGER no_room BEFORE UPDATE OF xp ON account WHEN new.xp - old.xp = 10 BEGIN SELECT raise(ABORT, 'There is no room.'); END
            """));
        await table.PlayOneHand([35_500, 500, 500, 500, 500], wins: true);
        // The failed write ends the line to the table, so reading on meets the end of the stream
        // before any result.
        await Assert.ThrowsAsync<EndOfStreamException>(table.PlayToTheEnd);
        // Dropped before the checks, since a failed check would otherwise leave the trigger in the
        // shared database.
        await server.Ask(static game => game.Database.Execute($"DROP TRIGGER no_room"));
        Assert.DoesNotContain(table.Line.Received, static told => told.Command == TournamentCommands.ON_PRIZE_BOOKED);
        // The place was stored before the experience failed, so the unchanged amount shows that
        // the prize was undone with it.
        Assert.Equal(40_000, await table.Chips());
    }

    [Fact]
    public async Task A_player_who_leaves_a_cup_while_the_disk_is_full_keeps_their_seat_until_it_can_be_stored()
    {
        using var table = await CupTable.Begin(server);
        await server.Ask(static game => game.Database.Execute($"""
            CREATE TRIGGER no_room BEFORE UPDATE OF place ON entrant BEGIN SELECT raise(ABORT, 'There is no room.'); END
            """));
        // The trigger refuses the update that stores the place, so this first attempt to leave
        // must not cost the seat.
        await table.Line.Ask(TableRequest.LEAVE);
        await Assert.ThrowsAsync<EndOfStreamException>(table.PlayToTheEnd);
        await server.Ask(static game => game.Database.Execute($"DROP TRIGGER no_room"));
        // 7,500 is the full starting stack, so the player has lost nothing. ComeBack replaces the
        // line that has ended, which the second LEAVE needs.
        Assert.Equal(7_500, (await table.ComeBack()).playerData.Single(seat => seat.UserID == table.Player.Id).UserChips);
        await table.Line.Ask(TableRequest.LEAVE);
        Assert.Equal(4, (await table.PlayToTheEnd()).place);
    }

    [Fact]
    public async Task A_player_who_has_ended_while_the_clock_ran_ahead_is_told_so_when_it_is_right_again()
    {
        // Once the clock is turned back, the end of this cup lies 100 days in the future. After
        // the restart the server must still deliver the result, although that time has not come
        // yet.
        await Forward(100);
        using var table = await EndWithoutHim();
        await Forward(-100);
        await server.Restart();
        await table.ComeBack();
        Assert.Equal(await table.Chips(), (await table.PlayToTheEnd()).bank?.Chips);

        Task Forward(int days) => server.Switch($$"""{"switch":"clock","forwardSeconds":{{days * 86_400}}}""");
    }

    [Fact]
    public async Task A_cup_does_not_wait_for_villagers_to_see_their_results_after_a_restart()
    {
        using var table = await CupTable.Begin(server);
        await table.PlayOneHand([35_500, 500, 500, 500, 500], wins: true);
        await table.PlayToTheEnd();
        await server.Restart();
        // The places are decided and the player has had the result, so the table must not come
        // back for the villagers alone.
        Assert.Null(await server.Ask(game => game.Floor.Find(table.Line.GameId)));
    }

    [Fact]
    public async Task A_cup_table_that_fails_after_each_start_does_not_block_its_players()
    {
        using var table = await EndWithoutHim();
        var ended = await server.Ask(static game => game.Database.Number($"SELECT max(ended_at) FROM entrant"));
        await SetEnd(long.MinValue / 100);
        await server.Restart();
        // Two such entries show that the table has failed again after being restored. The new
        // guest then shows that the server still serves others.
        await server.WaitForLog("has failed and is restored", 2);
        using var other = await server.NewGuest();
        // With the valid time back, the next attempt can succeed. The loop waits until the
        // player's seat is known again, since ComeBack needs the table.
        await SetEnd(ended);
        while (await server.Ask(game => game.Floor.SeatsOf(table.Player.Id).Count) == 0) await server.Pause(0.01);
        await table.ComeBack();
        await table.PlayToTheEnd();

        Task SetEnd(long at) => server.Ask(game => game.Database.Execute($"UPDATE entrant SET ended_at = {at} WHERE player = {table.Player.Id}"));
    }

    /// <summary>
    /// Returns a cup that has ended without its player: they have lost their connection, and then all their chips to the blinds.
    /// </summary>
    private async Task<CupTable> EndWithoutHim()
    {
        var table = await CupTable.Begin(server);
        // Closed without LEAVE, so the player keeps the seat and pays blinds until the chips are
        // gone. The line stays closed: callers use ComeBack before they read from the table.
        table.Line.Dispose();
        await server.Switch("""{"switch":"bots","break":false}""");
        // If the table itself is gone, ?. gives null and the loop ends as well. The clock moves in
        // steps of one second with a short pause, which lets the table act in between.
        while (await server.Ask(game => game.Floor.Find(table.Line.GameId)?.Seats.Of(table.Player.Id)) is not null)
        {
            await server.Switch("""{"switch":"clock","forwardSeconds":1}""");
            await server.Pause(0.01);
        }
        return table;
    }

    [Fact]
    public async Task A_cup_that_closes_during_its_countdown_does_not_begin()
    {
        await server.Switch("""{"switch":"bots","pauses":true}""");
        // Sit and not Begin, which would wait for an entry fee that this cancelled cup does not
        // take.
        using var table = await CupTable.Sit(server);
        await table.Line.Wait(TournamentCommands.ON_WAIT_START_STARTED);
        await server.Switch("""{"switch":"maintenance","on":true,"saloonId":2001}""");
        Assert.True(SocketRecord.Read<WaitStartEndedData>((await table.Line.Wait(TournamentCommands.ON_WAIT_START_ENDED)).Payload).cancelled);
        await table.Line.Wait(TableCommands.ON_ROOM_CLOSED);
        // Still the full 50,000: a countdown that is cancelled costs nothing.
        Assert.Equal(50_000, await table.Chips());
        await server.Switch("""{"switch":"maintenance","on":false,"saloonId":2001}""");
        await server.Switch("""{"switch":"bots","pauses":false}""");
    }

    [Fact]
    public async Task The_blinds_stay_for_three_minutes()
    {
        using var table = await CupTable.Begin(server);
        await server.Switch("""{"switch":"bots","break":false}""");
        // Once it is the player's turn, the table waits for them, so the jump of the clock below
        // meets a hand in progress.
        await table.Line.Wait(TableCommands.ON_TURN_START, turn => turn.Int("index") == table.Line.Seat);
        Assert.DoesNotContain(table.Line.Received, static told => told.Command == TournamentCommands.ON_BLINDS_RAISED);
        // The player's time for this turn is over, too, so the next hand begins.
        await server.Switch("""{"switch":"clock","forwardSeconds":180}""");
        Assert.Equal(1, SocketRecord.Read<RaiseBlindsData>((await table.Line.Wait(TournamentCommands.ON_BLINDS_RAISED)).Payload).blindLevel);
    }

    [Theory]
    [InlineData(2001, 10_000, ItemIds.SIT_N_GO_TICKET, 32_000)]
    [InlineData(3001, 2_000, ItemIds.SPIN_AND_PLAY_TICKET, 4_000)]
    public async Task A_ticket_pays_for_one_seat_in_place_of_chips(int saloon, long buyIn, int ticket, long prize)
    {
        // Twice the buy-in of 2,000 gives the prize of 4,000 in the second row; the first row
        // plays in another saloon.
        await server.Switch("""{"switch":"prize","saloonId":3001,"multi":2}""");
        using var table = await CupTable.Begin(server, saloon, buyIn, ticket);
        // The one ticket is spent and the player has no chips, so a second seat is refused.
        Assert.Equal(801, (await table.Player.Ask("poker/play-game", new() { ["locationId"] = saloon, ["buyin"] = buyIn })).Int("messageCode"));

        await table.PlayOneHand(saloon == 2001 ? [35_500, 500, 500, 500, 500] : [6_500, 500, 500], wins: true);
        // The player began with 0 chips, so the prize is the whole amount. A fee taken or returned
        // in chips would show here.
        Assert.Equal((prize, prize), ((await table.PlayToTheEnd()).bank?.Chips, await table.Chips()));
    }

    [Fact]
    public async Task The_last_ticket_is_promised_to_one_cup_and_the_others_say_what_they_cost()
    {
        // Without villagers neither cup can begin, so the ticket is promised but not yet spent
        // when the second request for it comes.
        await server.Switch("""{"switch":"bots","perTable":0,"break":true}""");
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.SIT_N_GO_TICKET}}}""");
        var promised = await Join(withTicket: true);
        Assert.Equal(831, (await Join(withTicket: true)).Int("messageCode"));
        var paid = await Join(withTicket: false);

        // Either cup may begin first.
        await server.Switch("""{"switch":"bots","perTable":8,"break":true}""");
        // In a fee of type item the value is the item's id, not an amount of chips.
        Assert.Equal([("chips", 10_000L), ("item", ItemIds.SIT_N_GO_TICKET)], [await FeeAt(paid), await FeeAt(promised)]);
        Assert.Equal(40_000, (await server.Ask(game => game.Purse.Of(player.Id))).Chips);

        Task<JsonElement> Join(bool withTicket) => player.Ask("poker/play-game", new() { ["locationId"] = 2001, ["buyin"] = 10_000, ["ticket"] = withTicket });

        async Task<(string, long)> FeeAt(JsonElement joined)
        {
            using var line = new TablePlayer(server.Address, player);
            await line.Sit(joined.Int("id"));
            var fee = SocketRecord.Read<SitNGoFeeData>((await line.Wait(TournamentCommands.ON_ENTRY_FEE)).Payload).fees.Single();
            return (fee.type, fee.value);
        }
    }

    [Theory]
    [InlineData(2001, 10_000, ItemIds.RINGS, new long[] { 35_500, 500, 500, 500, 500 })]
    [InlineData(3001, 2_000, ItemIds.RINGS + 2, new long[] { 6_500, 500, 500 })]
    [InlineData(2101, 10_000, ItemIds.RINGS + 3, new long[] { 63_500, 500, 500, 500, 500, 500, 500, 500, 500 })]
    public async Task The_tenth_cup_brings_one_ring_and_no_second(int saloon, long buyIn, int ring, long[] stacks)
    {
        await server.Switch("""{"switch":"event","kind":"pokerParty","startsIn":0,"seconds":600}""");
        using var table = await CupTable.Begin(server, saloon, buyIn);
        // Nine wins are set beforehand, so the cup played here is the tenth, and a claim before
        // its end is refused.
        await server.Switch($$"""{"switch":"cups","userId":{{table.Player.Id}},"ring":{{ring}},"won":9}""");
        var way = (await table.Player.Ask("config/get-game-data")).Objects("achievementList").Select(HttpRecord.Read<AchievementData>)
            .Single(way => way.Locations.Contains(saloon));
        var claim = new ClaimAchievement { AchievementId = way.AchievementId };
        Assert.Equal(ClaimAchievement.REFUSED, (await table.Player.Ask(claim.Path, new() { ["achievementId"] = way.AchievementId })).Int("messageCode"));

        await table.PlayOneHand(stacks, wins: true);
        Assert.True((await table.PlayToTheEnd()).badgeProgressionMade);

        var fetched = await table.Player.Ask(claim);
        // Claiming does not reset the count: the next ring shows 10 of 20 cups.
        Assert.Equal((ring, 10, 20), (fetched.Rewards.Single().Value, fetched.NextAchievement!.Progress, fetched.NextAchievement.Levels.Single().Target));
        Assert.Equal(ClaimAchievement.REFUSED, (await table.Player.Ask(claim.Path, new() { ["achievementId"] = way.AchievementId })).Int("messageCode"));
        Assert.Equal(1, (await server.Switch($$"""{"switch":"ledger","userId":{{table.Player.Id}}}"""))["items"]![$"{ring}"]!.GetValue<long>());
    }

    [Fact]
    public async Task The_third_cup_at_the_little_acorn_brings_one_ticket_which_pays_at_any_level()
    {
        await server.Switch("""{"switch":"event","kind":"ticketCup","startsIn":0,"seconds":600}""");
        using var table = await CupTable.Begin(server, 2011, 8_000);
        // Two wins and this cup make three, and the next ticket is due at six.
        await server.Switch($$"""{"switch":"cups","userId":{{table.Player.Id}},"ring":{{ItemIds.ACORN_TICKET}},"won":2}""");
        await table.PlayOneHand([35_500, 500, 500, 500, 500], wins: true);
        Assert.True((await table.PlayToTheEnd()).badgeProgressionMade);

        var way = (await table.Player.Ask("config/get-game-data")).Objects("achievementList").Select(HttpRecord.Read<AchievementData>)
            .Single(static way => way.Locations.Contains(2011));
        var fetched = await table.Player.Ask(new ClaimAchievement { AchievementId = way.AchievementId });
        Assert.Equal((ItemIds.ACORN_TICKET, 6), (fetched.Rewards.Single().Value, fetched.NextAchievement!.Levels.Single().Target));
        Assert.Equal(
            ClaimAchievement.REFUSED, (await table.Player.Ask("achievement/claim-achievement", new() { ["achievementId"] = way.AchievementId })).Int("messageCode"));

        // At level 1 and without chips, the ticket is the one means to pay. A table number of at
        // least 1 means that the seat was granted.
        await server.Switch($$"""{"switch":"account","userId":{{table.Player.Id}},"level":1,"chips":0}""");
        Assert.InRange(await table.Ask(new() { ["locationId"] = 2002, ["buyin"] = 50_000, ["ticket"] = true }), 1, int.MaxValue);
    }

    [Fact]
    public async Task The_party_has_three_rings_one_after_the_other()
    {
        using var player = await server.NewGuest();
        // 40 cups at ten for a ring allow four claims, which run through the three rings and begin
        // again with the first.
        await server.Switch($$"""{"switch":"cups","userId":{{player.Id}},"ring":{{ItemIds.RINGS + 3}},"won":40}""");
        var way = (await player.Ask("config/get-game-data")).Objects("achievementList").Select(HttpRecord.Read<AchievementData>)
            .Single(static way => way.Locations.Contains(2101));
        var won = new List<int>();
        for (var i = 0; i < 4; i++) won.Add((int)(await player.Ask(new ClaimAchievement { AchievementId = way.AchievementId })).Rewards.Single().Value);
        Assert.Equal([ItemIds.RINGS + 3, ItemIds.RINGS + 4, ItemIds.RINGS + 5, ItemIds.RINGS + 3], won);
        var data = await player.Ask("config/get-game-data");
        Assert.Equal(4, data.Member("gameStats").Int("achievementsCompleted"));
        Assert.Equal(data.Member("bank").Long("chips"), data.Member("user").Long("chips"));
    }
}
