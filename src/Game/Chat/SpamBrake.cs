namespace Quillfern.Game.Chat;

/// <summary>Stops who writes much faster than anybody reads. Times are seconds of the device.</summary>
public sealed class SpamBrake
{
    public const float CHAT_COOLDOWN_SEC = 4;
    private const int MAX_SPAMMED_MESSAGES = 4;
    private const double QUICK = 1.5;
    private const double CALM = 5;

    private double m_Last = double.NegativeInfinity;
    private double m_Until = double.NegativeInfinity;
    private int m_Quick;

    public float TimeLeft(double now) => (float)Math.Max(0, m_Until - now);

    /// <summary>Called before each line. False when it has to wait.</summary>
    public bool Pass(double now)
    {
        if (TimeLeft(now) > 0) return false;
        var gap = now - m_Last;
        if (gap <= QUICK) m_Quick++;
        else if (gap >= CALM) m_Quick = 0;
        m_Last = now;
        if (m_Quick < MAX_SPAMMED_MESSAGES) return true;
        (m_Quick, m_Until) = (0, now + CHAT_COOLDOWN_SEC);
        return false;
    }
}
