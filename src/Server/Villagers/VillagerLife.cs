using Quillfern.Cards;
using Quillfern.Server.Core;

namespace Quillfern.Server.Villagers;

/// <summary>
/// What a villager has achieved so far. It's calculated from who they are and what time it is, so nothing has to be stored. Everything
/// depends on the number of hands that they have played. Some have hardly begun and others play a lot every day, so that players meet
/// equals at every level.
/// </summary>
/// <param name="CupsWon">Cups won at all kinds of tables.</param>
/// <param name="Friends">The number of friends in the village.</param>
/// <param name="Houses">Houses on all boards of the dice game together.</param>
public sealed record VillagerLife(
    long Hands, long HandsWon, long ChipsWon, long BiggestPot, long Busted, CardSet BestHand, long CupsWon, int Friends, int Houses, long Since)
{
    /// <summary>
    /// 1 January 2026 in server seconds. Each villager had already played some hands by then, and plays more every day since.
    /// </summary>
    public const long BEGINNING = 1_767_225_600;

    /// <summary>
    /// The number of levels that villagers have, the number of hands that beginners had played at <see cref="BEGINNING"/>, and the factor
    /// by which the best villagers had played more.
    /// </summary>
    private const double LEVELS = 16, FEWEST_HANDS = 30, TIMES_AS_MANY = 800;

    /// <summary>Villagers who play only cups win one cup in this many hands.</summary>
    private const double HANDS_TO_A_CUP = 60;

    /// <summary>The big blinds of the locations where villagers usually play.</summary>
    private static readonly long[] m_BigBlinds = [100, 400, 2_000, 10_000, 50_000];

    public static VillagerLife Of(Villager villager, long now)
    {
        var days = Math.Max(0, now - BEGINNING) / SecondsIn.DAY;
        var way = (villager.Level - 1 + Share(villager, 0)) / LEVELS;
        var first = FEWEST_HANDS * Math.Pow(TIMES_AS_MANY, way);
        var hands = (long)(first * (1 + days * (0.002 + 0.018 * way * (0.5 + Share(villager, 1) / 2))));
        var won = (long)(hands * (0.17 + 0.1 * Share(villager, 2)));
        var blind = m_BigBlinds[villager.SaloonId % 1000 - 1];
        return new(
            hands,
            won,
            won * (long)(blind * (5 + 4 * Share(villager, 3))),
            blind * (long)(60 + 12 * Math.Log(hands) * (1 + Share(villager, 4))),
            won / 9,
            BestOf(villager, hands),
            (long)(hands * Share(villager, 5) / HANDS_TO_A_CUP),
            (int)(2 + Math.Pow(hands, 0.3) * (0.5 + Share(villager, 6))),
            (int)(3.6 * Math.Sqrt(hands) * (0.4 + 0.6 * Share(villager, 7))),
            BEGINNING - (long)(first * SecondsIn.DAY / 60));
    }

    /// <summary>
    /// Returns the best hand that a villager has had in this number of hands. The cards stay the same until the category changes.
    /// </summary>
    private static CardSet BestOf(Villager villager, long hands)
    {
        var (top, suit) = (5 + (int)(7 * Share(villager, 8)), (int)(4 * Share(villager, 9)));
        return CardSet.Of(hands switch
        {
            < 60 => Enumerable.Range(0, 5).Select(down => new Card((Suit)((suit + down) % 4), top - down)),
            < 200 => ((int[])[0, 1, 3, 4, 5]).Select(down => new Card((Suit)suit, top - down)),
            < 1_500 => Enumerable.Range(0, 5).Select(i => new Card((Suit)((suit + i) % 4), i < 3 ? top : top - 4)),
            < 12_000 => Enumerable.Range(0, 5).Select(i => new Card((Suit)(i % 4), i < 4 ? top : top - 3)),
            _ => Enumerable.Range(0, 5).Select(down => new Card((Suit)suit, top - down)),
        });
    }

    /// <summary>
    /// Returns a number between 0 and 1 that never changes for a villager. Each question, such as how often they win, has its own number.
    /// The numbers are spread evenly over all villagers.
    /// </summary>
    public static double Share(Villager villager, int question)
    {
        // The fractions of multiples of the golden ratio fill the range from 0 to 1 evenly.
        var steps = villager.Id % 1000 * (1 + 2 * question) * 0.618_033_988_75;
        return steps - Math.Floor(steps);
    }
}
