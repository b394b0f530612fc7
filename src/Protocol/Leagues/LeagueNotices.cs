namespace Quillfern.Protocol.Leagues;

/// <summary>Types of letters about leagues.</summary>
public static class LeagueNotices
{
    /// <summary>A full chest that wasn't opened in time is now among the player's belongings.</summary>
    public const string CHEST_KEPT = "league_chest_kept";
}
