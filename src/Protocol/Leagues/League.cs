using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Leagues;

/// <summary>A rank of a league.</summary>
public sealed class League : HttpRecord
{
    /// <summary>The number of the rank. Ranks are numbered through all leagues, from the lowest to the highest.</summary>
    public int leagueId;
    public int leagueIndex;
    public int rankIndex;
    public string languageKeyName = "";
    public string languageKeyRank = "";
    /// <summary>The league points that lead from this rank to the next.</summary>
    public long pointsNeeded;
    /// <summary>
    /// Players who have at least this many points at the end of their week keep the rank; others are demoted, unless the rank is the lowest
    /// one.
    /// </summary>
    public long checkpointPoints;
    /// <summary>The league's colour, as six hexadecimal digits. The background colour has the same form.</summary>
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

/// <summary>All leagues and their rules, a part of the game data.</summary>
public sealed class LeagueLadder : HttpRecord
{
    /// <summary>All ranks, from the lowest to the highest.</summary>
    public IReadOnlyList<League> Leagues = [];

    /// <summary>Null if the server has no leagues.</summary>
    public LeagueConfig? Config;

    protected override void Fields(JsonKeys keys)
    {
        Leagues = keys.List("leagues", Leagues);
        // Whatever its type is, this member says that the server has leagues.
        Config = keys.Record("leagueConfig", Config) ?? (keys.All.Has("leagueConfig") ? new() : null);
    }
}

/// <summary>The rules of the leagues.</summary>
public sealed class LeagueConfig : HttpRecord
{
    /// <summary>How many hands lead a player without a rank to one, and the seconds within which they have to play them.</summary>
    public int numHandsLeaveUnranked;
    public long timeBeforeUnrankedReset;
    /// <summary>After so many demotions without a point won between them, a player has no rank any more.</summary>
    public int numDemotionsUntilUnranked;

    protected override void Fields(JsonKeys keys)
    {
        numHandsLeaveUnranked = keys.Int("numHandsLeaveUnranked", numHandsLeaveUnranked);
        timeBeforeUnrankedReset = keys.Long("timeBeforeUnrankedReset", timeBeforeUnrankedReset);
        numDemotionsUntilUnranked = keys.Int("numDemotionsUntilUnranked", numDemotionsUntilUnranked);
    }
}
