namespace Quillfern.Protocol.Missions;

/// <summary>Types of notices about missions, which players see as letters.</summary>
public static class MissionNotices
{
    /// <summary>The player has reached chests but hasn't opened them in time. They are now among the player's belongings.</summary>
    public const string OVER = "missions_over";
}
