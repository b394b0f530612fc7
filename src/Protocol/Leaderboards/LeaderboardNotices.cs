namespace Quillfern.Protocol.Leaderboards;

/// <summary>The letters that tell of a cup.</summary>
public static class LeaderboardNotices
{
    public const string WEEKLY = "weekly item leader board reward";
    public const string MONTHLY = "monthly item leader board reward";

    /// <summary>For a whole club.</summary>
    public const string COMMUNITY = "team leader board reward";
}
