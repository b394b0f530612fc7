using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Leagues;

/// <summary>A rank of a league.</summary>
public sealed class League : HttpRecord
{
    /// <summary>The number of the rank. It rises by one from rank to rank, through all leagues.</summary>
    public int leagueId;
    public int leagueIndex;
    public int rankIndex;
    public string languageKeyName = "";
    public string languageKeyRank = "";
    /// <summary>The league points that lead from this rank to the next.</summary>
    public long pointsNeeded;
    /// <summary>Players with at least so many points aren't demoted.</summary>
    public long checkpointPoints;
    /// <summary>The league's colour, as six hexadecimal digits. The same applies to the background.</summary>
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

/// <summary>The rules of the leagues.</summary>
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
