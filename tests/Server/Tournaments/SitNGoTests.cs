using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Tournaments;

public class SitNGoTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Theory]
    [InlineData(0, 32_000, 240, new long[] { 7_100, 100, 100, 100, 100 })]
    [InlineData(1, 13_000, 120, new long[] { 2_000, 5_000, 200, 200, 100 })]
    [InlineData(2, 0, 60, new long[] { 1_000, 5_000, 1_300, 100, 100 })]
    [InlineData(4, 0, 60, new long[] { 100, 6_500, 300, 300, 300 })]
    public async Task Every_place_is_paid_what_it_is_worth_and_no_more(int place, long prize, int xp, long[] stacks)
    {
        using var table = await CupTable.Begin(server);
        Assert.Equal(40_000, await table.Chips());

        await table.PlayOneHand(stacks, wins: place == 0);
        var result = await table.PlayToTheEnd();

        Assert.Equal((place, prize, 40_000 + prize), (result.place, result.prize, result.bank?.Chips));
        Assert.Equal(40_000 + prize, await table.Chips());
        Assert.Equal(xp, table.Line.Received.Select(static message => message.Command == TableCommands.ON_XP_GAINED ? new XpData(message.Payload) : new()).Single(static gain => gain.xpForPlacement).xpAdded);
        Assert.Empty((await table.Player.Ask("config/get-game-data")).Array("userMultiPlayerRoomInfo"));
    }
}
