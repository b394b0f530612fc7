namespace Quillfern.Game.Poker.Table;

/// <summary>
/// One table message on its way to the screen. The next one begins when this one, and no other, has ended; ending it twice is harmless.
/// </summary>
public sealed class TableStep(Action<TableStep> play, bool counts, string name)
{
    /// <summary>Waiting steps that count make the table hurry.</summary>
    public bool Counts { get; } = counts;
    public bool IsOver { get; private set; }

    internal event Action<TableStep>? Ended;

    /// <summary>Everything of it has been shown.</summary>
    public void End()
    {
        if (IsOver) return;
        IsOver = true;
        Ended?.Invoke(this);
    }

    internal void Play() => play(this);

    public override string ToString() => name;
}
