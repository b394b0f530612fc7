namespace Quillfern.Engine.Motion;

/// <summary>Advances all tweens of a stage, in the order in which they were made.</summary>
public sealed class Tweens
{
    private readonly List<Tween> m_Running = [];
    private int m_New;

    internal void Add(Tween tween)
    {
        m_Running.Add(tween);
        m_New++;
    }

    public void Step(float scaledSeconds, float unscaledSeconds)
    {
        m_Running.RemoveAll(static tween => tween.IsOver || tween.IsPart);
        m_New = 0;
        var count = m_Running.Count;
        for (var i = 0; i < count; i++)
        {
            m_Running[i].Advance(scaledSeconds, unscaledSeconds);
            if (m_Running[i].NeedsFullFrameRate) Stage.Current.KeepFullFrameRate();
        }
        Settle();
    }

    /// <summary>Shows the start of tweens that were made since the last step, so that no frame is drawn without them.</summary>
    internal void Settle()
    {
        var (end, first) = (m_Running.Count, m_Running.Count - m_New);
        m_New = 0;
        for (var i = first; i < end; i++) m_Running[i].Advance(0, 0);
    }

    internal void End(object of, bool complete)
    {
        // Tweens that are started by the callbacks of others are left alone, even if they have the same id or target.
        var count = m_Running.Count;
        for (var i = 0; i < count; i++)
            if (!m_Running[i].IsPart) m_Running[i].End(of, complete);
    }

    internal void Replace(Tween by)
    {
        var count = m_Running.Count;
        for (var i = 0; i < count; i++)
            if (m_Running[i] != by && by.MovesTheSameAs(m_Running[i])) m_Running[i].Kill();
    }

    internal void Pause(object of, bool pause)
    {
        foreach (var tween in m_Running)
        {
            if (tween.IsPart || !tween.Concerns(of)) continue;
            if (pause) tween.Pause();
            else tween.Resume();
        }
    }

    internal bool Runs(object of)
    {
        foreach (var tween in m_Running)
            if (!tween.IsPart && tween.Concerns(of)) return true;
        return false;
    }
}
