using Quillfern.Server.Villagers;

namespace Quillfern.Server.Leagues;

/// <summary>
/// Calculates the standings of villagers from who they are and from the time of the week, so that none need to be stored. Good players have
/// high ranks. Everybody climbs by up to four ranks during the week, and starts again on Thursday.
/// </summary>
internal static class VillagerStanding
{
    private const double RANKS_FOR_A_LEVEL = 1.4, BELOW = 2;
    private const int LONGEST_CLIMB = 4;

    public static Standing At(Villager villager, long now)
    {
        var (week, begun) = (now / Standing.WEEK, now % Standing.WEEK);
        var climb = 1 + (villager.Id * 31L + week * 17) % LONGEST_CLIMB;
        var place = Math.Clamp(villager.Level * RANKS_FOR_A_LEVEL - BELOW + climb * (double)begun / Standing.WEEK, 0, Ladder.Last);
        var rank = (int)place;
        return new(rank, (long)(Ladder.Needed(rank) * (place - rank)), now - begun, 0, rank, false, Standing.HANDS_TO_RANK);
    }
}
