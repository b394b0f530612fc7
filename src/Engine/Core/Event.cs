using Quillfern.Engine.Hosting;

namespace Quillfern.Engine;

/// <summary>
/// An event with a list of handlers. <see cref="Live.Hear"/> also removes the handler when its owner is disabled or destroyed, so other
/// code hardly ever has to unsubscribe. <see cref="Raising"/> says how handlers are called.
/// </summary>
public abstract class EventOf<THandler> : IEvent where THandler : Delegate
{
    private THandler? m_Handlers;

    public bool IsHeard => m_Handlers is not null;
    internal THandler? Handlers => m_Handlers;

    /// <summary>
    /// Adds a handler that stays until <see cref="Remove"/>. Nodes and components that don't live as long as the game use
    /// <see cref="Live.Hear"/> instead.
    /// </summary>
    public void Add(THandler handler) => Change(Delegate.Combine, handler);

    public void Remove(Delegate handler) => Change(Delegate.Remove, handler);

    Delegate IEvent.Add(Action happened)
    {
        var handler = Ignoring(happened);
        Add(handler);
        return handler;
    }

    /// <summary>Returns a handler that calls <paramref name="happened"/> and ignores the event's values.</summary>
    protected abstract THandler Ignoring(Action happened);

    /// <summary>Returns the subscribed handlers. Logs an error for each one that is a method of a destroyed object.</summary>
    protected THandler? Listeners()
    {
        foreach (var handler in Delegate.EnumerateInvocationList(m_Handlers))
            if (handler.Target is Live { IsDestroyed: true } gone)
                Log.Error($"{gone.GetType().Name}.{handler.Method.Name} still listens, though its owner is destroyed.");
        return m_Handlers;
    }

    /// <summary>Adds or removes a handler. Any thread may call this, as happens with <see cref="Log.Written"/>.</summary>
    private void Change(Func<Delegate?, Delegate?, Delegate?> change, Delegate handler)
    {
        THandler? before;
        do before = m_Handlers;
        while (Interlocked.CompareExchange(ref m_Handlers, (THandler?)change(before, handler), before) != before);
    }
}

public sealed class Event : EventOf<Action>
{
    public long TimesRaised { get; private set; }

    public void Raise()
    {
        TimesRaised++;
        Listeners().Raise();
    }

    protected override Action Ignoring(Action happened) => happened;
}

public sealed class Event<T> : EventOf<Action<T>>
{
    public void Raise(T value) => Listeners().Raise(value);
    protected override Action<T> Ignoring(Action happened) => _ => happened();
}

public sealed class Event<T1, T2> : EventOf<Action<T1, T2>>
{
    public void Raise(T1 first, T2 second) => Listeners().Raise(first, second);
    protected override Action<T1, T2> Ignoring(Action happened) => (_, _) => happened();
}

public sealed class Event<T1, T2, T3> : EventOf<Action<T1, T2, T3>>
{
    public void Raise(T1 first, T2 second, T3 third) => Listeners().Raise(first, second, third);
    protected override Action<T1, T2, T3> Ignoring(Action happened) => (_, _, _) => happened();
}

/// <summary>An event of any type, for handlers that don't need its values.</summary>
public interface IEvent
{
    /// <summary>Adds a handler. Returns the delegate that <see cref="Remove"/> needs.</summary>
    Delegate Add(Action happened);
    void Remove(Delegate handler);
}
