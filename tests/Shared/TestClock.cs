using Microsoft.Extensions.Time.Testing;

namespace Quillfern.Shared;

/// <summary>
/// The time of one test, for its game, its server and everything else that waits. It stands still while any of them works or a message is on
/// its way. So a test takes as long as its work, and does the same on any machine.
/// </summary>
public sealed class TestClock : FakeTimeProvider
{
    /// <summary>Real time after which a test fails because something goes on working.</summary>
    private static readonly TimeSpan m_LongestWork = TimeSpan.FromSeconds(60);

    private static readonly TimeSpan m_Frame = TimeSpan.FromSeconds(1 / 60.0);

    public TestClock(DateTimeOffset start) : base(start) => Stillness.Begin();

    /// <summary>Whether the threads outside the thread pool, such as a server's, have nothing to do.</summary>
    public Func<bool> IsIdle { get; set; } = static () => true;

    /// <summary>Lets a sixtieth of a second pass after everything before it is done, and waits until what was due then is done, too.</summary>
    public void PassFrame()
    {
        Settle();
        Advance(m_Frame);
        if (!Stillness.IsUndisturbed(IsIdle)) Settle();
    }

    /// <summary>
    /// Lets time pass by itself whenever everything waits for it, until the result is disposed. For tests without a game, whose frames would
    /// move it.
    /// </summary>
    public IDisposable Flow() => new Flowing(this);

    /// <summary>Waits until everything that can be done now is done.</summary>
    public void Settle()
    {
        var latest = Environment.TickCount64 + (long)m_LongestWork.TotalMilliseconds;
        if (!Stillness.Await(IsIdle, () => Environment.TickCount64 > latest)) throw new TimeoutException("The game and its server don't come to rest.");
    }

    private sealed class Flowing : IDisposable
    {
        private readonly TestClock m_Clock;
        private readonly Thread m_Thread;
        private volatile bool m_IsOver;

        public Flowing(TestClock clock)
        {
            m_Clock = clock;
            m_Thread = new(Flow) { Name = "Time", IsBackground = true };
            m_Thread.Start();
        }

        public void Dispose()
        {
            m_IsOver = true;
            m_Thread.Join();
        }

        private void Flow()
        {
            while (!m_IsOver)
                if (Stillness.Await(() => m_Clock.IsIdle(), () => m_IsOver)) m_Clock.Advance(m_Frame);
        }
    }
}
