using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Leagues;

/// <summary>A player's league and rank, and the progress within it. Times are in server seconds.</summary>
public sealed class UserLeague : HttpRecord
{
    public long progressStarted;
    public int leagueIndex;
    public int rankIndex;
    /// <summary>The player's points within the rank.</summary>
    public long points;
    /// <summary>When the player's week ends. If they have fewer points than the checkpoint then, they are demoted.</summary>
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

/// <summary>The hands that a player has to play before they get a rank.</summary>
public sealed class UnrankedData : HttpRecord
{
    public long progressStarted;
    public bool isUnranked = true;
    public long handsPlayed;
    /// <summary>When the count starts again from 0.</summary>
    public long progressReset;

    protected override void Fields(JsonKeys keys)
    {
        progressStarted = keys.Long("progressStarted", progressStarted);
        isUnranked = keys.Bool("isUnranked", isUnranked);
        handsPlayed = keys.Long("handsPlayed", handsPlayed);
        progressReset = keys.Long("progressReset", progressReset);
    }
}
