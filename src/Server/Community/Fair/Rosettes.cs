using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Server.Community;

/// <summary>The rosettes that the best clubs of a week win.</summary>
public static class Rosettes
{
    /// <summary>Returns the rosette for a club's rank, which is one of <see cref="TrophyKeys"/>. Null for ranks below the tenth.</summary>
    public static string? Of(int rank) => rank switch
    {
        < 1 or > 10 => null,
        1 => TrophyKeys.DIAMOND,
        <= 3 => TrophyKeys.GOLD,
        <= 6 => TrophyKeys.SILVER,
        _ => TrophyKeys.BRONZE,
    };
}
