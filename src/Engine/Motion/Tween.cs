using Quillfern.Engine.Hosting;

namespace Quillfern.Engine.Motion;

/// <summary>What follows when a tween has come to its end and is to run again.</summary>
public enum Rounds
{
    Restart,
    Yoyo,

    /// <summary>Each round goes on from where the one before ended.</summary>
    Incremental,
}

/// <summary>
/// Changes something over time, beginning with the frame in which it was made; one of length 0 is done within that frame. It ends in one
/// of two ways: <see cref="Complete()"/> jumps to the end and reports it, <see cref="Kill()"/> leaves everything as it is.
/// <c>await tween.Ended()</c> tells which.
/// </summary>
public abstract partial class Tween
{
    private const int ENDLESS = int.MaxValue;

    private object? m_Id;
    private Action? m_OnStart, m_OnUpdate, m_OnComplete, m_OnKill;
    private TaskCompletionSource<bool>? m_Ended;
    private CancellationToken m_Token;
    private double m_Time;
    private float m_Delay;
    private int m_Times = 1;
    private bool m_Unscaled, m_Paused, m_Begun, m_Completing, m_IsScenery;

    private protected Tween() => Stage.Current.Tweens.Add(this);

    public object? Target { get; private set; }
    public bool IsCompleted { get; private set; }
    public bool IsKilled { get; private set; }
    public bool IsOver => IsCompleted || IsKilled;

    /// <summary>Seconds of one round.</summary>
    private protected abstract float Length { get; }
    private protected Rounds Kind { get; private set; }

    /// <summary>Moved by a sequence, not by the frames.</summary>
    internal bool IsPart { get; set; }
    internal bool IsEndless => m_Times == ENDLESS;

    /// <summary>Something moves that the eye should follow. What turns for ever is scenery.</summary>
    internal bool NeedsFullFrameRate => m_Begun && !m_Paused && !IsEndless && !m_IsScenery;
    internal float WholeLength => m_Delay + Length * m_Times;

    public Tween Delay(float seconds) => With(ref m_Delay, Math.Max(seconds, 0));

    /// <summary>Runs on while the game's time stands still.</summary>
    public Tween Unscaled() => With(ref m_Unscaled, true);

    /// <summary>Nobody waits for this tween: as many pictures are enough for it as for what turns for ever.</summary>
    public Tween Scenery() => With(ref m_IsScenery, true);

    /// <summary>Any object or text by which the tween can be stopped; several tweens may share it.</summary>
    public Tween Id(object id) => With(ref m_Id, id);

    /// <summary>The tween ends when its target is destroyed.</summary>
    public Tween Of(object target)
    {
        Target = target;
        return this;
    }

    public Tween Repeat(int times, Rounds kind = Rounds.Restart)
    {
        Kind = kind;
        return With(ref m_Times, Math.Max(times, 1));
    }

    public Tween Forever(Rounds kind = Rounds.Restart) => Repeat(ENDLESS, kind);

    /// <summary>Called when the delay is over.</summary>
    public Tween OnStart(Action action) => With(ref m_OnStart, m_OnStart + action);
    public Tween OnUpdate(Action action) => With(ref m_OnUpdate, m_OnUpdate + action);
    public Tween OnComplete(Action action) => With(ref m_OnComplete, m_OnComplete + action);

    /// <summary>Called when the tween was stopped before its end.</summary>
    public Tween OnKill(Action action) => With(ref m_OnKill, m_OnKill + action);

    /// <summary>Stops, where they are, other tweens of the same property of the same target.</summary>
    public Tween Replacing()
    {
        Stage.Current.Tweens.Replace(this);
        return this;
    }

    private Tween With<T>(ref T field, T value)
    {
        field = value;
        return this;
    }

    public void Pause() => m_Paused = true;
    public void Resume() => m_Paused = false;

    /// <summary>Jumps to the end and reports it. An endless tween has none and stops where it is.</summary>
    public void Complete()
    {
        if (m_Completing || IsOver) return;
        if (IsEndless)
        {
            Kill();
            return;
        }
        m_Completing = true;
        GoTo(double.PositiveInfinity);
    }

    /// <summary>Stops the tween where it is; the completion is not reported.</summary>
    public void Kill()
    {
        if (IsOver) return;
        IsKilled = true;
        Stopped();
        Call(m_OnKill);
        m_Ended?.TrySetResult(false);
    }

    /// <summary>
    /// Ends with the tween: true when it was completed, false when it was stopped or its target destroyed. Cancelling stops it where it is.
    /// </summary>
    public Task<bool> Ended(CancellationToken token = default)
    {
        if (token.CanBeCanceled) m_Token = token;
        if (token.IsCancellationRequested) Kill();
        if (IsOver) return Task.FromResult(IsCompleted);
        m_Ended ??= new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        return m_Ended.Task;
    }

    internal void Advance(float scaled, float unscaled)
    {
        if (IsOver || IsPart) return;
        if (m_Token.IsCancellationRequested) Kill();
        else GoTo(m_Paused ? m_Time : m_Time + (m_Unscaled ? unscaled : scaled));
    }

    /// <summary>Takes on the state of a moment, counted from the start of the delay.</summary>
    internal void GoTo(double time)
    {
        if (IsOver) return;
        if (Target is Live { IsDestroyed: true })
        {
            Kill();
            return;
        }
        m_Time = time;
        if (time < m_Delay) return;
        try
        {
            Move(time - m_Delay);
        }
        catch (Exception fault)
        {
            Log.Error("A tween failed.", fault);
            Kill();
        }
    }

    private void Move(double time)
    {
        if (!m_Begun)
        {
            m_Begun = true;
            Begin();
            Call(m_OnStart);
            if (IsOver) return;
        }
        var length = Length;
        var round = length > 0 ? (int)(time / length) : m_Times;
        var isLast = round >= m_Times || length <= 0;
        if (isLast) Show(IsEndless ? 0 : m_Times - 1, length);
        else Show(round, (float)(time - (double)round * length));
        if (IsOver) return;
        Call(m_OnUpdate);
        if (isLast && !IsOver) Finish();
    }

    private void Finish()
    {
        IsCompleted = true;
        Call(m_OnComplete);
        m_Ended?.TrySetResult(true);
    }

    /// <summary>Back to the beginning, for the next round of a sequence. What was stopped stays so.</summary>
    internal void Rewind()
    {
        if (IsKilled) return;
        if (m_Begun) Restore();
        (m_Begun, m_Completing, IsCompleted, m_Time) = (false, false, false, 0);
    }

    /// <summary>Takes the values from which it starts.</summary>
    private protected virtual void Begin() { }

    /// <summary>Shows the state after some seconds of a round, the first of which is 0.</summary>
    private protected abstract void Show(int round, float time);

    /// <summary>Puts back what it has changed.</summary>
    private protected virtual void Restore() { }

    private protected virtual void Stopped() { }

    internal virtual bool MovesTheSameAs(Tween other) => false;

    /// <summary>Stops or completes the tween, or what is inside it, when it bears the id or the target.</summary>
    internal virtual void End(object of, bool complete)
    {
        if (!Bears(of)) return;
        if (complete) Complete();
        else Kill();
    }

    /// <summary>Whether the tween, or something inside it, bears the id or the target.</summary>
    internal virtual bool Concerns(object of) => Bears(of);

    private protected bool Bears(object of) => !IsOver && (ReferenceEquals(Target, of) || Equals(m_Id, of));

    private static void Call(Action? action)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception fault)
        {
            Log.Error("A tween's callback failed.", fault);
        }
    }
}
