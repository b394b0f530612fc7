namespace Quillfern.Protocol.Chat;

/// <summary>How much somebody may say, in all conversations together. Both sides go by it.</summary>
/// <param name="span">The seconds within which so many lines are enough.</param>
public sealed class TalkPace(double span)
{
    public const int MOST = 20;
    public const double SPAN = 60;

    /// <summary>The server's, as lines may be held up on their way: what a client lets pass is never too much for it.</summary>
    public const double PATIENT_SPAN = 50;

    /// <summary>When the last ones were said.</summary>
    private readonly Queue<double> m_Said = [];

    /// <summary>Seconds until the next line may follow.</summary>
    public double TimeLeft(double now) => m_Said.Count < MOST ? 0 : Math.Max(0, m_Said.Peek() + span - now);

    /// <summary>Called for each line. False when it has to wait.</summary>
    public bool Pass(double now)
    {
        if (TimeLeft(now) > 0) return false;
        if (m_Said.Count == MOST) m_Said.Dequeue();
        m_Said.Enqueue(now);
        return true;
    }
}
