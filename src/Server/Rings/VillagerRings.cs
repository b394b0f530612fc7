using Quillfern.Protocol.Items;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Rings;

/// <summary>
/// Which rings a villager has won. He goes in for two kinds of cups, and ten of one kind make a ring, as for everybody. Nothing is kept for
/// him, and what he has won he has won for ever.
/// </summary>
public static class VillagerRings
{
    private const int CUPS = 10;

    /// <summary>Of four cups a villager wins three where he likes it most.</summary>
    private const double FAVOURITE = 0.75;

    /// <summary>By the order of the rings: from which level on one can sit down where they are won.</summary>
    private static readonly int[] m_Levels = [1, 4, 1, 1, 1, 1, 7, 10];

    /// <summary>How many of a ring a villager has at some time.</summary>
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

    /// <summary>Not everybody shows what he has.</summary>
    public static (int Ring, int Won) WornBy(Villager villager, long time)
    {
        var (ring, won) = (ItemIds.RINGS + FirstKind(villager), (int)Won(villager, ItemIds.RINGS + FirstKind(villager), time));
        return won > 0 && VillagerLife.Share(villager, 8) < 0.6 ? (ring, won) : (-1, 0);
    }

    private static int FirstKind(Villager villager) => OpenTo(villager, villager.Id);
    private static int SecondKind(Villager villager) => OpenTo(villager, villager.Id + 3);

    private static int OpenTo(Villager villager, int wish) => wish % m_Levels.Length is var kind && m_Levels[kind] <= villager.Level ? kind : 0;
}
