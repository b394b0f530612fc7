namespace Quillfern.Protocol.Community;

/// <summary>Types of notices from clubs, which players see as letters.</summary>
public static class ClubNotices
{
    public const string INVITE = "team_invite";
    public const string APPROVED = "team_approved";
    public const string DECLINED = "team_declined";
    public const string KICKED = "team_kicked";

    /// <summary>A chest from the fair that the player hasn't opened in time is now among their belongings.</summary>
    public const string CHEST_KEPT = "team_chest_kept";
}
