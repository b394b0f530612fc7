using Quillfern.Engine;

namespace Quillfern.Game.Tables;

/// <summary>
/// One table message on its way to the screen. The next one begins when this one, and no other, has ended; ending it twice is harmless.
/// </summary>
public sealed class TableStep(Action<TableStep> play, bool counts, string name)
{
    private Action? m_Then;

    /// <summary>Waiting steps that count make the table hurry.</summary>
    public bool Counts { get; } = counts;
    public bool IsOver { get; private set; }

    internal event Action<TableStep>? Ended;

    /// <summary>Everything of the message has been shown.</summary>
    public void End()
    {
        if (IsOver) return;
        IsOver = true;
        m_Then.Raise();
        Ended?.Invoke(this);
    }

    /// <summary>Does something when it has been shown, before the next one begins.</summary>
    public void WhenOver(Action action)
    {
        if (IsOver) action();
        else m_Then += action;
    }

    internal void Play() => play(this);

    public override string ToString() => name;
}
