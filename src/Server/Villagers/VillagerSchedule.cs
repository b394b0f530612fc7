using Quillfern.Protocol.Catalogue;

namespace Quillfern.Server.Villagers;

/// <summary>
/// How villagers spend their time. It follows from who somebody is and what time it is: nothing runs for it, and a clock that jumps does no
/// harm. Everybody comes twice a day at hours of his own, stays for some hours, and does something else every half an hour.
/// </summary>
public static class VillagerSchedule
{
    public const int PASTIME = 30 * 60;

    private const int PASTIMES_OF_HALF_A_DAY = 24, LATEST = 4, SHORTEST = 4, LONGEST = 11;

    /// <summary>What a villager may do, each as likely as the others. Nothing is a walk through the village.</summary>
    private static readonly string?[] m_Choices =
        [SaloonTypes.CASH_GAME, SaloonTypes.CASH_GAME, SaloonTypes.CASH_GAME, SaloonTypes.CASH_GAME, SaloonTypes.SIT_N_GO, SaloonTypes.BLACKJACK, null, null];

    /// <summary>Counts what the villager does one after the other, and tells for how many seconds he has been at it.</summary>
    public static (int Number, int Since) At(Villager villager, long now)
    {
        var own = now + Draw(villager, 0, PASTIME * PASTIMES_OF_HALF_A_DAY);
        return ((int)(own / PASTIME), (int)(own % PASTIME));
    }

    public static bool IsHere(Villager villager, long now)
    {
        var (half, place) = Math.DivRem(At(villager, now).Number, PASTIMES_OF_HALF_A_DAY);
        var comes = Draw(villager, half, LATEST);
        return place >= comes && place < comes + SHORTEST + Draw(villager, -half, 1 + LONGEST - SHORTEST);
    }

    /// <summary>The type of the table at which the villager sits; null when he isn't here, or doesn't play.</summary>
    public static string? GameOf(Villager villager, long now) =>
        IsHere(villager, now) ? m_Choices[Draw(villager, At(villager, now).Number, m_Choices.Length)] : null;

    /// <summary>The same number each time, and as good as chance.</summary>
    private static int Draw(Villager villager, int question, int choices)
    {
        var mixed = unchecked((uint)(villager.Id * 668_265_263 + question * 374_761_393));
        mixed = unchecked((mixed ^ mixed >> 15) * 2_246_822_519);
        mixed = unchecked((mixed ^ mixed >> 13) * 3_266_489_917);
        return (int)((mixed ^ mixed >> 16) % choices);
    }
}
