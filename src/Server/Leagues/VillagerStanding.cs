using Quillfern.Server.Villagers;

namespace Quillfern.Server.Leagues;

/// <summary>
/// How villagers stand. It follows from who they are and what time of the week it is, so that nothing has to be kept for them: good players
/// stand high, and everybody climbs until Thursday comes again, in some weeks by one rank and in others by four.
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
