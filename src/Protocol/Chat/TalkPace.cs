namespace Quillfern.Protocol.Chat;

/// <summary>Limits how many lines a player can write, in all conversations together. Client and server both apply it.</summary>
/// <param name="span">The seconds within which <see cref="MOST"/> lines are allowed.</param>
public sealed class TalkPace(double span)
{
    public const int MOST = 20;
    public const double SPAN = 60;

    /// <summary>
    /// The server's shorter span. Lines may be delayed on their way, and the server must not refuse what a client has allowed.
    /// </summary>
    public const double PATIENT_SPAN = 50;

    /// <summary>When the last lines were written.</summary>
    private readonly Queue<double> m_Said = [];

    /// <summary>Returns the seconds until the next line is allowed.</summary>
    public double TimeLeft(double now) => m_Said.Count < MOST ? 0 : Math.Max(0, m_Said.Peek() + span - now);

    /// <summary>Counts a line and returns whether it is allowed now.</summary>
    public bool Pass(double now)
    {
        if (TimeLeft(now) > 0) return false;
        if (m_Said.Count == MOST) m_Said.Dequeue();
        m_Said.Enqueue(now);
        return true;
    }
}
