using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Items;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Boosters;

public sealed class BoosterTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Experience_counts_twice_until_the_time_is_over()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var (boosted, other) = (table.Players[0], table.Players[1]);
        await server.Switch($$"""{"switch":"give","userId":{{boosted.Player.Id}},"itemId":{{ItemIds.XP_BOOSTER}},"amount":2}""");
        Assert.True(await Use(boosted));
        Assert.True(await Use(boosted));
        Assert.False(await Use(boosted));

        // The running hand may have begun without the booster, so it isn't compared.
        await table.PlayHand();
        foreach (var player in table.Players) await Gained(player);
        await table.PlayHand();
        var (twice, once) = (await Gained(boosted), await Gained(other));
        Assert.Equal((2 * once.xpAdded, true, false), (twice.xpAdded, twice.doubler, once.doubler));

        // Two boosters last half an hour each.
        foreach (var (seconds, factor) in ((int, int)[])[(3000, 2), (605, 1)])
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{seconds}}}""");
            await table.PlayHand();
            Assert.Equal(factor * once.xpAdded, (await Gained(boosted)).xpAdded);
        }
    }

    [Fact]
    public async Task League_points_count_twice_for_anybody_who_has_used_a_booster()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        foreach (var player in table.Players) await server.Switch($$"""{"switch":"league","userId":{{player.Player.Id}},"leagueIndex":1,"points":1}""");
        await server.Switch($$"""{"switch":"give","userId":{{table.Players[0].Player.Id}},"itemId":{{ItemIds.LEAGUE_BOOSTER}}}""");
        Assert.True(await Use(table.Players[0], ItemIds.LEAGUE_BOOSTER));

        await table.PlayHand();
        var told = new List<int>();
        foreach (var player in table.Players)
            told.Add(SocketRecord.Read<LeagueUpdateDataSFS>((await player.Wait(LeagueCommands.ON_PLAYER_UPDATED)).Payload).addedLeaguePoints);
        Assert.Contains(told[0], new[] { 4, 20 });
        Assert.Contains(told[1], new[] { 2, 10 });
    }

    [Theory]
    [InlineData(ItemIds.COMMUNITY_BOOSTER)]
    [InlineData(ItemIds.LEAGUE_BOOSTER)]
    [InlineData(ItemIds.XP_BOOSTER, 30)]
    public async Task A_player_without_club_or_rank_or_at_the_highest_level_keeps_the_booster_for_it(int booster, int level = 1)
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var player = table.Players[0];
        await server.Switch($$"""{"switch":"account","userId":{{player.Player.Id}},"level":{{level}}}""");
        await server.Switch($$"""{"switch":"give","userId":{{player.Player.Id}},"itemId":{{booster}}}""");
        Assert.False(await Use(player, booster));
        Assert.Equal(1, await server.Ask(game => game.Features.Get<ItemsFeature>()!.AmountOf(player.Player.Id, booster)));
    }

    private static async Task<bool> Use(TablePlayer player, int item = ItemIds.XP_BOOSTER) =>
        (await player.Player.Ask("item/use-item", new() { ["itemIds"] = new JsonArray(item) })).Bool("result");

    private static async Task<XpData> Gained(TablePlayer player) => SocketRecord.Read<XpData>((await player.Wait(TableCommands.ON_XP_GAINED)).Payload);
}
