using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Core.Clock;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Net.Socket;

// Keeps the connection honest: pings, silence, loss, and the way back.
public abstract partial class BaseClientServerServiceComponent
{
    private readonly PingWatch m_Pings = new();

    /// <summary>How slowly the server answers, from 0 to 1. Raised in every frame while a ping is open.</summary>
    public event Action<float>? OnSfResponseTime;
    public event Action<ConnectionState>? OnSfConnectionStateReport;
    public event Action? OnConnectionLost;

    /// <summary>The server has seen the log-in token in use.</summary>
    public event Action? OnTokenUpdated;

    /// <summary>The connection was lost, and now the server can be reached again: time to replace it.</summary>
    public event Action? OnRestartGame;

    /// <summary>Others may set this, for instance when a table can't keep up with its messages.</summary>
    public ConnectionState SFSConnectionState
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            OnSfConnectionStateReport.Raise(value);
        }
    } = ConnectionState.Offline;

    /// <summary>Lost, and waiting until the server can be reached.</summary>
    public bool WaitingForNetworkStatusToResolve { get; private set; }

    /// <summary>After so many seconds of silence the line counts as lost.</summary>
    protected virtual float DisconnectAfterSeconds => 9;

    protected static double Now => (DateTime.UtcNow - DateTime.UnixEpoch).TotalMilliseconds;

    /// <summary>Gives the connection up. Nothing more comes from it.</summary>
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
        Session.CheckTokenExpired();
        // An expired token has its own way out, and after that this is asked again.
        if (Session.IsTokenExpired) return;
        WaitingForNetworkStatusToResolve = true;
        Session.Reachability.Verify();
    }

    private void NetStatusChanged(NetStatus status)
    {
        if (status != NetStatus.NetVerified || !WaitingForNetworkStatusToResolve) return;
        OnRestartGame.Raise();
        if (!m_IsOver) Run(FailUnlessReplaced());
    }

    // Whoever restarts the table destroys this connection in the same frame. When nobody does, the player must be told.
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
        m_SFS.SendExtension(TableRequest.PING_PONG, new PingRequest { ClientTime = Now }.ToSocketObject(), GetRoom());
    }

    private void ReceivePingAnswer(PingAnswer answer)
    {
        TimeManager.Instance.SfServerTime = Now - answer.ClientTime + answer.ServerTime;
        if (answer.TokenUpdated) OnTokenUpdated.Raise();
        m_Pings.PingAnswered();
    }
}
