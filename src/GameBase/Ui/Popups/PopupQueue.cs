using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.Game.Ui;

/// <summary>Popups that can wait until the player is in the lobby. They appear one by one, in the order of <see cref="Arrival"/>.</summary>
internal sealed class PopupQueue
{
    /// <summary>The most seconds for which popups wait for one hold. After that, the hold is ended, and an error is logged.</summary>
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

    /// <summary>Shows the next popup unless it is held back. Called in each frame in which a popup may appear.</summary>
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
            Log.Error($"Popups were held back from {m_Holds[i].From} on, but nothing has released them.");
            m_Holds.RemoveAt(i);
        }
        return false;
    }

    private sealed class Hold(PopupQueue queue, Arrival from) : IDisposable
    {
        public Arrival From => from;

        /// <summary>Seconds for which popups have waited only because of this hold.</summary>
        public float Waited { get; set; }

        public void Dispose() => queue.m_Holds.Remove(this);
    }
}
