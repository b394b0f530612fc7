namespace Quillfern.Game.Poker.Offline;

/// <summary>Turns the chances of all hands into one rating. What a hand is worth depends on the number of players.</summary>
internal sealed class HandRankings(int players)
{
    private const int FEWEST = 2, MOST = 8;
    private const double WHOLE = 110;

    // The lowest rating of each hand from high card to royal flush, with a row for each number of players from two to eight.
    private static readonly int[][] m_Least =
    [
        [2, 9, 23, 33, 39, 42, 46, 50, 52, 54], [2, 8, 23, 33, 39, 42, 46, 50, 52, 54],
        [1, 7, 23, 34, 39, 43, 46, 50, 52, 54], [1, 6, 23, 34, 38, 43, 46, 50, 53, 55],
        [1, 6, 23, 35, 42, 44, 50, 53, 54, 55], [1, 5, 23, 35, 42, 46, 50, 53, 55, 56], [1, 4, 23, 35, 43, 46, 50, 53, 55, 56],
    ];

    // The highest rating of each hand, in the same order.
    private static readonly int[][] m_Most =
    [
        [8, 20, 31, 39, 46, 50, 52, 55, 56, 58], [7, 19, 30, 39, 46, 50, 52, 55, 56, 58],
        [6, 18, 30, 39, 46, 49, 53, 55, 56, 58], [6, 18, 29, 38, 45, 49, 53, 55, 56, 58],
        [5, 17, 29, 38, 45, 49, 54, 56, 57, 58], [4, 17, 28, 37, 44, 49, 54, 56, 57, 59], [3, 16, 28, 37, 46, 50, 55, 56, 57, 59],
    ];

    // How much the values of a hand's cards raise its rating. The gain for a value is at the index value - 1. It is divided by one number
    // for the hand's first value, and by another for the second value.
    private static readonly int[] m_HighHands = [1, 5, 10, 16, 23, 40, 55, 70, 90, 120, 160, 250, 300, 450, 500, 550];

    private static readonly (int[] Gains, int First, int Second)[] m_Hands =
    [
        ([1, 5, 10, 16, 23, 40, 55, 70, 90, 120, 160, 350, 460, 500, 500, 550], 580, 880),
        ([1, 5, 10, 13, 16, 32, 44, 70, 90, 220, 360, 450, 550, 600, 600, 600], 700, 1050),
        ([1, 5, 10, 16, 23, 40, 55, 70, 90, 120, 260, 350, 400, 480, 500, 550], 530, 630),
        ([1, 5, 10, 16, 23, 40, 55, 70, 90, 170, 200, 250, 300, 450, 450, 450], 430, 730),
        ([1, 5, 10, 16, 23, 40, 55, 70, 90, 140, 260, 350, 400, 500, 500, 550], 530, 830),
        ([1, 5, 10, 16, 23, 40, 55, 70, 130, 220, 360, 450, 500, 550, 500, 550], 430, 630),
        (m_HighHands, 430, 530), (m_HighHands, 430, 830), (m_HighHands, 430, 830), (m_HighHands, 430, 730),
    ];

    private readonly int m_Players = Math.Clamp(players, FEWEST, MOST) - FEWEST;

    /// <param name="from">
    /// Counts only hands that are worth at least as much as this one: a <see cref="HandValue"/> as a number, followed by its two values.
    /// Null to count all hands.
    /// </param>
    public double GetHandRanking(HandPercentagesRO chances, IReadOnlyList<int>? from = null)
    {
        var (ranking, start) = (0.0, from?[0] ?? 0);
        for (var hand = start; hand < m_Hands.Length; hand++)
        {
            if (chances[(HandValue)hand] is not { Total: not 0 } test) continue;
            var first = hand == start ? PartOf(from, 1) : CardCounts.TWO;
            for (var value = first; value <= CardCounts.ACE; value++)
            {
                ranking += CalcPercToRanking(hand, value, 0, test[value]);
                for (var second = hand == start && value == first ? PartOf(from, 2) : CardCounts.TWO; second <= CardCounts.ACE; second++)
                    ranking += CalcPercToRanking(hand, value, second, test[value, second]);
            }
        }
        return ranking;
    }

    private static int PartOf(IReadOnlyList<int>? from, int part) => Math.Max(CardCounts.TWO, from?.ElementAtOrDefault(part) ?? 0);

    private double CalcPercToRanking(int hand, int first, int second, double chance)
    {
        if (chance == 0) return 0;
        var (least, (gains, firstPart, secondPart)) = (m_Least[m_Players][hand], m_Hands[hand]);
        var room = (m_Most[m_Players][hand] - least) * WHOLE / 100;
        var gain = (double)gains[first - 1] / firstPart + (second == 0 ? 0 : (double)gains[second - 1] / secondPart);
        return (least + room * gain) * chance / 100;
    }
}
