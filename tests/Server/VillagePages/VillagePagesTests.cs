using Quillfern.Protocol.Http;
using Quillfern.Protocol.VillagePages;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.VillagePages;

public sealed class VillagePagesTests(ServerFixture server) : IClassFixture<ServerFixture>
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

    [Fact]
    public async Task The_weeks_page_names_the_game_of_a_mania()
    {
        using var player = await server.NewGuest();
        await server.Switch("""{"switch":"event","kind":"mania","startsIn":3600,"seconds":3600,"game":"BLACKJACK"}""");
        var address = (await player.Ask("config/get-config")).Member("dataPairList").Text("URL_PAGE_WEEK");
        using var browser = new Browser();
        Assert.Contains("<h2>Blackjack mania</h2>", await browser.Http.GetStringAsync(address), StringComparison.Ordinal);
    }
}
