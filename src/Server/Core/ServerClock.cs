namespace Quillfern.Server.Core;

/// <summary>The time that players are told. It may run ahead for tests, and then long waits end earlier too.</summary>
public sealed class ServerClock
{
    /// <summary>A timer can't wait for months, which is how long it takes when a test has set the clock back.</summary>
    private static readonly TimeSpan m_Longest = TimeSpan.FromDays(1);

    /// <summary>A client whose clock is a little ahead isn't sent away.</summary>
    private const int LENIENCE = 2;

    private readonly Signal m_Moved = new();
    private TimeSpan m_Ahead;

    public DateTimeOffset Now => DateTimeOffset.UtcNow + m_Ahead;

    public long Milliseconds => Now.ToUnixTimeMilliseconds();

    public long Seconds => Now.ToUnixTimeSeconds();

    /// <summary>For spans of time: never jumps, save when a test moves it.</summary>
    public TimeSpan Steady => Uptime.Now + m_Ahead;

    /// <summary>
    /// When something may happen again that has happened at <paramref name="last"/>. What lies in the future was written by a clock that ran
    /// ahead, and keeps nobody waiting.
    /// </summary>
    public long Due(long last, long pause) => last > Seconds ? Seconds : Math.Max(Seconds, last + pause);

    /// <summary>Whether a player may have what comes at that second.</summary>
    public bool HasCome(long second) => second <= Seconds + LENIENCE;

    public void Advance(TimeSpan time)
    {
        m_Ahead += time;
        m_Moved.Set();
    }

    /// <summary>Ends what a server still waited for that has stopped: its loop drops it, so that nothing keeps the server in memory.</summary>
    public void Release() => m_Moved.Set();

    public async Task Wait(TimeSpan time)
    {
        // Not by the time of day, which can jump.
        var end = Steady + time;
        while (end - Steady is var rest && rest > TimeSpan.Zero) await m_Moved.Wait(rest < m_Longest ? rest : m_Longest);
    }
}
