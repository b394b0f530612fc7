namespace Quillfern.Engine.Motion;

/// <summary>
/// Runs tweens and calls actions at set times. Each tween reads its start value when its turn comes. When the sequence repeats, all start
/// values are restored first.
/// </summary>
public sealed class Sequence(Ease ease = Ease.Linear) : Tween
{
    private readonly List<(float At, Tween Tween)> m_Parts = [];
    private float m_Length, m_LastStart;
    private int m_Round;

    private protected override float Length => m_Length;

    /// <summary>Adds a tween that starts after everything added so far.</summary>
    public Sequence Append(Tween tween) => Insert(m_Length, tween);

    /// <summary>Adds a tween that starts together with the one added last.</summary>
    public Sequence Join(Tween tween) => Insert(m_LastStart, tween);

    public Sequence Insert(float at, Tween tween)
    {
        if (tween.IsEndless) throw new ArgumentException("Nothing could follow an endless tween.", nameof(tween));
        tween.IsPart = true;
        var place = m_Parts.Count;
        while (place > 0 && m_Parts[place - 1].At > at) place--;
        m_Parts.Insert(place, (at, tween));
        m_LastStart = at;
        m_Length = Math.Max(m_Length, at + tween.WholeLength);
        return this;
    }

    public Sequence Interval(float seconds)
    {
        m_Length += seconds;
        return this;
    }

    public Sequence Call(Action action) => Append(new Moment(action));

    private protected override void Show(int round, float time)
    {
        for (; m_Round < round && !IsOver; m_Round++)
        {
            RunTo(double.PositiveInfinity);
            Restore();
        }
        // At the end of the sequence, move all parts to their own end, since rounding could otherwise stop the last ones just before it.
        RunTo(time >= m_Length ? double.PositiveInfinity : m_Length * Math.Max(ease.At(time / m_Length), 0));
    }

    private void RunTo(double time)
    {
        for (var i = 0; i < m_Parts.Count && !IsOver; i++)
            if (m_Parts[i].At <= time) m_Parts[i].Tween.GoTo(time - m_Parts[i].At);
    }

    private protected override void Begin() => m_Round = 0;

    private protected override void Restore()
    {
        for (var i = m_Parts.Count - 1; i >= 0; i--) m_Parts[i].Tween.Rewind();
    }

    private protected override void Stopped()
    {
        foreach (var (_, tween) in m_Parts) tween.Kill();
    }

    internal override void End(object of, bool complete)
    {
        base.End(of, complete);
        for (var i = 0; i < m_Parts.Count && !IsOver; i++) m_Parts[i].Tween.End(of, complete);
    }

    internal override bool Concerns(object of)
    {
        if (Bears(of)) return true;
        foreach (var (_, tween) in m_Parts)
            if (!IsOver && tween.Concerns(of)) return true;
        return false;
    }

    private sealed class Moment(Action action) : Tween
    {
        private protected override float Length => 0;
        private protected override void Show(int round, float time) => action();
    }
}
