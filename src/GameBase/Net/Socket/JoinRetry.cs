namespace Quillfern.GameBase.Net.Socket;

internal enum JoinRetryStep
{
    None,
    TryAgain,
    GiveUp,
}

/// <summary>
/// Limits how long joining a table may take. If the first attempt fails, or nothing arrives for four seconds, a second attempt begins,
/// since the server may only have been restarting. The second attempt fails after six seconds without an answer.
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

    /// <summary>Records that one step of joining has succeeded, and gives the next step its full time.</summary>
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
