using Quillfern.Protocol.FreeBonus;
using Quillfern.Protocol.Http;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.FreeBonus;

public sealed class FreeBonusTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Theory]
    [InlineData(0, 4, 10_000, 0)]
    [InlineData(1, 8, 0, 14)]
    public async Task Each_bonus_pays_by_level_once_in_its_time(int channel, int hours, long chips, long money)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":2,"chips":1000,"gold":100}""");
        var first = await Collect(player, channel);
        Assert.Equal((true, chips, money), (first.RewardClaimed, first.CollectedBonus.Chips, first.CollectedBonus.Gold));
        Assert.Equal((1_000 + chips, 100 + money), await Owned(player));

        await Forward(hours * 3600 - 60);
        var early = await Collect(player, channel);
        Assert.Equal((false, channel, first.EndTime), (early.RewardClaimed, early.Channel, early.EndTime));
        Assert.Equal((1_000 + chips, 100 + money), await Owned(player));

        await Forward(60);
        Assert.True((await Collect(player, channel)).RewardClaimed);
        Assert.Equal((1_000 + 2 * chips, 100 + 2 * money), await Owned(player));
    }

    /// <summary>Each rank from the second on adds 5 percent.</summary>
    [Fact]
    public async Task A_rank_raises_what_is_paid()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":5,"chips":0,"gold":0}""");
        await server.Switch($$"""{"switch":"league","userId":{{player.Id}},"leagueIndex":3,"rankIndex":1,"points":10}""");
        foreach (var channel in (int[])[0, 1]) await Collect(player, channel);
        Assert.Equal((37_500, 30), await Owned(player));
    }

    private Task Forward(int seconds) => server.Switch($$"""{"switch":"clock","forwardSeconds":{{seconds}}}""");

    private async Task<(long Chips, long Money)> Owned(HttpPlayer player) =>
        await server.Ask(game => game.Purse.Of(player.Id)) is var balance ? (balance.Chips, balance.BoardMoney) : default;

    private static async Task<CollectBonusData> Collect(HttpPlayer player, int channel) =>
        HttpRecord.Read<CollectBonusData>(await player.Ask("BonusCollect/collect-bonus", new() { ["channel"] = channel }));
}
