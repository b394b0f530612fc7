namespace Quillfern.Protocol.Leagues;

/// <summary>Types of notices about leagues, which players see as letters.</summary>
public static class LeagueNotices
{
    /// <summary>
    /// The player had enough points for a chest, but didn't open it before the time for the next chest began. The old chest is now among
    /// their belongings.
    /// </summary>
    public const string CHEST_KEPT = "league_chest_kept";
}
