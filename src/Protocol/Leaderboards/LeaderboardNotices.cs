namespace Quillfern.Protocol.Leaderboards;

/// <summary>Types of letters about trophies that were won.</summary>
public static class LeaderboardNotices
{
    public const string WEEKLY = "weekly item leader board reward";
    public const string MONTHLY = "monthly item leader board reward";

    /// <summary>A letter about the trophy of a whole club.</summary>
    public const string COMMUNITY = "team leader board reward";
}
