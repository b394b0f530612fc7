using System.Collections;
using Quillfern.Engine.Hosting;

namespace Quillfern.Engine;

/// <summary>A node or component that is updated once per frame while it is active.</summary>
public interface IUpdate
{
    void Update();
}

/// <summary>
/// The life cycle that nodes and components share. An object is created once, when it first becomes active in the live tree. It is enabled
/// and disabled whenever it becomes active or inactive there, and started before its first frame. It is destroyed immediately by
/// <see cref="Node.DestroyNow"/>, or at the end of the frame by <see cref="Node.Destroy"/>.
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

    /// <summary>Cancelled when this object is destroyed. Pass it to everything that the object awaits.</summary>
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

    /// <summary>Whether the node and all its parents are active in the live tree.</summary>
    private protected abstract bool MayLive { get; }

    protected virtual void OnCreate() { }
    protected virtual void OnEnable() { }
    protected virtual void OnStart() { }
    protected virtual void OnDisable() { }
    protected virtual void OnDestroy() { }

    /// <summary>
    /// Runs a routine over the next frames. The routine ends when this object is disabled or destroyed, and doesn't continue when the
    /// object is enabled again.
    /// </summary>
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
    /// Subscribes a handler, and unsubscribes it automatically. A handler that is added while the object is enabled, or in
    /// <see cref="OnEnable"/>, is removed at the next <see cref="OnDisable"/>. Any other handler, such as one that is added in
    /// <see cref="OnCreate"/>, is removed at <see cref="OnDestroy"/>.
    /// </summary>
    public void Hear<THandler>(EventOf<THandler> happening, THandler handler) where THandler : Delegate
    {
        if (IsDestroyed) return;
        happening.Add(handler);
        (m_Hearings ??= []).Add(new(happening, handler, IsEnabled));
    }

    /// <summary>Does the same as <see cref="Hear"/> for an event of any type, if the handler doesn't need its values.</summary>
    protected void HearAny(IEvent happening, Action handler)
    {
        if (!IsDestroyed) (m_Hearings ??= []).Add(new(happening, happening.Add(handler), IsEnabled));
    }

    /// <summary>Unsubscribes all handlers that this object has subscribed with <see cref="Hear"/> or <see cref="HearAny"/>.</summary>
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
            // OnCreate may have deactivated the object, or deactivated and activated it again.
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

    /// <summary>
    /// Calls one step of an object's life. A fault is logged and the frame goes on, so that one faulty object doesn't stop the others.
    /// </summary>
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

    private readonly record struct Hearing(IEvent Happening, Delegate Handler, bool IsWhileEnabled);
}
