using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Leagues;

/// <summary>A player's league and rank, and their progress there. All times are in server seconds.</summary>
public sealed class UserLeague : HttpRecord
{
    public long progressStarted;
    public int leagueIndex;
    public int rankIndex;
    /// <summary>
    /// The player's points towards the next rank. At the end of each week, they lose some of these points, except at the lowest rank.
    /// </summary>
    public long points;
    /// <summary>
    /// When the player's week ends. If they then have fewer points than the rank's checkpoint, they are demoted, unless the rank is the
    /// lowest one.
    /// </summary>
    public long demotionTime;
    public int numConsDemotions;
    /// <summary>The highest league and rank that the player has ever reached; both -1 before the first rank.</summary>
    public int highestLeagueIndex = -1;
    public int highestRankIndex = -1;

    protected override void Fields(JsonKeys keys)
    {
        progressStarted = keys.Long("progressStarted", progressStarted);
        leagueIndex = keys.Int("leagueIndex", leagueIndex);
        rankIndex = keys.Int("rankIndex", rankIndex);
        points = keys.Long("points", points);
        demotionTime = keys.Long("demotionTime", demotionTime);
        numConsDemotions = keys.Int("numConsDemotions", numConsDemotions);
        highestLeagueIndex = keys.Int("highestLeagueIndex", highestLeagueIndex);
        highestRankIndex = keys.Int("highestRankIndex", highestRankIndex);
    }
}

/// <summary>
/// How many hands a player without a rank has played. After a certain number of hands, they get their first rank, or the one to which they
/// had fallen.
/// </summary>
public sealed class UnrankedData : HttpRecord
{
    public long progressStarted;
    public bool isUnranked = true;
    public long handsPlayed;
    /// <summary>When the hands are counted from 0 again, in server seconds.</summary>
    public long progressReset;

    protected override void Fields(JsonKeys keys)
    {
        progressStarted = keys.Long("progressStarted", progressStarted);
        isUnranked = keys.Bool("isUnranked", isUnranked);
        handsPlayed = keys.Long("handsPlayed", handsPlayed);
        progressReset = keys.Long("progressReset", progressReset);
    }
}
