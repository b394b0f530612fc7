using Microsoft.Extensions.Time.Testing;

namespace Quillfern.Players;

/// <summary>
/// The time of one test, for its game, its server and everything else that waits. It stands still while any of them works or a message is on
/// its way. So a test takes as long as its work, and does the same on any machine.
/// </summary>
public sealed class TestClock : FakeTimeProvider
{
    /// <summary>Real time after which a test fails because something goes on working.</summary>
    private static readonly TimeSpan m_LongestWork = TimeSpan.FromSeconds(20);

    public TestClock(DateTimeOffset start) : base(start) => Stillness.Begin();

    /// <summary>Whether the threads outside the thread pool, such as a server's, have nothing to do.</summary>
    public Func<bool> IsIdle { get; set; } = static () => true;

    /// <summary>Waits until everything that can be done now is done.</summary>
    public void Settle() => Stillness.Await(IsIdle, m_LongestWork);

    /// <summary>Lets time pass after everything before it is done, and waits until what was due then is done, too.</summary>
    public void Pass(TimeSpan time)
    {
        Settle();
        Advance(time);
        Settle();
    }
}
