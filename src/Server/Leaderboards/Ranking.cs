using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Server.Leaderboards;

/// <summary>Puts players in order.</summary>
public static class Ranking
{
    private const int MOST = 100;

    /// <summary>The first hundred, and whoever asks, wherever he stands. Of two with the same score the one who was here first is ahead.</summary>
    /// <param name="introduce">Tells who somebody is.</param>
    public static IReadOnlyList<LeaderboardUser> Of(IEnumerable<KeyValuePair<int, long>> scores, int asker, Func<int, LeaderboardUser> introduce)
    {
        var all = scores.Where(score => score.Value > 0 || score.Key == asker).OrderByDescending(static score => score.Value)
            .ThenBy(static score => score.Key).ToArray();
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
