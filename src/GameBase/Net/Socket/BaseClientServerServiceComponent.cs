using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Hosting;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Net.Socket;

/// <summary>
/// A connection to one room of a socket server. It connects, logs in, joins the room, and then exchanges messages. If the connection is
/// lost, it doesn't repair itself: <see cref="OnRestartGame"/> asks its owner for a new one, or to call <see cref="Rest"/> and later
/// <see cref="Renew"/>.
/// </summary>
public abstract partial class BaseClientServerServiceComponent : Component, IUpdate
{
    // SendRequest adds these texts to each request. The server doesn't read them.
    private const string REQUEST_TOKEN = "table";
    private const string REQUEST_CHECKSUM = "quillfern";

    private readonly JoinRetry m_JoinRetry = new();
    private readonly List<Action> m_WaitingRequests = [];
    private SocketClient? m_SFS;
    private IReachability? m_Reachability;
    private bool m_IsOver;

    /// <summary>Must not change after <see cref="Init"/>, like the next four properties. Only <see cref="Renew"/> changes the address.</summary>
    public int UserID { get; set; }
    public string RoomID { get; set; } = "";
    public string ServerIP { get; set; } = "";
    public int ServerPort { get; set; } = ServerPorts.TABLES;
    public string Zone { get; set; } = "";

    /// <summary>The way to the game server. A lost table is only restored while the log-in there is valid.</summary>
    public IAccess Access { get => field ??= ExternalCommunicationManager.Instance; init; }

    /// <summary>Why the last attempt to reach the table failed.</summary>
    public string LastError { get; private set; } = "";

    /// <summary>Whether the player has their place in the room, so that the server takes their requests.</summary>
    internal bool HasArrived { get; private set; }

    /// <summary>Whether the server knows <see cref="NumberedRequest"/>. Also true without a connection, when nothing is sent.</summary>
    internal bool KnowsNumbers => m_SFS?.KnowsNumbers != false;

    /// <summary>Raised when the table can't be reached and the connection has been given up.</summary>
    public event Action? OnConnectionFailed;

    /// <summary>When the game requested the room, in milliseconds since 1970.</summary>
    protected double StartTime { get; private set; }

    /// <summary>The connection's name in logs.</summary>
    protected virtual string Title => $"Table {RoomID}";

    public void Init()
    {
        if (m_Reachability is null) Hear((m_Reachability = Access.Reachability).StatusChanged, NetStatusChanged);
        m_JoinRetry.Begin();
        Connect();
    }

    /// <summary>Closes a lost connection, and then does nothing until <see cref="Renew"/> is called. Requests wait until then.</summary>
    public void Rest()
    {
        (HasArrived, WaitingForNetworkStatusToResolve) = (false, false);
        m_JoinRetry.End();
        m_Pings.Stop();
        Drop();
    }

    /// <summary>Connects to the same room again, which may be at another address now.</summary>
    public void Renew(string ip, int port)
    {
        if (m_IsOver) return;
        Rest();
        (ServerIP, ServerPort) = (ip, port);
        SFSConnectionState = ConnectionState.Offline;
        Init();
    }

    /// <summary>Ends the connection and destroys its node. A second call does no harm.</summary>
    public void DestroySelf()
    {
        End();
        Node.Destroy();
    }

    public RoomEntry? GetRoom() => FindRoom(RoomID);

    /// <summary>
    /// Sends a request to the room. Until the player has their place there, the request waits, since the server would ignore it.
    /// </summary>
    public void SendRequest(SocketObject payload, string request)
    {
        if (HasArrived) SendAtOnce(payload, request);
        else m_WaitingRequests.Add(() => SendAtOnce(payload, request));
    }

    /// <summary>Sends a request without waiting. Only the request for the player's place in the room is sent like this.</summary>
    protected virtual void SendAtOnce(SocketObject payload, string request)
    {
        payload["userId"] = UserID;
        payload["token"] = REQUEST_TOKEN;
        payload["checksum"] = REQUEST_CHECKSUM;
        // The payload isn't logged, since it may contain what players write to each other.
        Log.Debug($"{Title} is asked: {request}");
        m_SFS?.SendExtension(request, payload, RoomFor(request));
    }

    public void Update()
    {
        m_SFS?.ProcessEvents();
        // The connection has been given up or has failed, so there is nothing left to watch.
        if (m_SFS is null) return;
        Watch();
        switch (m_JoinRetry.Step(Stage.Current.Time.RealDelta))
        {
            case JoinRetryStep.TryAgain: Connect(); break;
            case JoinRetryStep.GiveUp: Fail(m_JoinRetry.Problem); break;
        }
    }

    protected override void OnDestroy() => End();

    /// <summary>
    /// Has to be called by derived classes when the server has sent everything that the game needs to begin. Sends the requests that have
    /// waited for this.
    /// </summary>
    protected void Arrived()
    {
        m_JoinRetry.End();
        HasArrived = true;
        foreach (var send in m_WaitingRequests) send();
        m_WaitingRequests.Clear();
        Outbox.Instance.SendAgain(this);
    }

    private void Connect()
    {
        Drop();
        HasArrived = false;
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
        m_SFS.RoomJoined += HandleRoom;
        m_SFS.BuddiesChanged += HandleBuddies;
        m_SFS.BuddyHasWritten += HandleBuddyMessage;
        m_SFS.ExtensionResponse += Receive;
        m_SFS.Connect(ServerIP, ServerPort);
    }

    // The request is never logged, since it contains the token that opens the account.
    private void LoginToZone()
    {
        m_JoinRetry.Progress();
        m_SFS?.LogIn(Zone, new PlayerLogin
        {
            UserId = UserID,
            Token = UserManager.Instance.Information.Token,
            Version = ApplicationManager.Instance.Config.BuildVersion,
        }.ToSocketObject());
    }

    /// <summary>Continues after the log-in. By default, requests the room.</summary>
    protected virtual void HandleLogin()
    {
        StartTime = Now;
        m_SFS?.SendExtension(TableRequest.JOIN_ROOM, new JoinRoomRequest { RoomId = RoomID }.ToSocketObject());
    }

    /// <summary>Called when the server has put the player into a room.</summary>
    protected virtual void HandleRoom(RoomEntry room) => Enter();

    /// <summary>Called when the server has sent the player's buddy list or a change in it. Tables have none.</summary>
    protected virtual void HandleBuddies(SystemMessage change) { }

    /// <summary>Called when a buddy has written to the player, and when the server sends back what the player has written to a buddy.</summary>
    protected virtual void HandleBuddyMessage(BuddyMessage message) { }

    protected void SendToBuddy(BuddyMessage message) => m_SFS?.SendToBuddy(message);

    /// <summary>Returns the room with this name; null if the player isn't there.</summary>
    protected RoomEntry? FindRoom(string name) => m_SFS?.Room(name);

    /// <summary>Returns the room that a request is for. Null for the zone.</summary>
    protected virtual RoomEntry? RoomFor(string request) => GetRoom();

    /// <summary>Called when the room has been joined. Starts the pings that keep the connection open.</summary>
    protected void Enter()
    {
        m_JoinRetry.Progress();
        SFSConnectionState = ConnectionState.Online;
        SendCustomPingPong();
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
