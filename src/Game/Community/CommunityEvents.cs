using Quillfern.Engine;

namespace Quillfern.Game.Community;

public static class CommunityEvents
{
    /// <summary>
    /// Raised when the player has joined or left a club, and when the members, the badge or other data of their club may have changed.
    /// </summary>
    public static readonly Event OnCommunityUpdated = new();

    /// <summary>Raised when the player has joined or left a club. Questions about their club make no sense any more then.</summary>
    public static readonly Event OnClubChanged = new();

    /// <summary>
    /// Raised when the points of the player's club may have changed, when a new week has begun, and when the player has left their club.
    /// </summary>
    public static readonly Event OnCommunityChallengeProgressUpdated = new();

    /// <summary>Raised when the player has asked to join a club, and when that request has ended.</summary>
    public static readonly Event OnCommunityApplied = new();

    /// <summary>
    /// Raised when a club hasn't let the player join, or doesn't exist any more. The clubs on the screen are then requested again, since one
    /// of them may be full or gone by now.
    /// </summary>
    public static readonly Event OnNotTakenIn = new();

    /// <summary>Raised when the player wants to see which clubs have the most points.</summary>
    public static readonly Event OnBestClubsWanted = new();
}
