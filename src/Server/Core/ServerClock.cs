namespace Quillfern.Server.Core;

/// <summary>
/// The time of the server and its clients. Tests can move it forward, and then long waits end earlier, too. Everything on the server that
/// waits asks this clock.
/// </summary>
public sealed class ServerClock(TimeProvider time)
{
    /// <summary>
    /// The longest time for one timer, since a timer can't wait for months. A longer wait, for example after a test has set the clock back,
    /// uses several timers.
    /// </summary>
    private static readonly TimeSpan m_LongestTimer = TimeSpan.FromDays(1);

    /// <summary>Seconds by which players may be early, since the clocks of their clients may be a little ahead.</summary>
    private const int LENIENCE = 2;

    private readonly Signal m_Moved = new(time);
    private TimeSpan m_Ahead;

    public DateTimeOffset Now => time.GetUtcNow() + m_Ahead;

    public long Milliseconds => Now.ToUnixTimeMilliseconds();

    public long Seconds => Now.ToUnixTimeSeconds();

    /// <summary>The source of this clock, for everything that has a time limit.</summary>
    public TimeProvider Source => time;

    /// <summary>A clock for short waits, such as a player's time to decide. It never jumps, not even when a test moves the server's time.</summary>
    public TimeSpan Uptime => time.GetElapsedTime(0);

    /// <summary>A clock for measuring spans of time. It never jumps, except when a test moves it.</summary>
    public TimeSpan Steady => Uptime + m_Ahead;

    /// <summary>
    /// Returns the server second at which something may happen again that last happened at <paramref name="last"/>. If
    /// <paramref name="last"/> is in the future, it was stored by a clock that ran ahead, and nobody has to wait.
    /// </summary>
    public long Due(long last, long pause) => last > Seconds ? Seconds : Math.Max(Seconds, last + pause);

    /// <summary>Whether a server second has come, or is so near that players needn't wait for it.</summary>
    public bool HasCome(long second) => second <= Seconds + LENIENCE;

    public void Advance(TimeSpan time)
    {
        m_Ahead += time;
        m_Moved.Set();
    }

    /// <summary>
    /// Ends all waits of a server that has stopped, since they would keep the server in memory. The game loop drops the work that would
    /// follow.
    /// </summary>
    public void Release() => m_Moved.Set();

    /// <summary>Waits by <see cref="Uptime"/>, so that tests can't shorten the pause.</summary>
    public Task Pause(TimeSpan length) => Task.Delay(Signal.WholeMilliseconds(length), time);

    public async Task Wait(TimeSpan length)
    {
        // The time of day can jump, so it isn't used here.
        var end = Steady + length;
        while (end - Steady is var rest && rest > TimeSpan.Zero) await m_Moved.Wait(rest < m_LongestTimer ? rest : m_LongestTimer);
    }
}
