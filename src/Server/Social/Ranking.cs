using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Server.Social;

/// <summary>Sorts players by their scores. Clubs are ranked in the same way, by club numbers instead of account numbers.</summary>
public static class Ranking
{
    private const int MOST = 100, ON_PODIUM = 3;

    /// <summary>
    /// Returns the best hundred players with a score above 0, and also the player who asks, whatever their rank. Without a score, that player
    /// is left out while they would stand on the podium. If two players have the same score, the one with the lower account number is ahead.
    /// </summary>
    /// <param name="introduce">Creates the row of a player, without rank and score.</param>
    public static IReadOnlyList<LeaderboardUser> Of(IEnumerable<KeyValuePair<int, long>> scores, int asker, Func<int, LeaderboardUser> introduce)
    {
        var all = scores.Where(score => score.Value > 0 || score.Key == asker).OrderByDescending(static score => score.Value)
            .ThenBy(static score => score.Key).ToArray();
        if (all.Length <= ON_PODIUM) all = [.. all.Where(static score => score.Value > 0)];
        var rows = new List<LeaderboardUser>();
        for (var i = 0; i < all.Length; i++)
        {
            if (i >= MOST && all[i].Key != asker) continue;
            var row = introduce(all[i].Key);
            (row.Rank, row.Score) = (i + 1, all[i].Value);
            rows.Add(row);
        }
        return rows;
    }
}
