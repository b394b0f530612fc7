using Quillfern.Engine.Hosting;

namespace Quillfern.Engine;

/// <summary>
/// Something that happens now and then, told to whoever hears it. <see cref="Live.Hear"/> takes the handler away when its listener ends, so
/// that nobody has to. Raised as <see cref="Raising"/> says.
/// </summary>
public abstract class EventOf<THandler> : IHeard where THandler : Delegate
{
    private THandler? m_Handlers;

    public bool IsHeard => m_Handlers is not null;
    internal THandler? Handlers => m_Handlers;

    /// <summary>For listeners that live as long as the game.</summary>
    public void Add(THandler handler) => Change(Delegate.Combine, handler);

    public void Remove(Delegate handler) => Change(Delegate.Remove, handler);

    Delegate IHeard.Add(Action happened)
    {
        var handler = Ignoring(happened);
        Add(handler);
        return handler;
    }

    /// <summary>A handler for who needs to know only that it has happened.</summary>
    protected abstract THandler Ignoring(Action happened);

    /// <summary>Who is told. A listener that has been destroyed was forgotten here, which is an error.</summary>
    protected THandler? Listeners()
    {
        foreach (var handler in Delegate.EnumerateInvocationList(m_Handlers))
            if (handler.Target is Live { IsDestroyed: true } gone)
                Log.Error($"{gone.GetType().Name}.{handler.Method.Name} still listens, though its owner is destroyed.");
        return m_Handlers;
    }

    /// <summary>The log has listeners on several threads.</summary>
    private void Change(Func<Delegate?, Delegate?, Delegate?> change, Delegate handler)
    {
        THandler? before;
        do before = m_Handlers;
        while (Interlocked.CompareExchange(ref m_Handlers, (THandler?)change(before, handler), before) != before);
    }
}

public sealed class Event : EventOf<Action>
{
    public void Raise() => Listeners().Raise();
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

/// <summary>An event of any kind, for who needs to know only that it has happened.</summary>
public interface IHeard
{
    /// <summary>The result is what <see cref="Remove"/> takes away again.</summary>
    Delegate Add(Action happened);
    void Remove(Delegate handler);
}
