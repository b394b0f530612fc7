namespace Quillfern.Engine;

/// <summary>Starts new live objects, and updates those that are an <see cref="IUpdate"/> in every frame.</summary>
internal sealed class Loop
{
    private readonly List<Live> m_New = [];
    private readonly List<Live?> m_Updated = [];
    private bool m_HasGaps;

    public void Add(Live live)
    {
        if (!live.IsStarted) m_New.Add(live);
        if (live is IUpdate) m_Updated.Add(live);
    }

    public void Remove(Live live)
    {
        if (live is not IUpdate) return;
        // Only leave a gap, since Step may be going through the list at this moment.
        var at = m_Updated.IndexOf(live);
        if (at < 0) return;
        m_Updated[at] = null;
        m_HasGaps = true;
    }

    public bool HasNew => m_New.Count > 0;

    public void Start()
    {
        for (var i = 0; i < m_New.Count; i++) m_New[i].Start();
        m_New.Clear();
    }

    public void Step()
    {
        var count = m_Updated.Count;
        for (var i = 0; i < count; i++)
            if (m_Updated[i] is { IsStarted: true } live) Live.Guard(live, static live => ((IUpdate)live).Update());
        if (!m_HasGaps) return;
        m_Updated.RemoveAll(static live => live is null);
        m_HasGaps = false;
    }
}
