using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Server.Core;

namespace Quillfern.Server.Leagues;

/// <summary>A chest that players win by collecting enough league points within two days.</summary>
public sealed record Challenge(int League, long Points, long Since)
{
    private const long SECONDS = 2 * SecondsIn.DAY;
    private const long POINTS_PER_LEAGUE = 200;

    public long Needed => POINTS_PER_LEAGUE * (League + 1);
    public bool IsFull => Points >= Needed;
    public int Chest => ItemIds.LEAGUE_CHESTS + League;

    /// <summary>
    /// Whether the two days of the challenge are over. If the start lies in the future, the clock was changed. The challenge then goes on,
    /// since nobody knows which time was right.
    /// </summary>
    public bool IsOver(long now) => now >= Since + SECONDS;

    public LeagueChallengeData ToData() => new()
    {
        pointsAchieved = (int)Points,
        pointsNeeded = (int)Needed,
        leagueIndex = League,
        itemId = Chest,
        resetTimestamp = (int)(Since + SECONDS),
    };
}
