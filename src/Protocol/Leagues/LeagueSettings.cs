namespace Quillfern.Protocol.Leagues;

/// <summary>Names of the server's settings for leagues.</summary>
public static class LeagueSettings
{
    /// <summary>Whether the league has a chest.</summary>
    public const string HAS_CHALLENGE = "LEAGUE_CHALLENGE_AVAILABLE";

    /// <summary>Whether ranks raise bonuses.</summary>
    public const string HAS_PERKS = "LEAGUE_PERKS_AVAILABLE";
}
