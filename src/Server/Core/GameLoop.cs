using System.Collections.Concurrent;

namespace Quillfern.Server.Core;

/// <summary>
/// The only thread that works with players, chips and tables, so that none of it needs a lock. Code that awaits something on this thread
/// also continues on it.
/// </summary>
public sealed class GameLoop : SynchronizationContext, IDisposable
{
    /// <summary>The time limit for work that has to be done before the server ends.</summary>
    public static readonly TimeSpan LastWork = TimeSpan.FromSeconds(5);

    private readonly BlockingCollection<(SendOrPostCallback Work, object? State)> m_Queue = [];
    private readonly CancellationTokenSource m_Stop = new();
    private readonly ILogger m_Log;
    private readonly Thread m_Thread;

    /// <summary>The number of work items that haven't ended yet.</summary>
    private int m_Left;

    public GameLoop(ILogger log)
    {
        m_Log = log;
        Stopped = m_Stop.Token;
        m_Thread = new(Work) { Name = "Game", IsBackground = true };
        m_Thread.Start();
    }

    /// <summary>Cancelled when the loop ends. Everything that waits for the loop has to give up then.</summary>
    public CancellationToken Stopped { get; }

    /// <summary>Whether the loop has nothing to do now, or has ended.</summary>
    public bool IsIdle => Volatile.Read(ref m_Left) == 0 || !m_Thread.IsAlive;

    public override void Post(SendOrPostCallback work, object? state)
    {
        if (Stopped.IsCancellationRequested) return;
        Interlocked.Increment(ref m_Left);
        m_Queue.Add((work, state));
    }

    public void Post(Action work) => Post(static state => (state as Action)?.Invoke(), work);

    /// <summary>Starts work that takes a while and that nobody waits for. Must be called on the loop, which logs exceptions.</summary>
    public static async void Start(Func<Task> work) => await work();

    /// <summary>Repeats work after each pause, even if it has failed. Must be called on the loop.</summary>
    public static void Every(ServerClock clock, TimeSpan pause, Action work) => Start(async () =>
    {
        while (true)
        {
            await clock.Wait(pause);
            Start(() =>
            {
                work();
                return Task.CompletedTask;
            });
        }
    });

    /// <summary>Does work on the loop and returns its result.</summary>
    public Task<T> Run<T>(Func<T> work)
    {
        var done = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        // When the loop ends, it drops waiting work, so the task is cancelled. That changes nothing if the work is already done.
        var end = Stopped.Register(() => done.TrySetCanceled(Stopped));
        Post(() =>
        {
            try
            {
                done.TrySetResult(work());
            }
            catch (Exception fault)
            {
                done.TrySetException(fault);
            }
            end.Dispose();
        });
        return done.Task;
    }

    public Task Run(Action work) => Run(() =>
    {
        work();
        return true;
    });

    /// <summary>Lets the loop begin no more work. Work that is still waiting is dropped.</summary>
    public void Stop() => m_Stop.Cancel();

    /// <summary>
    /// Ends the loop. Waits for its current work, but not for ever, since the next server needs the same ports and files.
    /// </summary>
    public void Dispose()
    {
        Stop();
        if (!m_Thread.Join(LastWork)) m_Log.LogError("The game loop doesn't end");
    }

    private void Work()
    {
        SetSynchronizationContext(this);
        try
        {
            foreach (var (work, state) in m_Queue.GetConsumingEnumerable(Stopped)) Do(work, state);
        }
        catch (OperationCanceledException) { }
    }

    private void Do(SendOrPostCallback work, object? state)
    {
        try
        {
            work(state);
        }
        catch (Exception fault)
        {
            m_Log.LogError(fault, "Work on the game loop failed");
        }
        finally
        {
            Interlocked.Decrement(ref m_Left);
        }
    }
}
