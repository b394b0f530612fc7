using Quillfern.Protocol.Leaderboards;
using Quillfern.Server.Leaderboards;
using Quillfern.Server.Social;

namespace Quillfern.Server.Tests.Leaderboards;

public class RankingTests
{
    [Theory]
    [InlineData(1, TrophyKeys.RUBY)]
    [InlineData(2, TrophyKeys.DIAMOND)]
    [InlineData(3, TrophyKeys.GOLD)]
    [InlineData(10, TrophyKeys.SILVER)]
    [InlineData(25, TrophyKeys.BRONZE)]
    [InlineData(26, null)]
    public void Rank_decides_the_trophy(int rank, string? trophy) => Assert.Equal(trophy, Trophies.Of(rank)?.TrophyKey);

    /// <summary>Data folders store these numbers.</summary>
    [Fact]
    public void Trophies_keep_their_numbers() => Assert.Equal(
        [(1, TrophyKeys.BRONZE), (2, TrophyKeys.SILVER), (3, TrophyKeys.GOLD), (4, TrophyKeys.DIAMOND), (5, TrophyKeys.RUBY)],
        Trophies.All.Select(static trophy => (trophy.TrophyID, trophy.TrophyKey)));

    [Fact]
    public void A_player_who_asks_has_their_row_with_their_true_place_below_the_first_hundred()
    {
        var scores = Enumerable.Range(1, 150).ToDictionary(static player => player, static player => 1_000L - player);
        var rows = Ranking.Of(scores, 130, static player => new() { UserID = player });
        Assert.Equal((101, 100, 130, 130, 870L), (rows.Count, rows[99].Rank, rows[^1].Rank, rows[^1].UserID, rows[^1].Score));
        Assert.Equal(100, Ranking.Of(scores, 7, static player => new() { UserID = player }).Count);
    }

    [Fact]
    public void Players_with_equal_scores_keep_their_order_and_only_the_asking_player_is_listed_with_0_but_never_on_the_podium()
    {
        var scores = new Dictionary<int, long> { [3] = 5, [1] = 0, [2] = 5, [4] = 0 };
        Assert.Equal([2, 3], Listed());
        scores[5] = 7;
        Assert.Equal([5, 2, 3, 4], Listed());

        IEnumerable<int> Listed() => Ranking.Of(scores, 4, static player => new() { UserID = player }).Select(static row => row.UserID);
    }
}
