using Quillfern.Server.Core;
using Quillfern.Server.Poker.Tables;

namespace Quillfern.Server.Cups;

/// <summary>Raises the blinds as time passes, but only while the tournament is being played.</summary>
internal sealed class BlindClock(IReadOnlyList<Blinds> levels, TimeSpan step, ServerClock clock)
{
    private TimeSpan m_PlayedBefore;
    private TimeSpan? m_RunningSince;

    public TimeSpan Played
    {
        get => m_PlayedBefore + (m_RunningSince is { } since ? clock.Steady - since : TimeSpan.Zero);
        set => (m_PlayedBefore, m_RunningSince) = (value, m_RunningSince is null ? null : clock.Steady);
    }

    /// <summary>The level of the blinds, from 0. It only changes between two hands.</summary>
    public int Level { get; private set; }

    public Blinds Blinds => levels[Level];

    /// <summary>The time until the blinds rise. Zero or less if they rise with the next hand, null at the last level.</summary>
    public TimeSpan? UntilNext => Level + 1 < levels.Count ? (Level + 1) * step - Played : null;

    public void Start() => m_RunningSince ??= clock.Steady;

    public void Stop() => (m_PlayedBefore, m_RunningSince) = (Played, null);

    /// <summary>Raises the blinds if it's time. Called between two hands. Returns whether they have risen.</summary>
    public bool Raise()
    {
        var due = Math.Min(levels.Count - 1, (int)(Played / step));
        if (due <= Level) return false;
        Level = due;
        return true;
    }
}
