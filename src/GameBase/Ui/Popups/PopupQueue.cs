using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.GameBase.Ui;

/// <summary>Popups that can wait until the player is in the lobby. They appear one by one, in the order of <see cref="Arrival"/>.</summary>
internal sealed class PopupQueue
{
    /// <summary>
    /// The most seconds for which a lobby without popups waits for one hold. After that, the hold is ended, and an error is logged if popups
    /// were waiting.
    /// </summary>
    private const float LONGEST_HOLD = 30;

    private readonly List<(Arrival Order, Action Show)> m_Waiting = [];
    private readonly List<Hold> m_Holds = [];

    /// <summary>
    /// Whether there has been other news than features that were unlocked, and the daily wheel, since the log-in. Introductions then wait for
    /// another day.
    /// </summary>
    private bool m_HasToldNews;

    public bool IsEmpty => m_Waiting.Count == 0 && m_Holds.Count == 0;

    public void Add(Arrival order, Action show) =>
        m_Waiting.Insert(m_Waiting.FindLastIndex(waiting => waiting.Order <= order) + 1, (order, show));

    public IDisposable HoldFrom(Arrival order)
    {
        var hold = new Hold(this, order);
        m_Holds.Add(hold);
        return hold;
    }

    /// <summary>Shows the next popup unless it is held back. Called in each frame in which a popup may appear.</summary>
    /// <param name="isOpen">Returns whether a popup is open now.</param>
    public void ShowNext(Func<bool> isOpen)
    {
        // Letters and reminders wait for each hold, so its time also runs out if no popup waits.
        if (IsHeld(m_Waiting.Count > 0 ? m_Waiting[0].Order : Arrival.Announcement) || m_Waiting.Count == 0) return;
        var (order, show) = m_Waiting[0];
        m_Waiting.RemoveAt(0);
        if (order == Arrival.Introduction && m_HasToldNews) return;
        show();
        m_HasToldNews |= order is not (Arrival.Opening or Arrival.Wheel) && isOpen();
    }

    public void Clear()
    {
        m_Waiting.Clear();
        m_Holds.Clear();
        m_HasToldNews = false;
    }

    private bool IsHeld(Arrival order)
    {
        for (var i = m_Holds.Count - 1; i >= 0; i--)
        {
            if (m_Holds[i].From > order) continue;
            m_Holds[i].Waited += Stage.Current.Time.RealDelta;
            if (m_Holds[i].Waited < LONGEST_HOLD) return true;
            if (m_Waiting.Count > 0) Log.Error($"Popups were held back from {m_Holds[i].From} on, but nothing has released them.");
            m_Holds.RemoveAt(i);
        }
        return false;
    }

    private sealed class Hold(PopupQueue queue, Arrival from) : IDisposable
    {
        public Arrival From => from;

        /// <summary>Seconds for which only this hold, or an earlier one, has kept popups from appearing.</summary>
        public float Waited { get; set; }

        public void Dispose() => queue.m_Holds.Remove(this);
    }
}
