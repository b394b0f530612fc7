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

    /// <summary>Who is told. A listener that has been destroyed was forgotten here, which is an error.</summary>
    protected THandler? Listeners()
    {
        foreach (var handler in Delegate.EnumerateInvocationList(m_Handlers))
            if (handler.Target is Live { IsDestroyed: true } gone) Log.Error($"{gone.GetType().Name}.{handler.Method.Name} still listens, though its owner is destroyed.");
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
}

public sealed class Event<T> : EventOf<Action<T>>
{
    public void Raise(T value) => Listeners().Raise(value);
}

public sealed class Event<T1, T2> : EventOf<Action<T1, T2>>
{
    public void Raise(T1 first, T2 second) => Listeners().Raise(first, second);
}

public sealed class Event<T1, T2, T3> : EventOf<Action<T1, T2, T3>>
{
    public void Raise(T1 first, T2 second, T3 third) => Listeners().Raise(first, second, third);
}

internal interface IHeard
{
    void Remove(Delegate handler);
}
