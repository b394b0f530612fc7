namespace Quillfern.Server.Poker.Bots;

/// <summary>
/// How much more or less often than others a player does something. Recent moves count most. Each move is compared with what players
/// usually do in that situation, so that situations of all kinds add up to one number.
/// </summary>
/// <param name="pace">How much a single move changes the number.</param>
public sealed class Habit(double pace)
{
    private const double MOST = 6;

    private double m_Tendency;

    /// <summary>
    /// Returns how often the player does it in a situation where others do it with <paramref name="usual"/> of all hands.
    /// </summary>
    public double Share(double usual) => usual / (usual + (1 - usual) * Math.Exp(-m_Tendency));

    public void Record(bool hasDone, double usual) => m_Tendency = Math.Clamp(m_Tendency + pace * ((hasDone ? 1 : 0) - Share(usual)), -MOST, MOST);
}
