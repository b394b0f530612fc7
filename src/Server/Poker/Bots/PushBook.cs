namespace Quillfern.Server.Poker.Bots;

/// <summary>
/// Knows with which share of all hands to go all in before the flop if nobody has bet yet, so that no other player can take advantage of
/// it. The shares are worked out once, from how often the hands beat each other: the player who goes all in and the players who can call
/// adapt to each other until nobody can do better.
/// </summary>
internal sealed class PushBook
{
    private const int MOST_BEHIND = 8, ROUNDS = 100;

    /// <summary>The pot before anybody has acted, in big blinds.</summary>
    private const double BLINDS = 1.5;

    private static readonly double[] m_Depths = [1, 2, 3, 4, 5, 6, 8, 10, 12, 15, 20, 25, 30, 40, 50, 65, 80, 100, 150, 200];
    private static readonly Lazy<PushBook> m_Full = new(() => new(StartingHands.Of(0)));

    private readonly double[,] m_Shares = new double[m_Depths.Length, MOST_BEHIND + 1];

    private PushBook(StartingHands hands)
    {
        for (var depth = 0; depth < m_Depths.Length; depth++)
            for (var behind = 1; behind <= MOST_BEHIND; behind++) m_Shares[depth, behind] = Solve(hands, m_Depths[depth], behind);
    }

    public static PushBook Instance => m_Full.Value;

    /// <param name="depth">The stack that can be lost, in big blinds.</param>
    /// <param name="behind">How many players can still call.</param>
    public double Share(double depth, int behind)
    {
        var at = Array.FindIndex(m_Depths, one => one >= depth);
        return m_Shares[at < 0 ? m_Depths.Length - 1 : at, Math.Clamp(behind, 1, MOST_BEHIND)];
    }

    private static double Solve(StartingHands hands, double depth, int behind)
    {
        var posted = behind == 1 ? 0.5 : 0;
        // The players who can call have posted the blinds. For simplicity, each counts as having paid an equal part.
        var answerCost = depth - (BLINDS - posted) / behind;
        var pot = 2 * depth + (behind == 1 ? 0 : BLINDS / 2);
        var (push, answer) = (0.0, 0.0);
        for (var round = 1; round <= ROUNDS; round++)
        {
            // Each side answers the other's average so far. If it answered only the latest value, both would go back and forth for ever.
            answer += (hands.ShareOf(chance => chance * pot > answerCost, push) - answer) / round;
            var alone = Math.Pow(1 - answer, behind);
            push += (hands.ShareOf(chance => alone * BLINDS + (1 - alone) * (chance * pot - depth + posted) > 0, answer) - push) / round;
        }
        return push;
    }
}
