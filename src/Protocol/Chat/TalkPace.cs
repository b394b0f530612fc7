namespace Quillfern.Protocol.Chat;

/// <summary>
/// Limits how many chat messages a player can write, in all conversations together. Client and server both apply this limit.
/// </summary>
/// <param name="span">The seconds within which <see cref="MOST"/> messages are allowed.</param>
public sealed class TalkPace(double span)
{
    public const int MOST = 20;
    public const double SPAN = 60;

    /// <summary>
    /// The server's span, which is shorter than the client's. Messages may be delayed on their way, and the server must not refuse what a
    /// client has allowed.
    /// </summary>
    public const double PATIENT_SPAN = 50;

    /// <summary>When the latest messages were written, in seconds.</summary>
    private readonly Queue<double> m_Said = [];

    /// <summary>Returns the seconds until the next message is allowed; 0 if it is allowed now.</summary>
    public double TimeLeft(double now) => m_Said.Count < MOST ? 0 : Math.Max(0, m_Said.Peek() + span - now);

    /// <summary>Returns whether a message is allowed now, and counts it if so.</summary>
    public bool Pass(double now)
    {
        if (TimeLeft(now) > 0) return false;
        if (m_Said.Count == MOST) m_Said.Dequeue();
        m_Said.Enqueue(now);
        return true;
    }
}
