using Quillfern.Server.Core;
using Quillfern.Server.Poker.Tables;

namespace Quillfern.Server.Cups;

/// <summary>Raises the blinds by the time that has been played.</summary>
internal sealed class BlindClock(IReadOnlyList<Blinds> levels, TimeSpan step, ServerClock clock)
{
    private TimeSpan m_Before;
    private TimeSpan? m_Since;

    public TimeSpan Played
    {
        get => m_Before + (m_Since is { } since ? clock.Steady - since : TimeSpan.Zero);
        set => (m_Before, m_Since) = (value, m_Since is null ? null : clock.Steady);
    }

    /// <summary>Of the next hand: the running one keeps its blinds.</summary>
    public int Level { get; private set; }

    public Blinds Blinds => levels[Level];

    /// <summary>Zero or less when they rise with the next hand; null at the last level.</summary>
    public TimeSpan? UntilNext => Level + 1 < levels.Count ? (Level + 1) * step - Played : null;

    public void Start() => m_Since ??= clock.Steady;

    public void Stop() => (m_Before, m_Since) = (Played, null);

    /// <summary>Called between two hands; true when more is to be put in from now on.</summary>
    public bool Raise()
    {
        var due = Math.Min(levels.Count - 1, (int)(Played / step));
        if (due <= Level) return false;
        Level = due;
        return true;
    }
}
