namespace Quillfern.Game.Core;

/// <summary>Something that goes on once at a time, such as a request. However it ends, the next one can begin.</summary>
public sealed class Busy
{
    private TaskCompletionSource? m_End;

    public bool IsOn => m_End is not null;

    public async Task<T> During<T>(Func<Task<T>> work)
    {
        var end = m_End ??= new();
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

    /// <summary>Whoever asks again meanwhile waits for the end, and gets nothing of his own.</summary>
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
