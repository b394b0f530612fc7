namespace Quillfern.Protocol.Missions;

/// <summary>Types of letters about missions.</summary>
public static class MissionNotices
{
    /// <summary>Chests that were reached but not opened are now among the player's belongings.</summary>
    public const string OVER = "missions_over";
}
