using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Leagues;

/// <summary>A player's standing on the ladder. Times are server seconds.</summary>
public sealed class UserLeague : HttpRecord
{
    public long progressStarted;
    public int leagueIndex;
    public int rankIndex;
    /// <summary>Within the rank.</summary>
    public long points;
    /// <summary>Below the checkpoint the player falls back then.</summary>
    public long demotionTime;
    public int numConsDemotions;
    /// <summary>The best that the player has reached; -1 before his first rank.</summary>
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

/// <summary>The hands that a player has to play before he gets a rank.</summary>
public sealed class UnrankedData : HttpRecord
{
    public long progressStarted;
    public bool isUnranked = true;
    public long handsPlayed;
    /// <summary>When the count begins anew.</summary>
    public long progressReset;

    protected override void Fields(JsonKeys keys)
    {
        progressStarted = keys.Long("progressStarted", progressStarted);
        isUnranked = keys.Bool("isUnranked", isUnranked);
        handsPlayed = keys.Long("handsPlayed", handsPlayed);
        progressReset = keys.Long("progressReset", progressReset);
    }
}
