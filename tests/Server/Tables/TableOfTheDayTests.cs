using System.Text.Json;
using Quillfern.Players;
using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Tables;

public sealed class TableOfTheDayTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Experience_counts_twice_at_the_table_of_the_day()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var player = table.Players[0];
        await table.PlayHand();
        var usual = await Gained(player);

        await server.Switch("""{"switch":"tableOfTheDay","saloonId":1001,"seconds":3600}""");
        // The running hand may have begun without the bonus, so it isn't compared.
        await table.PlayHand();
        await Gained(player);
        await table.PlayHand();
        Assert.Equal(2 * usual, await Gained(player));
        var told = JsonElement.Parse((await player.Player.Ask("config/get-config")).Member("dataPairList").Text(TableBoost.DATA_PAIR));
        var boost = HttpRecord.Read<TableBoost>(Assert.Single(told.EnumerateArray()));
        Assert.Equal((TableBoost.EXPERIENCE, 1001, 3600), (boost.Type, boost.TournamentId, boost.EndTime - boost.StartTime));

        await server.Switch("""{"switch":"clock","forwardSeconds":3605}""");
        await table.PlayHand();
        Assert.Equal(usual, await Gained(player));
    }

    private static async Task<int> Gained(TablePlayer player) => new XpData((await player.Wait(TableCommands.ON_XP_GAINED)).Payload).xpAdded;
}
