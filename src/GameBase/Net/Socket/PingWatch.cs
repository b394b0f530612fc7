namespace Quillfern.GameBase.Net.Socket;

/// <summary>
/// Times the pings of one connection and the silence of its server. The next ping is due four seconds after the last answer. Silence only
/// counts while a ping is unanswered.
/// </summary>
public sealed class PingWatch
{
    private const float PAUSE = 4;
    private const float LONGEST_STEP = 1;
    private const int KEPT_GAPS = 5;
    private const float WORST_GAP = 7;

    private readonly Queue<float> m_Gaps = new();
    private float? m_SinceAnswered;
    private float m_Silence;

    public bool IsPingOpen { get; private set; }

    /// <summary>Seconds without any message while a ping was unanswered.</summary>
    public float Silence => m_Silence;

    /// <summary>How slow the server is: 0 if it answers within a second, up to 1 if it takes seven seconds or more.</summary>
    public float Lag => m_Gaps.Count == 0 ? 0 : Math.Clamp(MathF.Floor(m_Gaps.Average()) / WORST_GAP, 0, 1);

    /// <summary>Adds the time of a frame. Returns true if a ping is due.</summary>
    public bool Step(float seconds)
    {
        m_SinceAnswered += seconds;
        // A long frame counts as one second: a program that was suspended for a minute couldn't receive anything.
        if (IsPingOpen) m_Silence += Math.Min(seconds, LONGEST_STEP);
        return !IsPingOpen && m_SinceAnswered >= PAUSE;
    }

    public void PingSent() => IsPingOpen = true;

    public void PingAnswered() => (IsPingOpen, m_SinceAnswered) = (false, 0);

    /// <summary>Records a message of any kind, which ends the silence.</summary>
    public void MessageReceived()
    {
        m_Gaps.Enqueue(m_Silence);
        if (m_Gaps.Count > KEPT_GAPS) m_Gaps.Dequeue();
        m_Silence = 0;
    }

    /// <summary>Ends the watch, and forgets the silence. The first answer on the next connection begins it again.</summary>
    public void Stop()
    {
        (IsPingOpen, m_SinceAnswered, m_Silence) = (false, null, 0);
        m_Gaps.Clear();
    }
}
