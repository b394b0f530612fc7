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
    public void Raise() => Handlers.Raise();
}

public sealed class Event<T> : EventOf<Action<T>>
{
    public void Raise(T value) => Handlers.Raise(value);
}

public sealed class Event<T1, T2> : EventOf<Action<T1, T2>>
{
    public void Raise(T1 first, T2 second) => Handlers.Raise(first, second);
}

internal interface IHeard
{
    void Remove(Delegate handler);
}
