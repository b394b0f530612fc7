using System.Text.Json.Nodes;
using Quillfern.Players;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Tables;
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
        Assert.True(await Use(boosted.Player));
        Assert.True(await Use(boosted.Player));
        Assert.False(await Use(boosted.Player));

        // The hand before may have begun without it.
        await table.PlayHand();
        foreach (var player in table.Players) await Gained(player);
        await table.PlayHand();
        var (twice, once) = (await Gained(boosted), await Gained(other));
        Assert.Equal((2 * once.xpAdded, true, false), (twice.xpAdded, twice.doubler, once.doubler));

        await server.Switch("""{"switch":"clock","forwardSeconds":3605}""");
        await table.PlayHand();
        Assert.Equal(once.xpAdded, (await Gained(boosted)).xpAdded);
    }

    private static async Task<bool> Use(HttpPlayer player) => (await player.Ask("item/use-item", new() { ["itemIds"] = new JsonArray(ItemIds.XP_BOOSTER) })).Bool("result");

    private static async Task<XpData> Gained(TablePlayer player) => new((await player.Wait(TableCommands.ON_XP_GAINED)).Payload);
}
