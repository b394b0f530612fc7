namespace Quillfern.Server.Core;

/// <summary>Tells whoever waits that something has changed.</summary>
public sealed class Signal
{
    private TaskCompletionSource m_Next = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public void Set()
    {
        var now = m_Next;
        m_Next = new(TaskCreationOptions.RunContinuationsAsynchronously);
        now.SetResult();
    }

    /// <summary>False when nothing has changed in that time.</summary>
    public async Task<bool> Wait(TimeSpan limit)
    {
        if (limit <= TimeSpan.Zero) return false;
        using var end = new CancellationTokenSource();
        var change = m_Next.Task;
        await Task.WhenAny(change, Task.Delay(limit, end.Token));
        end.Cancel();
        // Also when the time was over first: much may have happened before this goes on.
        return change.IsCompleted;
    }
}
