namespace Quillfern.GameBase.Core;

/// <summary>
/// Knows whether some work is running, such as a request, so that it isn't started twice. When the work ends, even by an error, it can be
/// started again.
/// </summary>
public sealed class Busy
{
    private TaskCompletionSource? m_End;

    public bool IsOn => m_End is not null;

    /// <summary>Ends together with the work that is running. If there is none, it has ended already.</summary>
    public Task End => m_End?.Task ?? Task.CompletedTask;

    public async Task<T> During<T>(Func<Task<T>> work)
    {
        // Whoever waits for the end goes on only after the work's own result has been handled.
        var end = m_End ??= new(TaskCreationOptions.RunContinuationsAsynchronously);
        try
        {
            return await work();
        }
        finally
        {
            m_End = null;
            end.TrySetResult();
        }
    }

    /// <summary>Waits until no work is running. Several callers who wait go on one after the other.</summary>
    public async Task UntilFree()
    {
        while (m_End is { } end) await end.Task;
    }

    /// <summary>Runs the work unless it is running already. In that case, waits for its end and returns null.</summary>
    public async Task<T?> Once<T>(Func<Task<T?>> work) where T : class
    {
        if (m_End is not { } end) return await During(work);
        await end.Task;
        return null;
    }

    public Task During(Func<Task> work) => During(async () =>
    {
        await work();
        return true;
    });
}
