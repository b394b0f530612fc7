using Quillfern.Server.Core;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Community;

/// <summary>
/// Computes the points that villagers earn for their clubs, from the villager and the time of the week. Some villagers earn up to 40 times
/// as many as others, and everybody has better and worse weeks.
/// </summary>
internal static class VillagerPoints
{
    private const double FEWEST = 60, TIMES_AS_MANY = 40;

    /// <summary>Returns the points that a villager has earned in the week since joining the club.</summary>
    public static int Of(Villager villager, Mate mate, Period week, long now) => Math.Max(0, Of(villager, week, now) - Of(villager, week, mate.Since));

    private static int Of(Villager villager, Period week, long now)
    {
        var whole = FEWEST * Math.Pow(TIMES_AS_MANY, VillagerLife.Share(villager, 5 + week.First / 7 % 50));
        var gone = Math.Clamp((now - week.Begins) / (double)(week.Ends - week.Begins), 0, 1);
        return (int)(whole * gone / FairPlan.HAND_POINTS) * FairPlan.HAND_POINTS;
    }
}
