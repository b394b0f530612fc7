using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.Game.Ui;

/// <summary>Popups that can wait. They come one by one, in the order of their arrival.</summary>
internal sealed class PopupQueue
{
    /// <summary>Whoever needs longer has failed, and the others go on.</summary>
    private const float LONGEST_HOLD = 30;

    private readonly List<(Arrival Order, Action Show)> m_Waiting = [];
    private readonly List<Hold> m_Holds = [];

    public bool HasNext => m_Waiting.Count > 0;
    public bool IsEmpty => !HasNext && m_Holds.Count == 0;

    public void Add(Arrival order, Action show) =>
        m_Waiting.Insert(m_Waiting.FindLastIndex(waiting => waiting.Order <= order) + 1, (order, show));

    public IDisposable HoldFrom(Arrival order)
    {
        var hold = new Hold(this, order);
        m_Holds.Add(hold);
        return hold;
    }

    /// <summary>Called in each frame in which a popup may come.</summary>
    public void ShowNext()
    {
        if (!HasNext || IsHeld(m_Waiting[0].Order)) return;
        var show = m_Waiting[0].Show;
        m_Waiting.RemoveAt(0);
        show();
    }

    public void Clear()
    {
        m_Waiting.Clear();
        m_Holds.Clear();
    }

    private bool IsHeld(Arrival order)
    {
        for (var i = m_Holds.Count - 1; i >= 0; i--)
        {
            if (m_Holds[i].From > order) continue;
            m_Holds[i].Waited += Stage.Current.Time.RealDelta;
            if (m_Holds[i].Waited < LONGEST_HOLD) return true;
            Log.Error($"Popups were held back from {m_Holds[i].From} on, and nothing came.");
            m_Holds.RemoveAt(i);
        }
        return false;
    }

    private sealed class Hold(PopupQueue queue, Arrival from) : IDisposable
    {
        public Arrival From => from;

        /// <summary>How long something has waited for this hold to end while nothing else was on the screen.</summary>
        public float Waited { get; set; }

        public void Dispose() => queue.m_Holds.Remove(this);
    }
}
