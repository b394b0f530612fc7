namespace Quillfern.Engine;

/// <summary>
/// The waits that code can <c>await</c>. Their conditions are checked once per frame. A cancelled wait doesn't throw but returns false.
/// Code that must stop when the wait is cancelled has to check the result.
/// </summary>
public static class Waits
{
    /// <summary>Waits for seconds of game time, which stands still at time scale 0.</summary>
    public static Task<bool> WaitForSeconds(float seconds, CancellationToken token = default)
    {
        var wait = new Seconds(seconds);
        return WaitUntil(wait.IsOver, token);
    }

    public static Task<bool> WaitUntil(Func<bool> condition, CancellationToken token = default) =>
        Stage.Current.Waits.Add(condition, token);

    /// <summary>Waits until a task has ended, even if it has failed. Its result and its fault stay in the task.</summary>
    public static Task<bool> WaitForTask(Task task, CancellationToken token = default) => WaitUntil(() => task.IsCompleted, token);

    public static Task<bool> DelayFrame(int frames, CancellationToken token = default)
    {
        var last = Stage.Current.Time.Frame + frames;
        return WaitUntil(() => Stage.Current.Time.Frame >= last, token);
    }

    /// <summary>Waits until this frame has been drawn.</summary>
    public static Task<bool> WaitForEndOfFrame(CancellationToken token = default) => Stage.Current.EndOfFrameWaits.Add(static () => true, token);
}

/// <summary>The waits that are checked at one point of the frame.</summary>
internal sealed class AwaitedWaits(TaskCreationOptions continuation)
{
    private readonly record struct Awaited(Func<bool> IsOver, CancellationToken Token, TaskCompletionSource<bool> Ended);

    private readonly List<Awaited> m_Waiting = [];

    public Task<bool> Add(Func<bool> isOver, CancellationToken token)
    {
        if (token.IsCancellationRequested) return Task.FromResult(false);
        var ended = new TaskCompletionSource<bool>(continuation);
        m_Waiting.Add(new Awaited(isOver, token, ended));
        return ended.Task;
    }

    public void Step()
    {
        // Waits that are added by a continuation are first checked in the next frame.
        var count = m_Waiting.Count;
        for (var i = 0; i < count; i++) Ask(m_Waiting[i]);
        if (count > 0) m_Waiting.RemoveAll(static wait => wait.Ended.Task.IsCompleted);
    }

    private static void Ask(in Awaited wait)
    {
        try
        {
            if (wait.Token.IsCancellationRequested) wait.Ended.SetResult(false);
            else if (wait.IsOver()) wait.Ended.SetResult(true);
        }
        catch (Exception fault)
        {
            wait.Ended.TrySetException(fault);
        }
    }
}
