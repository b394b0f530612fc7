using System.Numerics;
using Quillfern.Cards;

namespace Quillfern.Server.Poker.Bots;

/// <summary>
/// How strong each starting hand is, if all five table cards are dealt. Worked out once for each deck, by dealing the cards many times.
/// </summary>
internal sealed class StartingHands
{
    private const int VALUES = 13, KINDS = VALUES * VALUES, STEPS = 100, DEALS = 60_000;

    private static readonly Lazy<StartingHands>[] m_Decks = [.. Enumerable.Range(0, VALUES).Select(lowest => new Lazy<StartingHands>(() => new(lowest)))];

    /// <summary>For each kind of hand, the share of hands that are stronger.</summary>
    private readonly double[] m_Places = new double[KINDS];

    /// <summary>For each kind of hand, the chance to win against the best 1% of all hands, the best 2%, and so on.</summary>
    private readonly float[] m_Chances = new float[KINDS * STEPS];

    /// <summary>The kind of hand at each hundredth of the ranking, from the best to the worst.</summary>
    private readonly int[] m_Steps;

    private StartingHands(int lowest)
    {
        var duels = new Matchups(lowest);
        int[] kinds =
        [
            .. Enumerable.Range(0, KINDS).Where(kind => IsIn(kind, lowest))
                .OrderByDescending(kind => duels.Chance(kind, Enumerable.Range(0, KINDS).Where(other => IsIn(other, lowest)))),
        ];
        var all = (double)kinds.Sum(Ways);
        var better = 0;
        foreach (var kind in kinds)
        {
            m_Places[kind] = better / all;
            better += Ways(kind);
        }
        for (var step = 0; step < STEPS; step++)
        {
            int[] best = [.. kinds.Where(kind => m_Places[kind] <= (double)step / STEPS)];
            foreach (var kind in kinds) m_Chances[kind * STEPS + step] = (float)duels.Chance(kind, best);
        }
        m_Steps = [.. Enumerable.Range(0, STEPS).Select(step => kinds.Last(kind => m_Places[kind] <= (double)step / STEPS))];
    }

    /// <param name="lowest">The value of the lowest cards in the deck. Twos have the value 0.</param>
    public static StartingHands Of(int lowest) => m_Decks[lowest].Value;

    /// <summary>Returns the share of hands that are stronger: 0 for the best cards, nearly 1 for the worst.</summary>
    public double PlaceOf(CardSet pair) => m_Places[KindOf(pair)];

    /// <summary>Returns the chance to win against a rival who holds one of the best hands.</summary>
    /// <param name="share">The share of all hands that the rival may hold, counted from the best. 1 for any two cards.</param>
    public double Chance(CardSet pair, double share) => Chance(KindOf(pair), share);

    /// <summary>Returns the share of all hands that are worth playing.</summary>
    /// <param name="isWorthIt">
    /// Decides for one hand. Receives its chance to win against a rival who holds one of the best <paramref name="share"/> of hands.
    /// </param>
    public double ShareOf(Func<double, bool> isWorthIt, double share) => m_Steps.Count(kind => isWorthIt(Chance(kind, share))) / (double)STEPS;

    private double Chance(int kind, double share) => m_Chances[kind * STEPS + Math.Clamp((int)(share * STEPS), 1, STEPS) - 1];

    /// <summary>Numbers a hand by its two values and by whether both cards have the same suit.</summary>
    private static int KindOf(CardSet pair)
    {
        int one = BitOperations.TrailingZeroCount(pair.Bits), other = BitOperations.Log2(pair.Bits);
        int low = Math.Min(one % 16, other % 16), high = Math.Max(one % 16, other % 16);
        return one / 16 == other / 16 ? high * VALUES + low : low * VALUES + high;
    }

    private static bool IsIn(int kind, int lowest) => kind / VALUES >= lowest && kind % VALUES >= lowest;

    /// <summary>Returns in how many ways a hand of this kind can be dealt.</summary>
    private static int Ways(int kind) => (kind / VALUES).CompareTo(kind % VALUES) switch { 0 => 6, > 0 => 4, _ => 12 };

    /// <summary>How often each kind of hand beats each other kind.</summary>
    private sealed class Matchups
    {
        private readonly int[] m_Won = new int[KINDS * KINDS], m_Fought = new int[KINDS * KINDS];

        public Matchups(int lowest)
        {
            var deck = new UnseenCards(stackalloc CardSet[52], CardSet.Below(lowest), new(1));
            var hands = (deck.Count - 5) / 2;
            Span<int> kinds = stackalloc int[hands];
            Span<HandRank> ranks = stackalloc HandRank[hands];
            for (var deal = 0; deal < DEALS; deal++)
            {
                deck.Collect();
                var table = deck.Draw() | deck.Draw() | deck.Draw() | deck.Draw() | deck.Draw();
                for (var i = 0; i < hands; i++)
                {
                    var pair = deck.Draw() | deck.Draw();
                    (kinds[i], ranks[i]) = (KindOf(pair), HandEvaluator.Evaluate(table | pair));
                    for (var rival = 0; rival < i; rival++) Record(kinds[i], kinds[rival], ranks[i].CompareTo(ranks[rival]));
                }
            }
        }

        public double Chance(int kind, IEnumerable<int> rivals)
        {
            var (won, fought) = (0.0, 0.0);
            foreach (var rival in rivals)
            {
                won += m_Won[kind * KINDS + rival];
                fought += m_Fought[kind * KINDS + rival];
            }
            return fought == 0 ? 0.5 : won / (2 * fought);
        }

        private void Record(int kind, int rival, int result)
        {
            m_Won[kind * KINDS + rival] += 1 + result;
            m_Won[rival * KINDS + kind] += 1 - result;
            m_Fought[kind * KINDS + rival]++;
            m_Fought[rival * KINDS + kind]++;
        }
    }
}
