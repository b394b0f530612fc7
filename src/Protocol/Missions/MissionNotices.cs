namespace Quillfern.Protocol.Missions;

/// <summary>Types of notices about missions, which players see as letters.</summary>
public static class MissionNotices
{
    /// <summary>
    /// The player hadn't collected chests or other items from missions when the missions ended. These items are now among their belongings.
    /// </summary>
    public const string OVER = "missions_over";
}
