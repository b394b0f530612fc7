using Quillfern.Protocol.Items;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Rings;

/// <summary>
/// Which rings a villager has won. He goes in for two kinds, and wins them now and then, by a rule of who he is and what time it is. Nothing
/// is kept for him, and what he has won he has won for ever.
/// </summary>
public static class VillagerRings
{
    private const int KINDS = 8;
    private const double DAY = 24 * 60 * 60;

    /// <summary>Of his first kind the eager ones win about one a day, most of them far fewer.</summary>
    private const double MOST_A_DAY = 1;

    /// <summary>How many of a ring he has at some time.</summary>
    public static long Won(Villager villager, int ring, long time)
    {
        var kind = ring - ItemIds.RINGS;
        var rate = kind == FirstKind(villager) ? Eagerness(villager) : kind == SecondKind(villager) ? Eagerness(villager) / 4 : 0;
        var days = Math.Max(0, time - VillagerLife.BEGINNING) / DAY;
        return (long)(rate * (days + 30) + VillagerLife.Share(villager, 7 + kind));
    }

    public static IEnumerable<(int Ring, long Won)> Of(Villager villager, long time) =>
        from kind in Enumerable.Range(0, KINDS)
        let won = Won(villager, ItemIds.RINGS + kind, time)
        where won > 0
        select (ItemIds.RINGS + kind, won);

    /// <summary>Not everybody shows what he has.</summary>
    public static (int Ring, int Won) WornBy(Villager villager, long time)
    {
        var (ring, won) = (ItemIds.RINGS + FirstKind(villager), (int)Won(villager, ItemIds.RINGS + FirstKind(villager), time));
        return won > 0 && VillagerLife.Share(villager, 6) < 0.6 ? (ring, won) : (-1, 0);
    }

    private static double Eagerness(Villager villager) => MOST_A_DAY * Math.Pow(VillagerLife.Share(villager, 5), 3);
    private static int FirstKind(Villager villager) => villager.Id % KINDS;
    private static int SecondKind(Villager villager) => (villager.Id + 3) % KINDS;
}
