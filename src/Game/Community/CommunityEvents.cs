using Quillfern.Engine;

namespace Quillfern.Game.Community;

public static class CommunityEvents
{
    /// <summary>
    /// Raised when the player has joined or left a club, and when the members, the badge or other data of their club have changed.
    /// </summary>
    public static readonly Event OnCommunityUpdated = new();

    /// <summary>Raised when a member of the player's club has earned points, and when a new week has begun.</summary>
    public static readonly Event OnCommunityChallengeProgressUpdated = new();

    /// <summary>Raised when the player has asked to join a club, and when that request has been answered or withdrawn.</summary>
    public static readonly Event OnCommunityApplied = new();

    /// <summary>
    /// Raised when a club hasn't let the player join. The clubs on the screen are then requested again, since one of them may be full by
    /// now.
    /// </summary>
    public static readonly Event OnNotTakenIn = new();
}
