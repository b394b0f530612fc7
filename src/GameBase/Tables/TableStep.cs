using Quillfern.Engine;

namespace Quillfern.GameBase.Tables;

/// <summary>
/// One table message on its way to the screen. The next one only begins when this one has ended. Ending it twice does no harm.
/// </summary>
public sealed class TableStep(Action<TableStep> play, bool counts, string name)
{
    private Action? m_Then;
    private Action<TableStep>? m_Ended;

    /// <summary>Whether the table may skip animations because this step is waiting.</summary>
    public bool Counts { get; } = counts;
    public bool IsOver { get; private set; }

    /// <summary>Called when everything about the message has been shown, or when it can't be shown.</summary>
    public void End()
    {
        if (IsOver) return;
        IsOver = true;
        m_Then.Raise();
        m_Ended?.Invoke(this);
    }

    /// <summary>Runs an action when the step is over, before the next step begins.</summary>
    public void WhenOver(Action action)
    {
        if (IsOver) action();
        else m_Then += action;
    }

    /// <param name="ended">Called once, when the step is over.</param>
    internal void Play(Action<TableStep> ended)
    {
        m_Ended = ended;
        play(this);
    }

    public override string ToString() => name;
}
