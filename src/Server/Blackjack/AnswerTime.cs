using Quillfern.Server.Core;

namespace Quillfern.Server.Blackjack;

/// <summary>How long the players have to answer what they were asked.</summary>
internal sealed class AnswerTime(int seconds)
{
    // The client's own clock may end a little later than ours.
    private static readonly TimeSpan m_Grace = TimeSpan.FromSeconds(0.5);

    private TimeSpan m_End = Uptime.Now + TimeSpan.FromSeconds(seconds);

    /// <summary>In whole seconds, as clients are told.</summary>
    public int SecondsLeft => Math.Max(1, (int)Math.Ceiling((m_End - Uptime.Now).TotalSeconds));

    public TimeSpan Left => m_End + m_Grace - Uptime.Now;

    public void Begin() => m_End = Uptime.Now + TimeSpan.FromSeconds(seconds);
}
