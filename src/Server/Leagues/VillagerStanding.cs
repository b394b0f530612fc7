using Quillfern.Server.Villagers;

namespace Quillfern.Server.Leagues;

/// <summary>
/// How villagers stand. It follows from who they are and which week it is, so that nothing has to be kept for them: good players stand high,
/// and everybody has better and worse weeks.
/// </summary>
internal static class VillagerStanding
{
    private const int RANKS_FOR_TEN_LEVELS = 14;

    public static Standing At(Villager villager, long now)
    {
        var (week, begun) = (now / Standing.WEEK, now % Standing.WEEK);
        var mood = (int)((villager.Id * 31L + week * 17) % 5) - 2;
        var rank = Math.Clamp(villager.Level * RANKS_FOR_TEN_LEVELS / 10 + mood, 0, Ladder.Last);
        return new(rank, Ladder.Needed(rank) * begun / Standing.WEEK, now - begun, 0, rank, false, Standing.HANDS_TO_RANK);
    }
}
