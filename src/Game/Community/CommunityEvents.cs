using Quillfern.Engine;

namespace Quillfern.Game.Community;

public static class CommunityEvents
{
    /// <summary>Raised when the player's club has changed: its members or badge, or the player has joined or left one.</summary>
    public static readonly Event OnCommunityUpdated = new();

    /// <summary>Raised when a member of the player's club has earned points, and when a new week has begun.</summary>
    public static readonly Event OnCommunityChallengeProgressUpdated = new();

    /// <summary>Raised when the player has asked to join a club, and when that request has ended.</summary>
    public static readonly Event OnCommunityApplied = new();

    /// <summary>Raised when a club has refused the player. The club may have changed since the player last saw it.</summary>
    public static readonly Event OnNotTakenIn = new();
}
