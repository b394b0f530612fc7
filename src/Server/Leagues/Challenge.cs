using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Server.Core;

namespace Quillfern.Server.Leagues;

/// <summary>A league's chest, which league points fill within two days.</summary>
public sealed record Challenge(int League, long Points, long Since)
{
    private const long SECONDS = 2 * SecondsIn.DAY;
    private const long POINTS_PER_LEAGUE = 200;

    public long Needed => POINTS_PER_LEAGUE * (League + 1);
    public bool IsFull => Points >= Needed;
    public int Chest => ItemIds.LEAGUE_CHESTS + League;

    /// <summary>A challenge that begins later than now was begun by another clock. It goes on, since nobody knows which clock is right.</summary>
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
