using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Http;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Cups;

public class UnlockTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_key_is_paid_once_and_opens_its_table_for_ever()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":100000,"gold":100}""");
        Assert.Equal(804, await Join(player));

        Assert.True((await player.Ask(new BuyUnlock { LocationId = 2002, UnlockPrice = 40 })).Result);
        Assert.False((await player.Ask(new BuyUnlock { LocationId = 2002, UnlockPrice = 40 })).Result);
        Assert.Equal(60, await Gold(player));
        Assert.Equal([2002], (await player.Ask("world/get-region-data")).Array("unlockedLocations").Select(static id => id.GetInt32()));
        Assert.Equal(0, await Join(player));
    }

    [Theory]
    [InlineData(2002, 30, 1, 100)] // another price than he has seen
    [InlineData(2002, 40, 1, 39)]
    [InlineData(2002, 40, 4, 100)] // open by his level
    [InlineData(2001, 0, 1, 100)]
    [InlineData(1002, 0, 1, 100)]
    public async Task A_refused_purchase_of_a_table_costs_nothing(int location, int price, int level, int gold)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":{{level}},"gold":{{gold}}}""");
        var answer = await player.Ask(new BuyUnlock { LocationId = location, UnlockPrice = price });
        Assert.Equal((false, 0), (answer.Result, answer.UnlockedLocations.Count));
        Assert.Equal(gold, await Gold(player));
    }

    private async Task<long> Gold(HttpPlayer player) => (await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))["gold"]!.GetValue<long>();

    private static async Task<int> Join(HttpPlayer player) =>
        (await player.Ask("poker/play-game", new() { ["locationId"] = 2002, ["buyin"] = 50_000 })).Int("messageCode");
}
