using Quillfern.Engine;

namespace Quillfern.GameBase.Net.Http;

internal enum TokenState
{
    Expired,
    Active,
    PendingVerification,
}

/// <summary>
/// Sends a heartbeat if the server hasn't confirmed the log-in token for more than 75 seconds. If there is no answer, the player sees after
/// four seconds that the game is reconnecting. Some seconds later, <see cref="Lost"/> is raised.
/// </summary>
internal sealed class TokenWatch(IReachability reachability, IConnectionBoxes boxes, Action sendHeartbeat, Func<bool> isBusy) : Component, IUpdate
{
    private const double TIME_FOR_TOKEN_TO_EXPIRE = 75;
    private const double TIME_UNTIL_TOLD = 4;
    private const double TIME_UNTIL_RESTART = 10;

    private double m_ConfirmedAt;
    private double m_AskedAt;
    private bool m_IsTold;

    public TokenState State { get; private set; } = TokenState.Active;
    public bool TokenIsSet { get; set; }

    /// <summary>Whether the token isn't checked, because the server is in maintenance.</summary>
    public bool IsPaused { get; set; }

    /// <summary>Raised when only a restart of the game can help.</summary>
    public event Action? Lost;

    private double SecondsSinceConfirmed => TokenIsSet ? Stage.Current.Time.Real - m_ConfirmedAt : 0;

    /// <summary>Records that the server has just accepted the token.</summary>
    public void Confirm()
    {
        m_ConfirmedAt = Stage.Current.Time.Real;
        if (State != TokenState.Active) boxes.HideProblem();
        if (m_IsTold) boxes.HideReconnecting();
        (State, m_IsTold) = (TokenState.Active, false);
    }

    /// <summary>Clears the state for a new log-in or a restart of the game.</summary>
    public void Reset()
    {
        IsPaused = false;
        Confirm();
    }

    public void Update()
    {
        if (IsPaused) return;
        if (State == TokenState.PendingVerification) WatchPending();
        Check();
    }

    public void Check()
    {
        if (SecondsSinceConfirmed <= TIME_FOR_TOKEN_TO_EXPIRE || State == TokenState.PendingVerification) return;
        State = TokenState.Expired;
        switch (reachability.Status)
        {
            case NetStatus.PendingVerification:
                return;
            case NetStatus.Offline or NetStatus.Error:
                boxes.ShowProblem("NO_CONNECTION_RESTART_2");
                return;
            default:
                boxes.HideProblem();
                State = TokenState.PendingVerification;
                m_AskedAt = Stage.Current.Time.Real;
                sendHeartbeat();
                return;
        }
    }

    protected override void OnCreate() => Hear(reachability.StatusChanged, Judge);

    private void WatchPending()
    {
        var waited = Stage.Current.Time.Real - m_AskedAt;
        if (waited > TIME_UNTIL_TOLD && !m_IsTold)
        {
            m_IsTold = true;
            boxes.ShowReconnecting();
        }
        if (waited <= TIME_UNTIL_RESTART) return;
        if (reachability.Status == NetStatus.Mismatch) boxes.ShowProblem("NO_CONNECTION_WIFI_LOGIN_2");
        else if (!isBusy() || waited > 2 * TIME_UNTIL_RESTART) Lost.Raise();
    }

    private void Judge(NetStatus status)
    {
        if (State == TokenState.PendingVerification && status is NetStatus.Offline or NetStatus.Error or NetStatus.Mismatch) Lost.Raise();
    }
}
