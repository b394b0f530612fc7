namespace Quillfern.Game.Net.Socket;

/// <summary>
/// Times the pings of one connection and the silence of its server. A ping is due four seconds after the last one was answered; silence
/// counts only while one is open.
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

    /// <summary>Seconds without any message while a ping was open.</summary>
    public float Silence => m_Silence;

    /// <summary>From 0 for a server that answers within a second to 1 for one that takes seven.</summary>
    public float Lag => m_Gaps.Count == 0 ? 0 : Math.Clamp(MathF.Floor(m_Gaps.Average()) / WORST_GAP, 0, 1);

    /// <summary>Counts a frame. True when a ping is to be sent.</summary>
    public bool Step(float seconds)
    {
        m_SinceAnswered += seconds;
        // A program that has slept for a minute hasn't listened for a minute.
        if (IsPingOpen) m_Silence += Math.Min(seconds, LONGEST_STEP);
        return !IsPingOpen && m_SinceAnswered >= PAUSE;
    }

    public void PingSent() => IsPingOpen = true;

    public void PingAnswered() => (IsPingOpen, m_SinceAnswered) = (false, 0);

    /// <summary>Any message is a sign of life.</summary>
    public void MessageReceived()
    {
        m_Gaps.Enqueue(m_Silence);
        if (m_Gaps.Count > KEPT_GAPS) m_Gaps.Dequeue();
        m_Silence = 0;
    }

    public void Stop() => (IsPingOpen, m_SinceAnswered) = (false, null);
}
