using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Leagues;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tests.Leagues;

public class LeagueTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_hand_counts_towards_each_players_first_rank_and_everybody_sees_that_rank()
    {
        using var table = await Sit();
        var (own, other) = (table.Players[0], table.Players[1]);
        await Place(own, """ "handsPlayed":9 """);
        await table.PlayHand();

        var counted = await Own(own);
        Assert.Equal((10, 1, new LeaguePlace(0, 0), own.Seat), (counted.totalHandsPlayed, counted.addedHandsPlayed, counted.Place, counted.playerSeatIndex));
        var others = await Own(other);
        Assert.Equal((1, 1, LeaguePlace.Unranked), (others.totalHandsPlayed, others.addedHandsPlayed, others.Place));
        var seen = SocketRecord.Read<PlayersLeagueData>((await other.Wait(LeagueCommands.ON_PLAYERS_MOVED)).Payload).Data.Single();
        Assert.Equal((own.Player.Id, new LeaguePlace(0, 0)), (seen.userId, seen.Place));

        using var late = new TablePlayer(server.Address, await server.NewGuest());
        var join = await late.Player.Ask("poker/play-game", new() { ["id"] = $"{own.GameId}", ["buyin"] = 10_000 });
        var room = await late.Sit(join.Int("id"));
        Assert.Equal(new LeaguePlace(0, 0), room.playerData.Single(player => player.UserID == own.Player.Id).League);
    }

    [Fact]
    public async Task League_points_lead_to_the_next_rank_and_a_week_without_play_leads_back()
    {
        using var table = await Sit();
        var (winner, loser) = (table.Players[0], table.Players[1]);
        await server.Switch($$"""{"switch":"hand","gameId":{{winner.GameId}},"button":0,"cards":"2c As 7d Ah Kd Qc 3c 4d 9s"}""");
        // The prepared cards are for the next hand, so the running one is played first.
        await table.PlayHand();
        foreach (var player in table.Players)
        {
            await Own(player);
            await Place(player, $""" "leagueIndex":1,"points":{Ladder.Needed(3) - 1} """);
        }
        await table.PlayHand();
        var (won, lost) = (await Own(winner), await Own(loser));
        Assert.Equal((10, new LeaguePlace(1, 1), 9), (won.addedLeaguePoints, won.Place, won.totalLeaguePoints));
        Assert.Equal((2, new LeaguePlace(1, 1), 1), (lost.addedLeaguePoints, lost.Place, lost.totalLeaguePoints));

        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{Standing.WEEK + 5}}}""");
        var fallen = (await winner.Player.Ask("user/get-league")).Member("league");
        Assert.Equal(
            (1, 0, Ladder.Checkpoint(3), 1), (fallen.Int("leagueIndex"), fallen.Int("rankIndex"), fallen.Long("points"), fallen.Int("numConsDemotions")));
        var known = (await winner.Player.Ask("config/get-game-data")).Member("user").Member("league");
        Assert.Equal(fallen.Long("demotionTime"), known.Long("demotionTime"));
    }

    [Fact]
    public async Task Everybody_at_the_table_sees_a_fall_as_soon_as_the_players_game_learns_of_it()
    {
        using var table = await Sit();
        var (fallen, other) = (table.Players[0], table.Players[1]);
        await Place(fallen, """ "leagueIndex":1,"points":3 """);
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{Standing.WEEK + 5}}}""");
        await fallen.Player.Ask("user/get-league");
        var seen = SocketRecord.Read<PlayersLeagueData>((await other.Wait(LeagueCommands.ON_PLAYERS_MOVED)).Payload).Data.Single();
        Assert.Equal((fallen.Seat, fallen.Player.Id, new LeaguePlace(0, 2)), (seen.playerSeatIndex, seen.userId, seen.Place));
    }

    [Fact]
    public async Task A_villager_who_climbs_while_they_sit_at_a_table_turns_their_shield_there()
    {
        await server.Switch("""{"switch":"bots","perTable":7}""");
        using var table = (await server.Seat([0]))[0];
        var (message, days) = (await table.NextCall(), 0);
        for (; message.Command != LeagueCommands.ON_PLAYERS_MOVED; message = await table.NextCall())
        {
            if (message.Command == TableCommands.ON_TURN_START && message.Payload.Int("index") == table.Seat) await table.Act(PokerPlayer.Action.FOLD);
            if (message.Command != TableCommands.ON_DEVIDE_WINNINGS) continue;
            // Some villagers climb by only one rank a week.
            Assert.InRange(++days, 1, 8);
            await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        }
        Assert.All(SocketRecord.Read<PlayersLeagueData>(message.Payload).Data, static moved => Assert.NotNull(Villager.Find(moved.userId)));
        await server.Switch("""{"switch":"bots","perTable":0}""");
    }

    [Theory]
    [InlineData(-18)]
    [InlineData(500)]
    public async Task A_clock_that_is_wrong_for_a_moment_takes_no_rank_and_no_week(int weeks)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"league","userId":{{player.Id}},"leagueIndex":2,"rankIndex":1,"points":70}""");
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{Standing.WEEK / 7}}}""");
        var before = await Told();
        foreach (var way in (int[])[weeks, -weeks])
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{way * Standing.WEEK}}}""");
            await player.Ask("config/get-game-data");
        }
        Assert.Equal(before, await Told());

        async Task<string> Told() => (await player.Ask("user/get-league")).Member("league").GetRawText();
    }

    [Fact]
    public async Task A_rank_won_while_the_clock_was_some_hours_ahead_stays_with_all_points_won_since()
    {
        using var player = await server.NewGuest();
        await Stand(rank: 1, points: 70);
        await Move(hours: 3);
        await Stand(rank: 2, points: 5);
        await Move(hours: -3);
        Assert.Equal((2, 5), await Told());
        await Stand(rank: 2, points: 40);
        await Move(hours: 4);
        Assert.Equal((2, 40), await Told());

        Task Stand(int rank, int points) =>
            server.Switch($$"""{"switch":"league","userId":{{player.Id}},"leagueIndex":2,"rankIndex":{{rank}},"points":{{points}}}""");

        Task Move(int hours) => server.Switch($$"""{"switch":"clock","forwardSeconds":{{hours * 3_600}}}""");

        async Task<(int, long)> Told() => (await player.Ask("user/get-league")).Member("league") is var league
            ? (league.Int("rankIndex"), league.Long("points")) : default;
    }

    /// <summary>The game shows bonuses before the server pays them, so a rounding error would be visible.</summary>
    [Fact]
    public void The_factors_of_a_ranks_perks_are_the_same_on_both_sides() => Assert.All(Perks.All, static perks =>
        Assert.Equal(FactorsOf(perks), FactorsOf(HttpRecord.Read<LeagueOverrideData>(JsonText.Parse(JsonText.Print(perks.ToJson()))))));

    private static (float Vault, float Board, float Bonus) FactorsOf(LeagueOverrideData perks) =>
        (perks.general.vaultMultiplier, perks.general.boardwalkRollChipsMultiplier, perks.general.bonusCollectChipsMultiplier);

    private async Task<Duel> Sit() => new(await server.Seat([0, 1]));

    private Task Place(TablePlayer player, string place) => server.Switch($$"""{"switch":"league","userId":{{player.Player.Id}},{{place}}}""");

    private static async Task<LeagueUpdateDataSFS> Own(TablePlayer player) =>
        SocketRecord.Read<LeagueUpdateDataSFS>((await player.Wait(LeagueCommands.ON_PLAYER_UPDATED)).Payload);
}
