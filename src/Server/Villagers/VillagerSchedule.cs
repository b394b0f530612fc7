using Quillfern.Protocol.Lobby;

namespace Quillfern.Server.Villagers;

/// <summary>
/// Decides when villagers are in the game and what they do there. It's calculated from who they are and what time it is: nothing has to run
/// for it, and a clock that jumps does no harm. Each villager comes twice a day at their own hours, stays for some hours, and may do
/// something else every half an hour.
/// </summary>
public static class VillagerSchedule
{
    public const int PASTIME = 30 * 60;

    private const int PASTIMES_OF_HALF_A_DAY = 24, LATEST = 4, SHORTEST = 4, LONGEST = 11;

    /// <summary>The games that a villager may choose, each entry with the same chance. Null means that they don't play.</summary>
    private static readonly string?[] m_Choices =
        [SaloonTypes.CASH_GAME, SaloonTypes.CASH_GAME, SaloonTypes.CASH_GAME, SaloonTypes.CASH_GAME, SaloonTypes.SIT_N_GO, SaloonTypes.BLACKJACK, null, null];

    /// <summary>
    /// Returns the number of the villager's current pastime, which rises by one every half an hour, and how many seconds ago it began.
    /// </summary>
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

    /// <summary>Returns the type of table at which the villager plays. Null if they aren't here or don't play.</summary>
    public static string? GameOf(Villager villager, long now) =>
        IsHere(villager, now) ? m_Choices[Draw(villager, At(villager, now).Number, m_Choices.Length)] : null;

    /// <summary>
    /// Returns a number below <paramref name="choices"/>. It looks random, but is always the same for a villager and a question.
    /// </summary>
    private static int Draw(Villager villager, int question, int choices)
    {
        var mixed = unchecked((uint)(villager.Id * 668_265_263 + question * 374_761_393));
        mixed = unchecked((mixed ^ mixed >> 15) * 2_246_822_519);
        mixed = unchecked((mixed ^ mixed >> 13) * 3_266_489_917);
        return (int)((mixed ^ mixed >> 16) % choices);
    }
}
