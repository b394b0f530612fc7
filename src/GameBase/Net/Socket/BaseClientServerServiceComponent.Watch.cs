using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Clock;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Net.Socket;

// Watches the connection: sends pings, notices silence and loss, and has a lost connection replaced.
public abstract partial class BaseClientServerServiceComponent
{
    private readonly PingWatch m_Pings = new();

    /// <summary>
    /// Raised in every frame while a ping is unanswered. The value says how slow the server is, from 0 for fast to 1 for very slow.
    /// </summary>
    public event Action<float>? OnSfResponseTime;
    public event Action<ConnectionState>? OnSfConnectionStateReport;
    public event Action? OnConnectionLost;

    /// <summary>Raised when the server reports that it has just accepted the log-in token.</summary>
    public event Action? OnTokenUpdated;

    /// <summary>
    /// Raised when the connection was lost and the server can be reached again. The owner has to replace the connection now.
    /// </summary>
    public event Action? OnRestartGame;

    /// <summary>State of the connection. Other classes may set it, for instance when a table can't keep up with its messages.</summary>
    public ConnectionState SFSConnectionState
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            // Requests to a lost connection wait for the next one.
            if (value == ConnectionState.Disconnected) HasArrived = false;
            OnSfConnectionStateReport.Raise(value);
        }
    } = ConnectionState.Offline;

    /// <summary>Whether the connection is lost and waits until the server can be reached.</summary>
    public bool WaitingForNetworkStatusToResolve { get; private set; }

    /// <summary>Seconds of silence after which the connection counts as lost.</summary>
    protected virtual float DisconnectAfterSeconds => 9;

    protected static double Now => (Stage.Current.Host.Time.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalMilliseconds;

    /// <summary>Ends the connection for good. It passes no more messages on.</summary>
    public void ForceKilled()
    {
        SFSConnectionState = ConnectionState.Killed;
        End();
    }

    private void OnConnectionLostEvent(string reason)
    {
        Log.Warning($"{Title} has lost its connection: {reason}.");
        if (SFSConnectionState > ConnectionState.Disconnected) SFSConnectionState = ConnectionState.Disconnected;
        m_JoinRetry.End();
        m_Pings.Stop();
        OnConnectionLost.Raise();
    }

    private void Watch()
    {
        if (m_Pings.Step(Stage.Current.Time.RealDelta)) SendCustomPingPong();
        if (m_Pings.IsPingOpen) OnSfResponseTime.Raise(m_Pings.Lag);
        if (m_Pings.Silence > DisconnectAfterSeconds && SFSConnectionState > ConnectionState.Disconnected)
        {
            Log.Warning($"{Title} has been silent for {m_Pings.Silence:0.0} seconds.");
            SFSConnectionState = ConnectionState.Disconnected;
        }
        if (SFSConnectionState == ConnectionState.Disconnected && !WaitingForNetworkStatusToResolve) AskForNetwork();
    }

    private void AskForNetwork()
    {
        Access.CheckTokenExpired();
        // An expired log-in token has to be confirmed first. Until then, this method runs again in each frame.
        if (Access.IsTokenExpired) return;
        WaitingForNetworkStatusToResolve = true;
        Access.Reachability.Verify();
    }

    private void NetStatusChanged(NetStatus status)
    {
        if (status != NetStatus.NetVerified || !WaitingForNetworkStatusToResolve) return;
        OnRestartGame.Raise();
        if (!m_IsOver && WaitingForNetworkStatusToResolve) Run(FailUnlessReplaced());
    }

    // Normally, the owner of a lost connection has replaced it in the same frame. If not, this reports that the connection has failed.
    private IEnumerator FailUnlessReplaced()
    {
        yield return null;
        WaitingForNetworkStatusToResolve = false;
        Fail("lost, and not restarted");
    }

    private void SendCustomPingPong()
    {
        if (m_SFS is not { IsConnected: true }) return;
        m_Pings.PingSent();
        Ping(GetRoom());
        InvokePublicPing();
    }

    /// <summary>Called with each ping. A connection with further rooms can ping those, too.</summary>
    protected virtual void InvokePublicPing() { }

    protected void Ping(RoomEntry? room) =>
        m_SFS?.SendExtension(TableRequest.PING_PONG, new PingRequest { ClientTime = Now }.ToSocketObject(), room);

    private void ReceivePingAnswer(PingAnswer answer)
    {
        TimeManager.Instance.SfServerTime = Now - answer.ClientTime + answer.ServerTime;
        if (answer.TokenUpdated) OnTokenUpdated.Raise();
        m_Pings.PingAnswered();
    }
}
