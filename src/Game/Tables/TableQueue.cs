using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.Game.Tables;

/// <summary>
/// Plays table messages one after the other, each when the view has shown the one before. When they pile up they are shown without
/// animation; when there are too many, the table has lost touch with its server.
/// </summary>
public sealed class TableQueue : Component, IUpdate
{
    private const int MAX_ACTIONS_IN_QUEUE_BEFORE_DISCONNECT = 10;

    /// <summary>No message takes as long to show. One that is never reported must not stop the table.</summary>
    private const double LONGEST_STEP = 20;

    private readonly Queue<TableStep> m_Waiting = new();

    /// <summary>What follows steps, by how many of them must be over.</summary>
    private readonly Queue<(int Over, Action Work)> m_Afterwards = new();
    private int m_Added, m_Over;
    private TableStep? m_Current;
    private double m_Began;
    private bool m_IsStarting;
    private bool m_IsPlaying;
    private bool m_IsClosed;

    /// <summary>Nothing more is shown for now.</summary>
    public bool IsHeld
    {
        get;
        set
        {
            field = value;
            if (!value && m_Current is null && !m_IsPlaying && !m_IsStarting) Next();
        }
    }

    /// <summary>However much waits, all of it is shown.</summary>
    public bool TakesItsTime { get; set; }

    /// <summary>Whatever comes is old already, and shown at once.</summary>
    public bool CatchesUp { get; set; }

    /// <summary>Show things at once, since more are waiting.</summary>
    public bool InstantAnimation { get; private set; }
    public bool IsIdle => m_Current is null && m_Waiting.Count == 0;

    public event Action<bool>? InstantAnimationChanged;

    /// <summary>The table knows what a message has told, though that may still be on its way to the screen.</summary>
    public event Action? Played;

    /// <summary>A message could not be played, so something is missing on the screen.</summary>
    public event Action? StepFailed;

    /// <summary>Eleven messages wait: the table can't have followed what happened.</summary>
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
        if (m_Current is not { } step || Stage.Current.Time.Real - m_Began < LONGEST_STEP) return;
        Log.Error($"Nobody has told the end of {step}; the table goes on without it.");
        step.End();
    }

    /// <summary>
    /// Does something as soon as all that waits now has been shown, or when nobody looks any more. However much of this there is, the table
    /// is no slower for it.
    /// </summary>
    public void WhenShown(Action work)
    {
        if (IsIdle || m_IsClosed) work();
        else m_Afterwards.Enqueue((m_Added, work));
    }

    /// <summary>What a table still has to tell when the player has gone concerns nobody.</summary>
    public void Close()
    {
        m_IsClosed = true;
        m_Waiting.Clear();
        m_Over = m_Added;
        RunAfterwards();
    }

    protected override void OnDestroy() => Close();

    private IEnumerator StartAtEndOfFrame()
    {
        m_IsStarting = true;
        yield return new EndOfFrame();
        m_IsStarting = false;
        if (m_Current is null) Next();
    }

    // A step may end while it is being played, so this is a loop and not a call from within.
    private void Next()
    {
        m_IsPlaying = true;
        while (m_Current is null && !IsHeld && m_Waiting.TryDequeue(out var step)) Play(step);
        m_IsPlaying = false;
    }

    private void Play(TableStep step)
    {
        m_Current = step;
        m_Began = Stage.Current.Time.Real;
        step.Ended += Finish;
        try
        {
            step.Play();
        }
        catch (Exception fault)
        {
            Log.Error($"{step} can't be played.", fault);
            step.End();
            StepFailed?.Invoke();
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
            InstantAnimationChanged?.Invoke(InstantAnimation);
        }
        if (m_Waiting.Count > MAX_ACTIONS_IN_QUEUE_BEFORE_DISCONNECT) Overflowed?.Invoke();
    }
}
