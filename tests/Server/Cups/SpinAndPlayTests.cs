using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Cups;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Cups;

public class SpinAndPlayTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Theory]
    [InlineData(2_000, 240, 0, 240, new long[] { 6_500, 500, 500 })]
    [InlineData(50_000, 2, 0, 480, new long[] { 6_500, 500, 500 })]
    [InlineData(10_000, 5, 1, 120, new long[] { 2_500, 4_500, 500 })]
    [InlineData(10_000, 5, 2, 60, new long[] { 500, 4_500, 2_500 })]
    public async Task The_winner_takes_what_the_wheel_has_drawn_and_nobody_else_is_paid(long buyIn, long multiple, int place, int xp, long[] stacks)
    {
        await server.Switch($$"""{"switch":"prize","saloonId":3001,"multi":{{multiple}}}""");
        using var table = await CupTable.Begin(server, 3001, buyIn);
        var spin = SocketRecord.Read<SpinAndPlaySpinData>((await table.Line.Wait(TournamentCommands.ON_SPIN_AND_PLAY_SPIN)).Payload);
        Assert.Equal((buyIn * multiple, 1), (spin.prize, spin.prizes.Count(slice => slice.prize == spin.prize)));
        Assert.Equal(50_000 - buyIn, await table.Chips());

        await table.PlayOneHand(stacks, wins: place == 0);
        var result = await table.PlayToTheEnd();

        var prize = place == 0 ? buyIn * multiple : 0;
        Assert.Equal((place, prize, 50_000 - buyIn + prize), (result.place, result.prize, result.bank?.Chips));
        Assert.Equal(result.bank?.Chips, await table.Chips());
        Assert.Equal(xp, table.PlaceXp);
    }

    /// <param name="ticket">What a win brings in addition to its prize, in chips.</param>
    [Theory]
    [InlineData(3001, 0)]
    [InlineData(3002, 0)]
    [InlineData(3003, 10_000 / 3.0)]
    public async Task Each_wheel_pays_back_95_percent(int saloon, double ticket)
    {
        var wheel = (SpinAndPlayKind)(await server.Ask(game => game.Floor.Catalogue.Find(saloon)))!;
        Assert.Equal(1_000_000, wheel.Slices.Sum(static slice => slice.Chance));
        var prize = wheel.MinBuyIn * wheel.Slices.Sum(static slice => slice.Multiple * slice.Chance / 1_000_000.0);
        Assert.InRange((prize + ticket) / (wheel.MinBuyIn * wheel.SeatCount), 0.94, 0.96);
    }

    [Fact]
    public async Task Wins_at_the_starlight_wheel_count_for_the_ring_of_the_merry_wheel()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"cups","userId":{{player.Id}},"ring":{{ItemIds.RINGS + 2}},"won":11}""");
        var way = (await player.Ask("config/get-game-data")).Objects("achievementList").Select(HttpRecord.Read<AchievementData>)
            .Single(static way => way.Locations.Contains(3002));
        var next = (await player.Ask(new ClaimAchievement { AchievementId = way.AchievementId })).NextAchievement!;
        Assert.Equal([3001, 3002], next.Locations);
        Assert.Equal(11, next.Progress);
    }

    [Fact]
    public async Task The_blinds_count_from_the_first_hand_and_not_from_the_wheel()
    {
        await server.Switch("""{"switch":"bots","pauses":true}""");
        using var table = await CupTable.Begin(server, 3001, 2_000);
        await table.Line.Wait(TournamentCommands.ON_SPIN_AND_PLAY_SPIN);
        // No hand begins before the clock has been moved, however slow the machine is.
        await server.Switch("""{"switch":"clock","forwardSeconds":60}""");
        await server.Switch("""{"switch":"bots","break":false}""");
        await table.Line.Wait(TableCommands.ON_NEWHAND_STARTED);
        Assert.InRange((await table.ComeBack()).blindsRiseIn, 90, 120);
        await server.Switch("""{"switch":"bots","pauses":false}""");
    }

    [Fact]
    public async Task Nobody_posts_the_big_blind_twice_in_a_row_when_the_button_is_knocked_out()
    {
        using var table = await CupTable.Begin(server, 3001, 2_000);
        // The player posts the big blind. The villager on the button goes all in and loses.
        await server.Switch($$"""
            {"switch":"hand","gameId":{{table.Line.GameId}},"button":1,"stacks":[4500,500,2500],"cards":"2c Ac 7d 3d Ad 8h 9c 9s Js Qs 4h","moves":[[1,
             4,500],[2,5,0]]}
            """);
        await server.Switch("""{"switch":"bots","break":false}""");
        await table.Line.Wait(TableCommands.ON_TURN_START, turn => turn.Int("index") == table.Line.Seat);
        await server.Switch("""{"switch":"bots","break":true}""");
        await table.Line.Act(PokerPlayer.Action.CALL);
        await table.Line.Wait(TableCommands.ON_DEVIDE_WINNINGS);

        await server.Restart();
        await table.ComeBack();
        await server.Switch("""{"switch":"bots","break":false}""");
        var bigBlind = await table.Line.Wait(TableCommands.ON_MOVE, static move => move.Int("type") == (int)PokerPlayer.Action.BIGBLIND);
        Assert.Equal(2, bigBlind.Payload.Int("index"));
    }

    /// <summary>If all players are away, they would fold every hand for ever. So the player with the fewest chips is knocked out.</summary>
    [Fact]
    public async Task A_cup_that_everybody_has_left_is_won_by_the_player_with_the_most_chips()
    {
        await server.Switch("""{"switch":"bots","perTable":0,"break":false}""");
        await server.Switch("""{"switch":"table","saloonId":3001,"userDecisionTime":1}""");
        await server.Switch("""{"switch":"prize","saloonId":3001,"multi":3}""");
        var (lines, game) = (new List<TablePlayer>(), 0);
        for (var i = 0; i < 3; i++)
        {
            var player = await server.NewGuest();
            // No cup brings enough experience to complete this level, so no new level changes the player's chips.
            await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":28}""");
            game = (await player.Ask("poker/play-game", i == 0
                ? new() { ["locationId"] = 3001, ["buyin"] = 2_000 } : new() { ["id"] = $"{game}", ["buyin"] = 2_000 })).Int("id");
            lines.Add(new(server.Address, player));
            await lines[i].Sit(game);
        }
        await server.UntilPlaying(game);
        foreach (var line in lines) line.Dispose();
        long[] owned = [];
        for (var left = 6000; left > 0 && owned.Sum() < 150_000; left--)
        {
            await server.Switch("""{"switch":"clock","forwardSeconds":1}""");
            await server.Pause(0.01);
            owned = await server.Ask(running => lines.Select(line => running.Purse.Of(line.Player.Id).Chips).Order().ToArray());
        }
        Assert.Equal([48_000, 48_000, 54_000], owned);
        await server.Switch("""{"switch":"table","saloonId":3001,"userDecisionTime":15}""");
    }

    [Fact]
    public async Task Players_share_a_wheel_only_if_they_have_paid_the_same()
    {
        await server.Switch("""{"switch":"bots","perTable":0,"break":true}""");
        using var first = await server.NewGuest();
        using var second = await server.NewGuest();
        using var third = await server.NewGuest();
        var games = new List<int>();
        foreach (var (player, buyIn) in new[] { (first, 2_000), (second, 10_000), (third, 2_000) })
            games.Add((await player.Ask("poker/play-game", new() { ["locationId"] = 3001, ["buyin"] = buyIn })).Int("id"));
        Assert.Equal((games[0], true), (games[2], games[0] != games[1]));
        Assert.Equal(803, (await first.Ask("poker/play-game", new() { ["locationId"] = 3001, ["buyin"] = 3_000 })).Int("messageCode"));
        // The players leave, since the next test's cup would wait for them.
        foreach (var (player, game) in new[] { first, second, third }.Zip(games)) await player.Ask(new LeaveTable { GameId = game });
    }
}
