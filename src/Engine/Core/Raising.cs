using Quillfern.Engine.Hosting;

namespace Quillfern.Engine;

/// <summary>
/// Calls the handlers of an event, in the order in which they subscribed. Handlers that are added or removed during these calls only count
/// when the event is raised again. If a handler fails, the fault is logged, and the other handlers are still called.
/// </summary>
public static class Raising
{
    public static void Raise(this Action? handlers)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler();
            }
            catch (Exception fault)
            {
                Report(handler, fault);
            }
        }
    }

    public static void Raise<T>(this Action<T>? handlers, T value)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(value);
            }
            catch (Exception fault)
            {
                Report(handler, fault);
            }
        }
    }

    public static void Raise<T1, T2>(this Action<T1, T2>? handlers, T1 first, T2 second)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(first, second);
            }
            catch (Exception fault)
            {
                Report(handler, fault);
            }
        }
    }

    public static void Raise<T1, T2, T3>(this Action<T1, T2, T3>? handlers, T1 first, T2 second, T3 third)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(first, second, third);
            }
            catch (Exception fault)
            {
                Report(handler, fault);
            }
        }
    }

    private static void Report(Delegate handler, Exception fault) =>
        Log.Error($"{handler.Method.DeclaringType?.Name}.{handler.Method.Name} failed on an event.", fault);
}
