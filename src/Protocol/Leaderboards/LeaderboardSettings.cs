namespace Quillfern.Protocol.Leaderboards;

/// <summary>Names of the server's settings for leaderboards.</summary>
public static class LeaderboardSettings
{
    /// <summary>Whether <see cref="TrophyKeys.RUBY"/> can be won.</summary>
    public const string HAS_RUBY_TROPHY = "RUBY_TROPHY_AVAILABLE";
}
