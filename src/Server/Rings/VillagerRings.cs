using Quillfern.Protocol.Items;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Rings;

/// <summary>
/// Calculates which rings a villager has won. Villagers play one or two kinds of cups, and ten wins in one kind bring a ring, as for players.
/// Nothing is stored, and rings are never lost.
/// </summary>
public static class VillagerRings
{
    private const int CUPS = 10;

    /// <summary>The share of a villager's wins that are in their favourite kind of cup.</summary>
    private const double FAVOURITE = 0.75;

    /// <summary>For each kind of ring, the level from which players can win it.</summary>
    private static readonly int[] m_Levels = [1, 4, 1, 1, 1, 1, 7, 10];

    /// <summary>Returns how many rings of a kind the villager has won by the given server second.</summary>
    public static long Won(Villager villager, int ring, long time)
    {
        var kind = ring - ItemIds.RINGS;
        var part = kind == FirstKind(villager) ? FAVOURITE : kind == SecondKind(villager) ? 1 - FAVOURITE : 0;
        return part == 0 ? 0 : (long)(VillagerLife.Of(villager, time).CupsWon * part / CUPS);
    }

    public static IEnumerable<(int Ring, long Won)> Of(Villager villager, long time) =>
        from kind in Enumerable.Range(0, m_Levels.Length)
        let won = Won(villager, ItemIds.RINGS + kind, time)
        where won > 0
        select (ItemIds.RINGS + kind, won);

    /// <summary>
    /// Returns the ring that the villager wears, and how many of its kind they have. The ring is -1 for none: some villagers don't show
    /// theirs.
    /// </summary>
    public static (int Ring, int Won) WornBy(Villager villager, long time)
    {
        var (ring, won) = (ItemIds.RINGS + FirstKind(villager), (int)Won(villager, ItemIds.RINGS + FirstKind(villager), time));
        return won > 0 && VillagerLife.Share(villager, 8) < 0.6 ? (ring, won) : (-1, 0);
    }

    private static int FirstKind(Villager villager) => OpenTo(villager, villager.Id);
    private static int SecondKind(Villager villager) => OpenTo(villager, villager.Id + 3);

    private static int OpenTo(Villager villager, int wish) => wish % m_Levels.Length is var kind && m_Levels[kind] <= villager.Level ? kind : 0;
}
