using System.Collections.Concurrent;
using Quillfern.Engine.Hosting;

namespace Quillfern.Engine;

/// <summary>
/// Runs the continuations of awaited tasks, and work that other threads have posted, on the game thread: once per frame, after the tweens.
/// </summary>
public sealed class GameThread : SynchronizationContext
{
    private readonly ConcurrentQueue<(SendOrPostCallback Work, object? State)> m_Work = new();
    private readonly int m_Thread = Environment.CurrentManagedThreadId;

    public bool IsCurrent => Environment.CurrentManagedThreadId == m_Thread;

    public override void Post(SendOrPostCallback work, object? state) => m_Work.Enqueue((work, state));
    public void Post(Action work) => m_Work.Enqueue((static state => ((Action)state!)(), work));

    public override void Send(SendOrPostCallback work, object? state)
    {
        if (!IsCurrent) throw new NotSupportedException("Nothing may wait for the game thread: post the work instead.");
        work(state);
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Runs the work queued so far. Work that is queued by this work waits for the next frame.</summary>
    internal void Drain()
    {
        for (var left = m_Work.Count; left > 0 && m_Work.TryDequeue(out var item); left--)
        {
            try
            {
                item.Work(item.State);
            }
            catch (Exception fault)
            {
                Log.Error("Work brought to the game thread failed.", fault);
            }
        }
    }
}
