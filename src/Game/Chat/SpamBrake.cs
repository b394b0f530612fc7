namespace Quillfern.Game.Chat;

/// <summary>Stops a player who writes much faster than anybody can read. Times are real seconds since the game's start.</summary>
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

    /// <summary>Counts a message. Returns false if the player has to wait before they send it.</summary>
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
