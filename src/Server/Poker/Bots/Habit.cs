namespace Quillfern.Server.Poker.Bots;

/// <summary>
/// How much more than others, or less, somebody does a thing. One number, and what he did lately counts most. What people usually do in a
/// moment is told each time, so that moments of every kind teach something about him.
/// </summary>
/// <param name="pace">How much one time changes it.</param>
public sealed class Habit(double pace)
{
    private const double MOST = 6;

    private double m_Lean;

    /// <summary>How often somebody does the thing where others do so with <paramref name="usual"/> of all hands.</summary>
    public double Share(double usual) => usual / (usual + (1 - usual) * Math.Exp(-m_Lean));

    public void Record(bool hasDone, double usual) => m_Lean = Math.Clamp(m_Lean + pace * ((hasDone ? 1 : 0) - Share(usual)), -MOST, MOST);
}
