/*
 * Plays real hands against a test server to check what a boost of the day does to a player's gains
 * at a table and at a cup. Switch orders turn the boost on and move the server's clock, the
 * players then play, and the assertions read the gains from socket messages. BoostsOf reads the
 * boosts that the config answer announces over HTTP. Both tests share one server through the class
 * fixture.
 */
using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Cups;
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
        // Takes the gain of the uncompared hand off the line, so that the next Gained reads the
        // hand after it.
        await Gained(player);
        await table.PlayHand();
        Assert.Equal(2 * usual, await Gained(player));
        Assert.Equal([(TableBoost.EXPERIENCE, 3600), (TableBoost.LEAGUE_POINTS, 3600)], await BoostsOf(player.Player, saloon: 1001));

        // 3,605 seconds is five past the boost's 3,600, so the next hand must bring the usual gain
        // again.
        await server.Switch("""{"switch":"clock","forwardSeconds":3605}""");
        await table.PlayHand();
        Assert.Equal(usual, await Gained(player));
    }

    [Fact]
    public async Task Only_league_points_count_twice_at_the_cup_of_the_day()
    {
        await server.Switch("""{"switch":"cupOfTheDay","saloonId":2002,"seconds":3600}""");
        using var cup = await CupTable.Begin(server, saloon: 2002, buyIn: 50_000);
        await server.Switch($$"""{"switch":"league","userId":{{cup.Player.Id}},"leagueIndex":2,"points":0}""");
        await cup.PlayOneHand([7_500, 500, 10_000, 10_000, 9_500], wins: true);
        await cup.PlayToTheEnd();
        var hands = cup.Line.Received.Where(static told => told.Command == LeagueCommands.ON_PLAYER_UPDATED).ToArray();
        // The 20 league points are the doubled gain, while the 10 experience points below are the
        // plain one.
        Assert.Equal(20, SocketRecord.Read<LeagueUpdateDataSFS>(hands[0].Payload).addedLeaguePoints);
        Assert.Equal(10, SocketRecord.Read<XpData>(cup.Line.Received.First(static told => told.Command == TableCommands.ON_XP_GAINED).Payload).xpAdded);
        Assert.Equal([(TableBoost.LEAGUE_POINTS, 3600)], await BoostsOf(cup.Player, saloon: 2002));
        await server.Switch("""{"switch":"bots","perTable":0,"break":false}""");
    }

    private static async Task<IEnumerable<(string Type, long Seconds)>> BoostsOf(HttpPlayer player, int saloon)
    {
        // The pair's value is a text that itself holds JSON, so it needs a parse of its own.
        var told = JsonElement.Parse((await player.Ask("config/get-config")).Member("dataPairList").Text(TableBoost.DATA_PAIR));
        // End minus start gives the boost's length, 3,600, whatever the server's clock says.
        return told.EnumerateArray().Select(HttpRecord.Read<TableBoost>).Where(boost => boost.TournamentId == saloon)
            .Select(static boost => (boost.Type, boost.EndTime - boost.StartTime));
    }

    private static async Task<int> Gained(TablePlayer player) => SocketRecord.Read<XpData>((await player.Wait(TableCommands.ON_XP_GAINED)).Payload).xpAdded;
}
