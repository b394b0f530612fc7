using System.Collections;
using Quillfern.Engine.Hosting;

namespace Quillfern.Engine;

/// <summary>Called once per frame while the node or component that bears it is active.</summary>
public interface IUpdate
{
    void Update();
}

/// <summary>
/// What nodes and components share: the steps of their life. Created once, when first active in the live tree; enabled and disabled
/// with every change of that; started before the first frame; destroyed at the end of the frame in which that was asked for.
/// </summary>
public abstract class Live
{
    private CancellationTokenSource? m_Destroyed;
    private List<Routine>? m_Routines;
    private List<Hearing>? m_Hearings;

    public bool IsCreated { get; private set; }
    public bool IsEnabled { get; private set; }
    public bool IsStarted { get; private set; }
    public bool IsDestroyed { get; private set; }

    /// <summary>Cancelled when this is destroyed: hand it to everything awaited on behalf of this object.</summary>
    public CancellationToken DestroyToken
    {
        get
        {
            if (m_Destroyed is null)
            {
                m_Destroyed = new CancellationTokenSource();
                if (IsDestroyed) m_Destroyed.Cancel();
            }
            return m_Destroyed.Token;
        }
    }

    /// <summary>Active, with all above it, in the live tree.</summary>
    private protected abstract bool MayLive { get; }

    protected virtual void OnCreate() { }
    protected virtual void OnEnable() { }
    protected virtual void OnStart() { }
    protected virtual void OnDisable() { }
    protected virtual void OnDestroy() { }

    /// <summary>Runs a frame-stepped routine that ends for good when this is disabled or destroyed.</summary>
    public Routine Run(IEnumerator steps)
    {
        var routine = new Routine(steps);
        if (!IsEnabled)
        {
            Log.Warning($"{GetType().Name} is not active, so its routine does not run.");
            routine.Stop();
            return routine;
        }
        m_Routines ??= [];
        m_Routines.RemoveAll(r => r.IsDone);
        m_Routines.Add(routine);
        Stage.Current.Routines.Add(routine);
        return routine;
    }

    public void StopRoutines()
    {
        if (m_Routines is null) return;
        foreach (var routine in m_Routines) routine.Stop();
        m_Routines.Clear();
    }

    /// <summary>
    /// Calls the handler whenever this happens, and ends by itself: what is heard from <see cref="OnEnable"/> on, or later, with the next
    /// <see cref="OnDisable"/>; what was heard before, as from <see cref="OnCreate"/> on, with <see cref="OnDestroy"/>.
    /// </summary>
    public void Hear<THandler>(EventOf<THandler> happening, THandler handler) where THandler : Delegate
    {
        if (IsDestroyed) return;
        happening.Add(handler);
        (m_Hearings ??= []).Add(new(happening, handler, IsEnabled));
    }

    /// <summary>The same for an event of any kind.</summary>
    protected void HearAny(IHeard happening, Action handler)
    {
        if (!IsDestroyed) (m_Hearings ??= []).Add(new(happening, happening.Add(handler), IsEnabled));
    }

    /// <summary>Ends all hearing at once.</summary>
    protected void HearNoMore() => EndHearing(static _ => true);

    private void EndHearing(Predicate<Hearing> which)
    {
        if (m_Hearings is null) return;
        foreach (var hearing in m_Hearings)
            if (which(hearing)) hearing.Happening.Remove(hearing.Handler);
        m_Hearings.RemoveAll(which);
    }

    internal void Enable()
    {
        if (IsEnabled || IsDestroyed) return;
        if (!IsCreated)
        {
            IsCreated = true;
            Guard(this, static live => live.OnCreate());
            // It may have turned itself off, or off and on again.
            if (IsEnabled || IsDestroyed || !MayLive) return;
        }
        IsEnabled = true;
        Stage.Current.Loop.Add(this);
        Guard(this, static live => live.OnEnable());
    }

    internal void Start()
    {
        if (IsStarted || !IsEnabled) return;
        IsStarted = true;
        Guard(this, static live => live.OnStart());
    }

    internal void Disable()
    {
        if (!IsEnabled) return;
        IsEnabled = false;
        StopRoutines();
        EndHearing(static hearing => hearing.IsWhileEnabled);
        Stage.Current.Loop.Remove(this);
        Guard(this, static live => live.OnDisable());
    }

    internal void End()
    {
        if (IsDestroyed) return;
        Disable();
        IsDestroyed = true;
        HearNoMore();
        if (IsCreated) Guard(this, static live => live.OnDestroy());
        m_Destroyed?.Cancel();
    }

    /// <summary>One faulty object must not stop the others: its fault is logged and the frame goes on.</summary>
    internal static void Guard(Live live, Action<Live> step)
    {
        try
        {
            step(live);
        }
        catch (Exception fault)
        {
            Log.Error($"{live.GetType().Name} failed.", fault);
        }
    }

    private readonly record struct Hearing(IHeard Happening, Delegate Handler, bool IsWhileEnabled);
}
