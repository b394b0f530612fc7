using Quillfern.Engine.Hosting;

namespace Quillfern.Engine.Motion;

/// <summary>How a tween that repeats begins its next round.</summary>
public enum Rounds
{
    Restart,
    Yoyo,

    /// <summary>Each round continues from where the last one ended.</summary>
    Incremental,
}

/// <summary>
/// A change over time. Without a delay, it begins in the frame in which it was made; with length 0, it also ends in that frame.
/// <see cref="Complete()"/> jumps to the end and reports it, <see cref="Kill()"/> leaves everything as it is. <c>await tween.Ended()</c>
/// returns whether the tween has reached its end.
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

    /// <summary>Whether the tween is advanced by a sequence instead of directly in each frame.</summary>
    internal bool IsPart { get; set; }
    internal bool IsEndless => m_Times == ENDLESS;

    /// <summary>
    /// Whether the tween shows a motion that the player follows. Endless ones are scenery, for which fewer frames will do.
    /// </summary>
    internal bool NeedsFullFrameRate => m_Begun && !m_Paused && !IsEndless && !m_IsScenery;
    internal float WholeLength => m_Delay + Length * m_Times;

    public Tween Delay(float seconds) => With(ref m_Delay, Math.Max(seconds, 0));

    /// <summary>Lets the tween run in real time, even while game time stands still.</summary>
    public Tween Unscaled() => With(ref m_Unscaled, true);

    /// <summary>Marks the tween as scenery, for which fewer frames will do, as for endless tweens.</summary>
    public Tween Scenery() => With(ref m_IsScenery, true);

    /// <summary>Sets an object or text by which the tween can be stopped. Several tweens may share it.</summary>
    public Tween Id(object id) => With(ref m_Id, id);

    /// <summary>Sets the target. If the target is a node or component, the tween ends when it is destroyed.</summary>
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

    /// <summary>Adds an action for the moment when the delay is over.</summary>
    public Tween OnStart(Action action) => With(ref m_OnStart, m_OnStart + action);
    public Tween OnUpdate(Action action) => With(ref m_OnUpdate, m_OnUpdate + action);
    public Tween OnComplete(Action action) => With(ref m_OnComplete, m_OnComplete + action);

    /// <summary>Adds an action for the case that the tween is stopped before its end.</summary>
    public Tween OnKill(Action action) => With(ref m_OnKill, m_OnKill + action);

    /// <summary>Stops other tweens of the same property of the same target where they are.</summary>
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

    /// <summary>Jumps to the end and reports it. An endless tween has no end, so it stops where it is.</summary>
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
    /// Returns a task that ends with the tween: true if it was completed, false if it was stopped or its target destroyed. Cancelling stops
    /// the tween where it is.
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

    /// <summary>Shows the state at a time in seconds, counted from the start of the delay.</summary>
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

    /// <summary>Goes back to the beginning, for the next round of a sequence. A tween that was stopped stays stopped.</summary>
    internal void Rewind()
    {
        if (IsKilled) return;
        if (m_Begun) Restore();
        (m_Begun, m_Completing, IsCompleted, m_Time) = (false, false, false, 0);
    }

    /// <summary>Reads the start values.</summary>
    private protected virtual void Begin() { }

    /// <summary>Shows the state after some seconds of a round. The first round is 0.</summary>
    private protected abstract void Show(int round, float time);

    /// <summary>Restores the start values.</summary>
    private protected virtual void Restore() { }

    private protected virtual void Stopped() { }

    internal virtual bool MovesTheSameAs(Tween other) => false;

    /// <summary>Stops or completes the tween, or parts of it, if they have this id or target.</summary>
    internal virtual void End(object of, bool complete)
    {
        if (!Bears(of)) return;
        if (complete) Complete();
        else Kill();
    }

    /// <summary>Whether the tween, or a part of it, has this id or target.</summary>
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
