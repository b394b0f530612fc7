using Quillfern.Protocol.Leagues;
using Quillfern.Server.Leagues;

namespace Quillfern.Server.Tests.Leagues;

public class StandingTests
{
    private const long NOW = 2_000_000_000;

    private static readonly Standing m_Second = new(1, 0, NOW, 0, 1, false, Standing.HANDS_TO_RANK);

    [Fact]
    public void Ten_hands_lead_to_the_first_rank_whatever_they_bring()
    {
        var standing = Standing.New(NOW);
        for (var i = 0; i < 9; i++) standing = standing.Play(10, NOW);
        Assert.Equal((true, 9, 0L), (standing.IsUnranked, standing.Hands, standing.Points));
        standing = standing.Play(10, NOW + 5);
        Assert.Equal((new LeaguePlace(0, 0), 0L, NOW + 5), (standing.Place, standing.Points, standing.Since));
    }

    [Theory]
    [InlineData(69, 0, 1, 69)]
    [InlineData(69, 1, 2, 0)]
    [InlineData(65, 10, 2, 5)]
    [InlineData(0, 70 + 130 + 7, 3, 7)]
    public void League_points_beyond_a_rank_count_for_the_next_one(long points, long won, int rank, long rest)
    {
        var standing = (m_Second with { Points = points }).Play(won, NOW + 1);
        Assert.Equal((rank, rest, rank), (standing.Rank, standing.Points, standing.Highest));
        Assert.Equal(rank == 1 ? NOW : NOW + 1, standing.Since);
    }

    [Fact]
    public void There_is_no_rank_above_the_last()
    {
        var top = (m_Second with { Rank = Ladder.Last, Points = Ladder.Needed(Ladder.Last) - 1 }).Play(500, NOW);
        Assert.Equal((Ladder.Last, Ladder.Needed(Ladder.Last)), (top.Rank, top.Points));
    }

    [Theory]
    [InlineData(1, 34, 0, 25, 1)] // below the checkpoint
    [InlineData(1, 40, 1, 5, 0)] // above it: only the rest counts for the next week
    [InlineData(0, 0, 0, 0, 0)] // nothing lies below
    public void A_week_below_the_checkpoint_costs_one_rank(int rank, long points, int rankAfter, long pointsAfter, int falls)
    {
        var standing = m_Second with { Rank = rank, Points = points };
        Assert.Equal(standing, standing.At(NOW + Standing.WEEK - 1));
        var after = standing.At(NOW + 5 * Standing.WEEK);
        Assert.Equal((rankAfter, pointsAfter, falls, NOW + 6 * Standing.WEEK), (after.Rank, after.Points, after.Falls, after.Deadline));
        Assert.Equal(Math.Max(0, rankAfter - 1), after.At(NOW + 9 * Standing.WEEK).Rank);
    }

    [Fact]
    public void After_three_demotions_in_a_row_the_player_needs_ten_hands_for_a_rank()
    {
        var fallen = (m_Second with { Rank = 5, Points = 1, Falls = 2 }).At(NOW + Standing.WEEK);
        Assert.Equal((4, true, 0), (fallen.Rank, fallen.IsUnranked, fallen.Hands));
        for (var i = 0; i < 10; i++) fallen = fallen.Play(2, NOW + Standing.WEEK);
        Assert.Equal((4, false, Ladder.Checkpoint(4), 0), (fallen.Rank, fallen.IsUnranked, fallen.Points, fallen.Falls));
    }

    /// <summary>
    /// After a demotion, the player has as many points as the new rank's checkpoint, so they keep this rank for a week without playing.
    /// Three demotions therefore take five weeks.
    /// </summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(4, 1, false)]
    [InlineData(3, 1, false)] // the point is won in a week that ends with a demotion
    public void Only_a_won_league_point_ends_a_row_of_demotions(int winsIn, int won, bool isUnranked)
    {
        var standing = m_Second with { Rank = 6, Points = 0 };
        for (var week = 1; week <= 5; week++)
        {
            if (week == winsIn) standing = standing.Play(won, standing.Since);
            standing = standing.At(NOW + week * Standing.WEEK);
        }
        Assert.Equal((3, isUnranked), (standing.Rank, standing.IsUnranked));
    }

    [Fact]
    public void Hands_before_the_first_rank_count_within_a_week()
    {
        var standing = Standing.New(NOW).Play(0, NOW).At(NOW + Standing.WEEK);
        Assert.Equal((0, NOW + Standing.WEEK), (standing.Hands, standing.Since));
    }

    [Fact]
    public void A_clock_that_was_ahead_keeps_nobody_from_their_week() =>
        Assert.Equal(NOW + Standing.WEEK, (m_Second with { Since = NOW + 99 * Standing.WEEK }).At(NOW).Deadline);
}
