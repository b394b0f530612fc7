namespace Quillfern.Game.Leagues;

/// <summary>Allows four requests within a minute, and then none for another minute.</summary>
internal sealed class RequestLimiter
{
    private const int MAX_REQUEST_COUNT_BEFORE_COOLDOWN = 4;
    private const long LEAGUE_DATA_COOLDOWN = 60;

    private int m_RequestCount;
    private long m_Began;

    /// <param name="now">The current time in seconds.</param>
    public bool TryPass(long now)
    {
        // This also starts a new minute if the clock has been set back.
        if (now < m_Began || now >= m_Began + LEAGUE_DATA_COOLDOWN) (m_RequestCount, m_Began) = (0, now);
        if (m_RequestCount == MAX_REQUEST_COUNT_BEFORE_COOLDOWN) return false;
        if (++m_RequestCount == MAX_REQUEST_COUNT_BEFORE_COOLDOWN) m_Began = now;
        return true;
    }
}
