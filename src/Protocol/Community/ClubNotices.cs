namespace Quillfern.Protocol.Community;

/// <summary>Types of notices from clubs, which players see as letters.</summary>
public static class ClubNotices
{
    public const string INVITE = "team_invite";
    public const string APPROVED = "team_approved";
    public const string DECLINED = "team_declined";
    public const string KICKED = "team_kicked";

    /// <summary>
    /// The fair is over, and the player's club has a result. The letter's parameters are team_id, team_name and community_badge. This server
    /// never sends it.
    /// </summary>
    public const string CHALLENGE_REWARD = "received_community_challenge_reward";

    /// <summary>
    /// The player hasn't opened a chest from the fair within a week, or has left the club. The chest is now among their belongings.
    /// </summary>
    public const string CHEST_KEPT = "team_chest_kept";
}
