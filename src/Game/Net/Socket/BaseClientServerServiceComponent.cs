using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Hosting;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Net.Socket;

/// <summary>
/// One connection to one room of a socket server: connects, logs in, joins, and then exchanges requests and commands. It never replaces
/// itself once it is lost; <see cref="OnRestartGame"/> tells its owner when to.
/// </summary>
public abstract partial class BaseClientServerServiceComponent : Component, IUpdate
{
    // The same texts in every client: they tell a stray program from ours, and prove nothing.
    private const string REQUEST_TOKEN = "table";
    private const string REQUEST_CHECKSUM = "quillfern";

    private readonly JoinRetry m_JoinRetry = new();
    private readonly List<Action> m_WaitingRequests = [];
    private SocketClient? m_SFS;
    private IReachability? m_Reachability;
    private bool m_HasJoinedRoom;
    private bool m_IsOver;

    /// <summary>Set these before <see cref="Init"/>.</summary>
    public int UserID { get; set; }
    public string RoomID { get; set; } = "";
    public string ServerIP { get; set; } = "";
    public int ServerPort { get; set; } = ServerPorts.TABLES;
    public string Zone { get; set; } = "";

    /// <summary>The line to the game server, asked before a lost table is restarted.</summary>
    public ISession Session { get => field ??= ExternalCommunicationManager.Instance; init; }

    /// <summary>Why the last attempt to reach the table failed.</summary>
    public string LastError { get; private set; } = "";

    /// <summary>The table can't be reached at all.</summary>
    public event Action? OnConnectionFailed;

    /// <summary>Milliseconds since 1970 at which the room was asked for.</summary>
    protected double StartTime { get; private set; }

    /// <summary>How logs call the connection.</summary>
    protected virtual string Title => $"Table {RoomID}";

    public void Init()
    {
        if (m_Reachability is null) Hear((m_Reachability = Session.Reachability).StatusChanged, NetStatusChanged);
        m_JoinRetry.Begin();
        Connect();
    }

    /// <summary>Ends the connection together with the node that bears it. Harmless when repeated.</summary>
    public void DestroySelf()
    {
        End();
        Node.Destroy();
    }

    public RoomEntry? GetRoom() => m_SFS?.Room(RoomID);

    /// <summary>Sends a request to the room; before the room is joined it waits for that.</summary>
    public void SendRequest(SocketObject payload, string request)
    {
        if (m_HasJoinedRoom) Send();
        else m_WaitingRequests.Add(Send);

        void Send()
        {
            payload["userId"] = UserID;
            payload["token"] = REQUEST_TOKEN;
            payload["checksum"] = REQUEST_CHECKSUM;
            // Without the payload: it may hold what players write to each other.
            Log.Debug($"{Title} is asked: {request}");
            m_SFS?.SendExtension(request, payload, GetRoom());
        }
    }

    public void Update()
    {
        m_SFS?.ProcessEvents();
        // Given up or failed: there is nothing left to watch.
        if (m_SFS is null) return;
        Watch();
        switch (m_JoinRetry.Step(Stage.Current.Time.RealDelta))
        {
            case JoinRetryStep.TryAgain: Connect(); break;
            case JoinRetryStep.GiveUp: Fail(m_JoinRetry.Problem); break;
        }
    }

    protected override void OnDestroy() => End();

    /// <summary>Called by the derived connection when everything needed is there.</summary>
    protected void Arrived()
    {
        m_JoinRetry.End();
        Outbox.Instance.SendAgain(this);
    }

    private void Connect()
    {
        Drop();
        m_SFS = new SocketClient();
        m_SFS.Connected += LoginToZone;
        m_SFS.ConnectionFailed += m_JoinRetry.Stumble;
        m_SFS.ConnectionLost += OnConnectionLostEvent;
        m_SFS.LoggedIn += () =>
        {
            m_JoinRetry.Progress();
            HandleLogin();
        };
        m_SFS.LoginRefused += refusal => Fail($"log-in refused: {refusal}");
        m_SFS.RoomJoined += _ => Enter();
        m_SFS.ExtensionResponse += Receive;
        m_SFS.Connect(ServerIP, ServerPort);
    }

    // What is sent here is never logged: it holds the token that opens the account.
    private void LoginToZone()
    {
        m_JoinRetry.Progress();
        m_SFS?.LogIn(Zone, new PlayerLogin
        {
            UserId = UserID,
            Token = UserManager.Instance.Information.Token,
            Version = GameManager.Instance.Config.BuildVersion,
        }.ToSocketObject());
    }

    /// <summary>The next step after the log-in.</summary>
    protected virtual void HandleLogin()
    {
        StartTime = Now;
        m_SFS?.SendExtension(TableRequest.JOIN_ROOM, new JoinRoomRequest { RoomId = RoomID }.ToSocketObject());
    }

    /// <summary>Requests are taken from now on, and pings keep the line open.</summary>
    protected void Enter()
    {
        m_JoinRetry.Progress();
        SFSConnectionState = ConnectionState.Online;
        SendCustomPingPong();
        m_HasJoinedRoom = true;
        foreach (var send in m_WaitingRequests) send();
        m_WaitingRequests.Clear();
    }

    private void Fail(string reason)
    {
        LastError = reason;
        Log.Warning($"{Title} can't be reached: {reason}.");
        m_JoinRetry.End();
        Drop();
        OnConnectionFailed.Raise();
    }

    private void Drop()
    {
        m_SFS?.RemoveAllListeners();
        m_SFS?.Disconnect();
        m_SFS = null;
    }

    private void End()
    {
        if (m_IsOver) return;
        m_IsOver = true;
        HearNoMore();
        m_JoinRetry.End();
        m_Pings.Stop();
        m_WaitingRequests.Clear();
        Drop();
    }
}
