using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Leagues;

public class ChallengeTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private const int TWO_DAYS = 2 * 86_400;

    [Fact]
    public async Task A_hand_fills_the_chest_which_pays_once_and_makes_room_for_the_next()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var player = table.Players[0];
        await Place(player.Player, 198);
        await table.PlayHand();
        var told = SocketRecord.Read<LeagueUpdateDataSFS>((await player.Wait(LeagueCommands.ON_PLAYER_UPDATED)).Payload).challengeProgress;
        Assert.Equal((200, 200, 0, ItemIds.LEAGUE_CHESTS), (told.pointsAchieved, told.pointsNeeded, told.leagueIndex, told.itemId));

        var before = await Ledger(player.Player);
        var opened = await Claim(player.Player);
        var after = await Ledger(player.Player);
        Assert.Equal(ItemIds.LEAGUE_CHESTS, opened.ClaimedItemId);
        Assert.NotEmpty(opened.Rewards!);
        Assert.Equal(opened.Rewards!.Where(static prize => prize.Type == "chips")
            .Sum(static prize => prize.Value), (long)after["chips"]! - (long)before["chips"]!);
        Assert.Equal(0, opened.Challenge!.pointsAchieved);

        var again = await Claim(player.Player);
        Assert.Null(again.Rewards);
        Assert.Equal(after.ToJsonString(), (await Ledger(player.Player)).ToJsonString());
    }

    [Fact]
    public async Task An_unopened_league_chest_moves_to_the_players_belongings()
    {
        var player = await server.NewGuest();
        await Place(player, 250);
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{TWO_DAYS + 5}}}""");
        var next = HttpRecord.Read<LeagueChallengeProgress>(await player.Ask(new GetLeagueChallengeProgress().Path)).Challenge!;
        Assert.Equal((0, 200), (next.pointsAchieved, next.pointsNeeded));
        Assert.Equal(1, (long)(await Ledger(player))["items"]![$"{ItemIds.LEAGUE_CHESTS}"]!);
    }

    [Fact]
    public async Task A_full_chest_whose_time_has_just_run_out_is_opened_and_not_kept_as_well()
    {
        var player = await server.NewGuest();
        await Place(player, 250);
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{TWO_DAYS + 5}}}""");
        var opened = await Claim(player);
        Assert.NotEmpty(opened.Rewards!);
        Assert.Equal((ItemIds.LEAGUE_CHESTS, 0), (opened.ClaimedItemId, opened.Challenge!.pointsAchieved));
        Assert.Null((await Claim(player)).Rewards);
        Assert.Equal(0, (long?)(await Ledger(player))["items"]?[$"{ItemIds.LEAGUE_CHESTS}"] ?? 0);
    }

    [Fact]
    public async Task Nobody_has_a_chest_before_their_first_rank()
    {
        var player = await server.NewGuest();
        Assert.Null(HttpRecord.Read<LeagueChallengeProgress>(await player.Ask(new GetLeagueChallengeProgress().Path)).Challenge);
        Assert.Null((await Claim(player)).Rewards);
    }

    [Fact]
    public async Task A_player_who_has_lost_their_rank_opens_their_last_chest_and_gets_no_other()
    {
        var player = await server.NewGuest();
        await Place(player, 250);
        await server.Switch($$"""{"switch":"league","userId":{{player.Id}},"leagueIndex":0,"rankIndex":1,"points":0,"handsPlayed":0}""");
        var opened = await Claim(player);
        Assert.NotEmpty(opened.Rewards!);
        Assert.Null(opened.Challenge);
        Assert.Null(HttpRecord.Read<LeagueChallengeProgress>(await player.Ask(new GetLeagueChallengeProgress().Path)).Challenge);
    }

    private static async Task<LeagueChallengeChestClaimed> Claim(HttpPlayer player) =>
        HttpRecord.Read<LeagueChallengeChestClaimed>(await player.Ask(new ClaimLeagueChallengeChest().Path));

    private Task Place(HttpPlayer player, int chestPoints) =>
        server.Switch($$"""{"switch":"league","userId":{{player.Id}},"leagueIndex":0,"rankIndex":1,"points":10,"chestPoints":{{chestPoints}}}""");

    private Task<JsonObject> Ledger(HttpPlayer player) => server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}""");
}
