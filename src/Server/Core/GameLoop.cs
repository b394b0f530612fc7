using System.Collections.Concurrent;

namespace Quillfern.Server.Core;

/// <summary>
/// The one thread on which everything happens that touches players, chips and tables, so that none of it needs a lock. What is
/// awaited there continues there.
/// </summary>
public sealed class GameLoop : SynchronizationContext, IDisposable
{
    /// <summary>For what has to be done before the end.</summary>
    public static readonly TimeSpan LastWork = TimeSpan.FromSeconds(5);

    private readonly BlockingCollection<(SendOrPostCallback Work, object? State)> m_Queue = [];
    private readonly CancellationTokenSource m_Stop = new();
    private readonly ILogger m_Log;
    private readonly Thread m_Thread;

    public GameLoop(ILogger log)
    {
        m_Log = log;
        Stopped = m_Stop.Token;
        m_Thread = new(Work) { Name = "Game", IsBackground = true };
        m_Thread.Start();
    }

    /// <summary>Cancelled when the loop ends. Whatever waits there has to give up.</summary>
    public CancellationToken Stopped { get; }

    public override void Post(SendOrPostCallback work, object? state)
    {
        if (!Stopped.IsCancellationRequested) m_Queue.Add((work, state));
    }

    public void Post(Action work) => Post(static state => (state as Action)?.Invoke(), work);

    /// <summary>Begins something that takes a while and that nobody waits for. To be called on the loop, which logs what goes wrong.</summary>
    public static async void Start(Func<Task> work) => await work();

    /// <summary>Does something again and again, also after it has failed once. To be called on the loop.</summary>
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

    /// <summary>Does the work on the loop and hands back what it returns.</summary>
    public Task<T> Run<T>(Func<T> work)
    {
        var done = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        // What has been done before the end keeps its result.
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

    /// <summary>Nothing new is begun any more; work that still waits is dropped.</summary>
    public void Stop() => m_Stop.Cancel();

    /// <summary>Waits for the work that is being done, but not for ever: the next server needs this one's place.</summary>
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
    }
}
