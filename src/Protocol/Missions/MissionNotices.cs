namespace Quillfern.Protocol.Missions;

/// <summary>Types of letters about missions.</summary>
public static class MissionNotices
{
    /// <summary>Chests that were reached and not opened lie among the player's things now.</summary>
    public const string OVER = "missions_over";
}
