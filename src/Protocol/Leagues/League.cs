using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Leagues;

/// <summary>One rank of the ladder.</summary>
public sealed class League : HttpRecord
{
    /// <summary>Rises by one from rank to rank.</summary>
    public int leagueId;
    public int leagueIndex;
    public int rankIndex;
    public string languageKeyName = "";
    public string languageKeyRank = "";
    /// <summary>What leads from this rank to the next.</summary>
    public long pointsNeeded;
    /// <summary>Who has so many doesn't fall back.</summary>
    public long checkpointPoints;
    /// <summary>Six hexadecimal digits.</summary>
    public string leagueColor = "";
    public string leagueBackgroundColor = "";

    public LeaguePlace Place => new(leagueIndex, rankIndex);

    protected override void Fields(JsonKeys keys)
    {
        leagueId = keys.Int("leagueId", leagueId);
        leagueIndex = keys.Int("leagueIndex", leagueIndex);
        rankIndex = keys.Int("rankIndex", rankIndex);
        languageKeyName = keys.Text("languageKeyName", languageKeyName);
        languageKeyRank = keys.Text("languageKeyRank", languageKeyRank);
        pointsNeeded = keys.Long("pointsNeeded", pointsNeeded);
        checkpointPoints = keys.Long("checkpointPoints", checkpointPoints);
        leagueColor = keys.Text("leagueColor", leagueColor);
        leagueBackgroundColor = keys.Text("leagueBackgroundColor", leagueBackgroundColor);
    }
}

/// <summary>The rules of the ladder.</summary>
public sealed class LeagueConfig : HttpRecord
{
    public int numHandsLeaveUnranked;
    public long timeBeforeUnrankedReset;
    public int numDemotionsUntilUnranked;

    protected override void Fields(JsonKeys keys)
    {
        numHandsLeaveUnranked = keys.Int("numHandsLeaveUnranked", numHandsLeaveUnranked);
        timeBeforeUnrankedReset = keys.Long("timeBeforeUnrankedReset", timeBeforeUnrankedReset);
        numDemotionsUntilUnranked = keys.Int("numDemotionsUntilUnranked", numDemotionsUntilUnranked);
    }
}
