namespace Quillfern.Game.Net.Socket;

internal enum JoinRetryStep
{
    None,
    TryAgain,
    GiveUp,
}

/// <summary>
/// Sees to it that the way to a table ends. A first attempt that fails, or on which nothing comes for four seconds, is repeated once: the
/// server may just be coming back. Then the second may stay without an answer for six.
/// </summary>
internal sealed class JoinRetry
{
    private const float FIRST_PATIENCE = 4;
    private const float LAST_PATIENCE = 6;
    private const float PAUSE_AFTER_FAILURE = 1;

    private float? m_Left;
    private bool m_IsLastTry;

    public string Problem { get; private set; } = "";

    public void Begin()
    {
        m_IsLastTry = false;
        Progress();
    }

    /// <summary>Another step is done, and the next one gets its full time.</summary>
    public void Progress()
    {
        m_Left = m_IsLastTry ? LAST_PATIENCE : FIRST_PATIENCE;
        Problem = "no answer";
    }

    public void Stumble(string reason)
    {
        Problem = reason;
        m_Left = m_IsLastTry ? 0 : PAUSE_AFTER_FAILURE;
    }

    public void End() => m_Left = null;

    public JoinRetryStep Step(float seconds)
    {
        m_Left -= seconds;
        if (m_Left is null or > 0) return JoinRetryStep.None;
        if (m_IsLastTry) return JoinRetryStep.GiveUp;
        m_IsLastTry = true;
        Progress();
        return JoinRetryStep.TryAgain;
    }
}
