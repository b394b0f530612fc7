using Quillfern.Engine;

namespace Quillfern.GameBase.Net.Http;

/// <summary>
/// Requests the server's check page: at the start, after each call of <see cref="Verify"/>, and repeatedly while the server can't be
/// reached.
/// </summary>
public sealed class Reachability(ApiClient client, string address) : Component, IReachability, IUpdate
{
    /// <summary>The most bytes that a check page has. The log-in pages of wireless networks, which may answer in its place, are larger.</summary>
    private const int MOST_BYTES = 64;

    private const float PAUSE_WHILE_DOWN = 2;

    private static readonly TimeSpan m_Limit = TimeSpan.FromSeconds(4);

    private Task<Attempt>? m_Asking;
    private bool m_AskAgain;
    private double m_NextAt;

    public NetStatus Status { get; private set; } = NetStatus.PendingVerification;
    public Event<NetStatus> StatusChanged { get; } = new();

    public void Verify()
    {
        m_AskAgain = true;
        Status = NetStatus.PendingVerification;
    }

    public void Update()
    {
        if (m_Asking is { IsCompleted: true })
        {
            var status = Judge(m_Asking.Result);
            m_Asking = null;
            m_NextAt = Stage.Current.Time.Real + PAUSE_WHILE_DOWN;
            // If Verify was called after this check had begun, only the next check counts.
            if (!m_AskAgain && status != Status) Announce(status);
        }
        if (m_Asking is null && (m_AskAgain || Status != NetStatus.NetVerified && Stage.Current.Time.Real >= m_NextAt)) Ask();
    }

    private void Ask()
    {
        m_AskAgain = false;
        m_Asking = client.Get(address, m_Limit, DestroyToken);
    }

    private void Announce(NetStatus status)
    {
        Status = status;
        StatusChanged.Raise(status);
    }

    private static NetStatus Judge(Attempt attempt) => attempt switch
    {
        { State: AttemptState.Finished, Status: 200, Body.Length: <= MOST_BYTES } when !attempt.Body.Contains((byte)'<') => NetStatus.NetVerified,
        { State: AttemptState.Finished } => NetStatus.Mismatch,
        { State: AttemptState.TimedOut } => NetStatus.Error,
        _ => NetStatus.Offline,
    };
}
