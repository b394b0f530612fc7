namespace Quillfern.Protocol.Leaderboards;

/// <summary>Types of notices about trophies that were won. Players see them as letters.</summary>
public static class LeaderboardNotices
{
    public const string WEEKLY = "weekly item leader board reward";
    public const string MONTHLY = "monthly item leader board reward";

    /// <summary>A notice about a trophy that the player's club has won.</summary>
    public const string COMMUNITY = "team leader board reward";

    /// <summary>A notice about a place among the members of clubs. It brings no trophy, so players never see it.</summary>
    public const string COMMUNITY_PERSONAL = "area leader board reward";
}
