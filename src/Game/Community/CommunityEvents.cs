using Quillfern.Engine;

namespace Quillfern.Game.Community;

public static class CommunityEvents
{
    /// <summary>The player's club is another than before: somebody has come or gone, its banner has changed, or he has one or none now.</summary>
    public static readonly Event OnCommunityUpdated = new();

    /// <summary>The player or one of his mates has earned points, or a new week has begun.</summary>
    public static readonly Event OnCommunityChallengeProgressUpdated = new();

    /// <summary>The player has asked a club to take him in, or that is over.</summary>
    public static readonly Event OnCommunityApplied = new();

    /// <summary>Raised when a club has refused the player. It may have changed since he last saw it.</summary>
    public static readonly Event OnNotTakenIn = new();
}
