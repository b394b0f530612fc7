using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Leaderboards;

public class LeaderboardTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_newcomer_stands_last_and_passes_somebody_with_their_first_evening()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var player = table.Players[0].Player;
        var before = await ChipsWon(player.Id, player);
        Assert.Equal((player.Id, 101, 0L), (before.Players[^1].UserID, before.Players[^1].Rank, before.Players[^1].Score));
        Assert.All(before.Players.Zip(before.Players.Skip(1)), static pair => Assert.True(pair.First.Score >= pair.Second.Score));

        await server.Switch($$"""
            {"switch":"hand","gameId":{{table.Players[0].GameId}},"button":0,"stacks":[90000,90000],"cards":"2c As 7d Ah Kd Qc 3c 4d 9s"}
            """);
        for (var hand = 0; hand < 3; hand++) await table.PlayHand();
        var after = (await ChipsWon(player.Id, player)).Players.Single(row => row.UserID == player.Id);
        Assert.True(after.Score > 0);
        Assert.Equal([player.Id], before.Friends.Select(static row => row.UserID));
    }

    private static async Task<Leaderboard> ChipsWon(int id, Quillfern.Players.HttpPlayer player) =>
        HttpRecord.Read<LeaderboardsResult>(await player.Ask(new GetLeaderboards().Path)).Leaderboards.Single(static board =>
            board.Type == LeaderboardTypes.ALL_TIME);
}
