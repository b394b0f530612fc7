using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;

namespace Quillfern.GameBase.Lobby.Tables;

/// <summary>
/// The chips that a player may bring to a table. Both ends can be chosen exactly. Cash tables have about 18 steps between them, or half as many
/// for beginners. Blackjack tables have more if their ends lie further apart, so that the amounts stay round.
/// </summary>
public sealed record BuyInRange(long Least, long Most, long Step)
{
    private const int MINIMUM_LEVEL_FOR_CASH_GAME_FULL_CASH_STACK = 4;
    private const int STEPS = 18;

    /// <summary>Blackjack tables with fewer steps than this get twice as many.</summary>
    private const int FEW_STEPS = 11;

    /// <summary>
    /// From this level on, the popup suggests the largest buy-in that leaves enough in the purse for the table's smallest buy-in.
    /// </summary>
    private const int LEVEL_FOR_LARGE_BUY_INS = 10;

    /// <summary>
    /// Whether the player counts as a beginner. At cash tables, beginners can bring at most half the highest buy-in, and the popups show
    /// them no switches. At blackjack tables, they can bring all of it.
    /// </summary>
    public static bool IsBeginner(int level) => level < MINIMUM_LEVEL_FOR_CASH_GAME_FULL_CASH_STACK;

    public static BuyInRange Of(Tournament table, int level)
    {
        var most = IsBeginner(level) && table.Type != TournamentType.Blackjack ? table.MaxBuyin / 2 : table.MaxBuyin;
        return new BuyInRange(table.MinBuyin, Math.Max(table.MinBuyin, most), Math.Max(1, (table.MaxBuyin - table.MinBuyin) / StepsOf(table)));
    }

    private static long StepsOf(Tournament table)
    {
        if (table.Type != TournamentType.Blackjack) return STEPS;
        var steps = table.MaxBuyin / Math.Max(1, table.MinBuyin) - 1;
        return Math.Max(1, steps < FEW_STEPS ? 2 * steps : steps);
    }

    public static BuyInRange Of(Tournament table) => Of(table, UserManager.Instance.Information.Level);

    /// <summary>The slider's last place, which stands for the highest buy-in. The first place is 0.</summary>
    public int Last => (int)((Most - Least + Step - 1) / Step);

    public long At(int place) => Math.Min(Least + place * Step, Most);

    /// <summary>Returns the largest buy-in that can be paid with these chips. 0 if even the smallest is too much.</summary>
    public long Within(long chips) => PlaceWithin(chips) is >= 0 and var place ? At(place) : 0;

    /// <summary>Returns the slider's last place whose buy-in can be paid with these chips. -1 if there is none.</summary>
    public int PlaceWithin(long chips) => chips < Least ? -1 : chips >= Most ? Last : (int)((chips - Least) / Step);

    /// <summary>Returns the place where the slider starts.</summary>
    public int PlaceFor(long chips, int level) =>
        level < LEVEL_FOR_LARGE_BUY_INS ? 0 : (int)Math.Clamp((chips - 2 * Least) / Step, 0, Last);
}
