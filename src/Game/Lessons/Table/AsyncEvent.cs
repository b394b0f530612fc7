using Quillfern.Engine;

namespace Quillfern.Game.Lessons.Table;

/// <summary>Something for which a script can wait. It stays told until it is reset.</summary>
public sealed class AsyncEvent
{
    public bool HasHappened { get; private set; }

    /// <summary>Called at once, before anything else can happen.</summary>
    public event Action? Happened;

    public void Invoke()
    {
        HasHappened = true;
        Happened?.Invoke();
    }

    public void Reset() => HasHappened = false;

    /// <summary>False when the waiting was given up.</summary>
    /// <param name="reset">What has been told before doesn't count.</param>
    public Task<bool> WaitAsync(CancellationToken token, bool reset)
    {
        if (reset) Reset();
        return Waits.WaitUntil(() => HasHappened, token);
    }
}
