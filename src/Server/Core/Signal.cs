namespace Quillfern.Server.Core;

/// <summary>Lets code wait until something has changed.</summary>
public sealed class Signal(TimeProvider time)
{
    private TaskCompletionSource m_Next = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>
    /// Rounds a time up. Timers leave out parts of a millisecond, so a loop that waits for a moment would otherwise go round and round just
    /// before it.
    /// </summary>
    public static TimeSpan WholeMilliseconds(TimeSpan time) => TimeSpan.FromMilliseconds(Math.Ceiling(time.TotalMilliseconds));

    public void Set()
    {
        var now = m_Next;
        m_Next = new(TaskCreationOptions.RunContinuationsAsynchronously);
        now.SetResult();
    }

    /// <summary>Waits for the next change. Returns false if there was none within the limit.</summary>
    public async Task<bool> Wait(TimeSpan limit)
    {
        if (limit <= TimeSpan.Zero) return false;
        using var end = new CancellationTokenSource();
        var change = m_Next.Task;
        await Task.WhenAny(change, Task.Delay(WholeMilliseconds(limit), time, end.Token));
        end.Cancel();
        // Even if the limit came first, there may have been a change before this code went on.
        return change.IsCompleted;
    }
}
