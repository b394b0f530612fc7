using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.GameBase.Tables;

/// <summary>
/// Plays table messages one after the other. Each waits until the view has shown the previous one. If several are waiting, they are shown
/// without animation. If too many are waiting, the game connects to the table again.
/// </summary>
public sealed class TableQueue : Component, IUpdate
{
    private const int MAX_ACTIONS_IN_QUEUE_BEFORE_DISCONNECT = 10;

    /// <summary>
    /// Seconds of game time after which a step is ended even if nobody has reported its end, so that the table can't get stuck. Animations use
    /// game time, too, which stands still while the computer sleeps.
    /// </summary>
    private const double LONGEST_STEP = 20;

    private readonly Queue<TableStep> m_Waiting = new();

    /// <summary>Work to be done after certain steps. Each entry says how many steps have to be over before it.</summary>
    private readonly Queue<(int Over, Action Work)> m_Afterwards = new();
    private int m_Added, m_Over;
    private TableStep? m_Current;
    private double m_Began;
    private bool m_IsStarting;
    private bool m_IsPlaying;
    private bool m_IsClosed;

    /// <summary>Whether the queue is paused.</summary>
    public bool IsHeld
    {
        get;
        set
        {
            field = value;
            if (!value && m_Current is null && !m_IsPlaying && !m_IsStarting) Next();
        }
    }

    /// <summary>Whether everything is shown in full, however many messages are waiting.</summary>
    public bool TakesItsTime { get; set; }

    /// <summary>Whether the messages repeat what has happened before, so that they are shown without animation.</summary>
    public bool CatchesUp { get; set; }

    /// <summary>Whether messages are shown without animation now, because several are waiting or <see cref="CatchesUp"/> is set.</summary>
    public bool InstantAnimation { get; private set; }
    public bool IsIdle => m_Current is null && m_Waiting.Count == 0;

    public event Action<bool>? InstantAnimationChanged;

    /// <summary>Raised when the table has processed a message. The view may not have shown it yet.</summary>
    public event Action? Played;

    /// <summary>Raised when a message couldn't be played, so that something is missing on the screen.</summary>
    public event Action? StepFailed;

    /// <summary>
    /// Raised when more than ten messages are waiting, since the table can't keep up with the server. Never raised if
    /// <see cref="TakesItsTime"/> is set.
    /// </summary>
    public event Action? Overflowed;

    public void Add(TableStep step)
    {
        if (m_IsClosed) return;
        m_Waiting.Enqueue(step);
        m_Added++;
        CheckLength();
        if (m_Current is null && !m_IsStarting) Run(StartAtEndOfFrame());
    }

    public void Update()
    {
        if (m_Current is not { } step || Stage.Current.Time.Scaled - m_Began < LONGEST_STEP) return;
        Log.Error($"The end of {step} was never reported. The table continues without it.");
        step.End();
    }

    /// <summary>
    /// Runs an action as soon as everything that is waiting now has been shown, or when the queue is closed. Unlike a waiting message, the
    /// action doesn't make the table skip animations.
    /// </summary>
    public void WhenShown(Action work)
    {
        if (IsIdle || m_IsClosed) work();
        else m_Afterwards.Enqueue((m_Added, work));
    }

    /// <summary>
    /// Drops everything that is still waiting, since the server is about to describe the whole table again. What is being shown now ends as
    /// usual.
    /// </summary>
    public void Drop()
    {
        m_Over += m_Waiting.Count;
        m_Waiting.Clear();
        if (m_Current is null) RunAfterwards();
        CheckLength();
    }

    /// <summary>Drops everything that is still waiting. Called when the table has ended for the player or is destroyed.</summary>
    public void Close()
    {
        m_IsClosed = true;
        m_Waiting.Clear();
        m_Over = m_Added;
        RunAfterwards();
    }

    protected override void OnDestroy()
    {
        // While the game quits, the managers that would do this work may have ended.
        if (Stage.Current.IsQuitting) m_Afterwards.Clear();
        Close();
    }

    private IEnumerator StartAtEndOfFrame()
    {
        m_IsStarting = true;
        yield return new EndOfFrame();
        m_IsStarting = false;
        if (m_Current is null) Next();
    }

    // A step may end while it is being played. This loop then plays the next one, so that the calls aren't nested ever deeper.
    private void Next()
    {
        m_IsPlaying = true;
        while (m_Current is null && !IsHeld && m_Waiting.TryDequeue(out var step)) Play(step);
        m_IsPlaying = false;
    }

    private void Play(TableStep step)
    {
        m_Current = step;
        m_Began = Stage.Current.Time.Scaled;
        try
        {
            step.Play(Finish);
        }
        catch (Exception fault)
        {
            Log.Error($"{step} can't be played.", fault);
            step.End();
            StepFailed.Raise();
        }
        Played.Raise();
        CheckLength();
    }

    private void Finish(TableStep step)
    {
        if (m_Current != step) return;
        m_Current = null;
        m_Over++;
        RunAfterwards();
        if (!m_IsPlaying) Next();
    }

    private void RunAfterwards()
    {
        while (m_Afterwards.TryPeek(out var next) && next.Over <= m_Over) m_Afterwards.Dequeue().Work();
    }

    private void CheckLength()
    {
        if (TakesItsTime) return;
        var counted = 0;
        foreach (var step in m_Waiting)
            if (step.Counts) counted++;
        if ((CatchesUp || counted > 1) != InstantAnimation)
        {
            InstantAnimation = !InstantAnimation;
            InstantAnimationChanged.Raise(InstantAnimation);
        }
        if (m_Waiting.Count > MAX_ACTIONS_IN_QUEUE_BEFORE_DISCONNECT) Overflowed.Raise();
    }
}
