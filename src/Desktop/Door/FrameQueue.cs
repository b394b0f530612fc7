using System.Collections.Concurrent;

namespace Quillfern.Desktop.Door;

/// <summary>Runs work of other threads on the game thread, at one moment of each frame. The work can continue over several frames.</summary>
internal sealed class FrameQueue
{
    private readonly ConcurrentQueue<Action> m_Work = new();

    /// <summary>Runs the waiting work. Called on the game thread once in each frame.</summary>
    public void Run()
    {
        if (m_Work.IsEmpty) return;
        // Without a synchronization context, work that has awaited the next frame continues within this method, and so on the game thread.
        var context = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(null);
        for (var left = m_Work.Count; left > 0 && m_Work.TryDequeue(out var work); left--) work();
        SynchronizationContext.SetSynchronizationContext(context);
    }

    /// <summary>Runs work on the game thread. Can be called on any thread.</summary>
    public Task<T> Do<T>(Func<Task<T>> work)
    {
        var result = new TaskCompletionSource<Task<T>>(TaskCreationOptions.RunContinuationsAsynchronously);
        m_Work.Enqueue(() => result.SetResult(Begin()));
        return result.Task.Unwrap();

        // An exception that is thrown before the first await is stored in the task, like later ones, and doesn't reach the frame.
        async Task<T> Begin() => await work();
    }

    /// <summary>Waits for the next frame. Only for work that already runs in this queue.</summary>
    public Task NextFrame()
    {
        var next = new TaskCompletionSource();
        m_Work.Enqueue(next.SetResult);
        return next.Task;
    }
}
