using Quillfern.Server.Core;

namespace Quillfern.Server.Blackjack;

/// <summary>The time that players have to answer a question.</summary>
internal sealed class AnswerTime(int seconds, ServerClock clock)
{
    // Time added for each answer, since the countdown of a client may end a little later than the server's.
    private static readonly TimeSpan m_Grace = TimeSpan.FromSeconds(0.5);

    private TimeSpan m_End = clock.Uptime + TimeSpan.FromSeconds(seconds);

    /// <summary>
    /// The remaining time that clients are told, in whole seconds and at least 1. Rounded to the nearest, so that players never see more time
    /// than they have.
    /// </summary>
    public int SecondsLeft => Math.Max(1, (int)Math.Round((m_End - clock.Uptime).TotalSeconds));

    public TimeSpan Left => m_End + m_Grace - clock.Uptime;

    public void Begin() => m_End = clock.Uptime + TimeSpan.FromSeconds(seconds);
}
