using Quillfern.Protocol.VillagePages;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.VillagePages;

public sealed class FirstLookTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task The_first_look_at_the_villages_pages_is_paid_once()
    {
        using var player = await server.NewGuest();
        var before = await Chips();
        foreach (var isPaid in (bool[])[true, false]) Assert.Equal(isPaid, (await player.Ask(new ClaimFreeCurrency())).Claimed);
        Assert.Equal(before + 10_000, await Chips());

        async Task<long> Chips() => (await server.Ask(game => game.Purse.Of(player.Id))).Chips;
    }
}
