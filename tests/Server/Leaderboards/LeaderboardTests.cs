using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Tables;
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
        // The prepared cards are for the next hand, so the running one is played first.
        await table.PlayHand();
        var first = (await Own()).Score;
        var (actor, _) = await table.NextTurn();
        await actor.Act(PokerPlayer.Action.RAISE, actor.Turn.MaxRaise);
        await table.PlayHand();
        var after = await Own();
        Assert.True(after.Rank < before.Players[^1].Rank);
        // Half of the pot were the player's own chips.
        Assert.Equal(first + 90_000, after.Score);
        // Without a score, the player would stand on the podium among their friends.
        Assert.Empty(before.Friends);
        Assert.Equal([player.Id], (await ChipsWon(player.Id, player)).Friends.Select(static row => row.UserID));

        async Task<LeaderboardUser> Own() => (await ChipsWon(player.Id, player)).Players.Single(row => row.UserID == player.Id);
    }

    private static async Task<Leaderboard> ChipsWon(int id, HttpPlayer player) =>
        HttpRecord.Read<LeaderboardsResult>(await player.Ask(new GetLeaderboards().Path)).Leaderboards.Single(static board =>
            board.Type == LeaderboardTypes.ALL_TIME);
}
