namespace Quillfern.Server.Villagers;

/// <summary>
/// How much more or less often than others a player does something, such as raising. Recent moves count most. Each move is compared with
/// what players usually do in the same situation, so that moves from different situations can be counted together.
/// </summary>
/// <param name="pace">How much a single move changes the habit.</param>
public sealed class Habit(double pace)
{
    private const double MOST = 6;

    private double m_Tendency;

    /// <summary>
    /// Returns the share of hands with which the player makes this move, in a situation where others make it with <paramref name="usual"/>
    /// of all hands.
    /// </summary>
    public double Share(double usual) => usual / (usual + (1 - usual) * Math.Exp(-m_Tendency));

    public void Record(bool hasDone, double usual) => m_Tendency = Math.Clamp(m_Tendency + pace * ((hasDone ? 1 : 0) - Share(usual)), -MOST, MOST);
}
