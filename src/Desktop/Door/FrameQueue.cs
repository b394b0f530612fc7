using System.Collections.Concurrent;

namespace Quillfern.Desktop.Door;

/// <summary>Work of other threads that is done on the game thread between two frames, and may go on over several.</summary>
internal sealed class FrameQueue
{
    private readonly ConcurrentQueue<Action> m_Work = new();

    /// <summary>Game thread, between two frames.</summary>
    public void Run()
    {
        if (m_Work.IsEmpty) return;
        // Without a context, what awaits the next frame goes on right here.
        var context = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(null);
        for (var left = m_Work.Count; left > 0 && m_Work.TryDequeue(out var work); left--) work();
        SynchronizationContext.SetSynchronizationContext(context);
    }

    /// <summary>Any thread.</summary>
    public Task<T> Do<T>(Func<Task<T>> work)
    {
        var result = new TaskCompletionSource<Task<T>>(TaskCreationOptions.RunContinuationsAsynchronously);
        m_Work.Enqueue(() => result.SetResult(Begin()));
        return result.Task.Unwrap();

        // What fails at once fails in its task too, not in the frame.
        async Task<T> Begin() => await work();
    }

    /// <summary>For work that is done here already.</summary>
    public Task NextFrame()
    {
        var next = new TaskCompletionSource();
        m_Work.Enqueue(next.SetResult);
        return next.Task;
    }
}
