using Quillfern.Engine;

namespace Quillfern.Game.Lessons.Table;

/// <summary>An event for which a lesson can wait. It counts as having happened until it is reset.</summary>
public sealed class AsyncEvent
{
    public bool HasHappened { get; private set; }

    /// <summary>Raised immediately, before the code that waits in <see cref="WaitAsync"/> goes on.</summary>
    public event Action? Happened;

    public void Invoke()
    {
        HasHappened = true;
        Happened.Raise();
    }

    public void Reset() => HasHappened = false;

    /// <summary>Waits until the event has happened. Returns false if the waiting was cancelled.</summary>
    /// <param name="reset">Whether to ignore that the event may already have happened.</param>
    public Task<bool> WaitAsync(CancellationToken token, bool reset)
    {
        if (reset) Reset();
        return Waits.WaitUntil(() => HasHappened, token);
    }
}
