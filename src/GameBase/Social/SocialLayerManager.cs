using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;

namespace Quillfern.GameBase.Social;

public enum UserZoneStatus
{
    Connecting,
    Connected,
    NoConnection,
    WaitingForReconnect,
}

/// <summary>
/// The connection to the social server, over which features send and receive their own messages. It is opened after the log-in, and opened
/// again when it is lost, unless the server has ended the session. Without a connection, new requests are refused. A request that pays or
/// says something is usually sent again if the connection was lost before the answer arrived.
/// </summary>
public sealed class SocialLayerManager : PlayerManager<SocialLayerManager>
{
    private const float SECONDS_UNTIL_RECONNECT = 7;
    private const float SECONDS_UNTIL_ASKED_AGAIN = 120;

    private readonly Dictionary<string, Action<SocketObject>> m_Listeners = [];
    private SocialClientServerServiceComponent? m_SocialLayer;
    private SocialServerStatus m_Server = new();
    private bool m_IsOver;

    /// <summary>Raised whenever a connection has been established. Features then request the data that they need.</summary>
    public readonly Event Joined = new();

    /// <inheritdoc cref="SocialClientServerServiceComponent.OnBuddyUpdated"/>
    public readonly Event<int> BuddyUpdated = new();

    /// <inheritdoc cref="SocialClientServerServiceComponent.OnBuddyMessage"/>
    public readonly Event<Buddy, BuddyMessage> BuddyHasWritten = new();

    public UserZoneStatus UserZoneStatus
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Log.Info($"The social connection is now in the state {value}.");
            SocialLayerEvents.OnServerStatusChanged.Raise();
        }
    } = UserZoneStatus.NoConnection;

    /// <inheritdoc cref="SocialClientServerServiceComponent.Buddies"/>
    public BuddyList Buddies { get; } = new();

    public bool IsUserConnectedToZone => UserZoneStatus == UserZoneStatus.Connected;

    /// <summary>Calls <paramref name="take"/> for each message with this name, until the game restarts.</summary>
    public void Listen<T>(string command, Action<T> take) where T : SocketRecord, new() =>
        m_Listeners[command] = m_Listeners.GetValueOrDefault(command) + (payload => take(SocketRecord.Read<T>(payload)));

    /// <summary>Sends a request. Returns false if there is no connection; the request is lost then.</summary>
    public bool Send(string command, SocketRecord? request = null)
    {
        if (!IsUserConnectedToZone || m_SocialLayer is null) return false;
        m_SocialLayer.SendRequest(request?.ToSocketObject() ?? [], command);
        return true;
    }

    /// <summary>Sends a request that pays or says something. The server carries it out only once, even if it has to be repeated.</summary>
    /// <returns>Null if there is no connection, or no answer in time.</returns>
    /// <inheritdoc cref="Outbox.Ask"/>
    public Task<Answers?> Ask(string command, SocketRecord request, bool isNew = false, bool lapses = false, string? answer = null) =>
        !IsUserConnectedToZone || m_SocialLayer is null
            ? Task.FromResult<Answers?>(null)
            : Wallet.Instance.Await(Outbox.Instance.Ask(m_SocialLayer, command, request.ToSocketObject(), isNew, lapses, answer));

    /// <inheritdoc cref="Outbox.Awaited"/>
    public Task? Awaited(string command) => m_SocialLayer is null ? null : Outbox.Instance.Awaited(m_SocialLayer, command);

    /// <summary>Sends something that the player says. Returns false if there is no connection; what they said is lost then.</summary>
    public bool Say(string command, SocketRecord request)
    {
        if (IsUserConnectedToZone) _ = Ask(command, request, isNew: true);
        return IsUserConnectedToZone;
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, data =>
        {
            // A server that doesn't even send an empty address has no social connection, and may not know the request for the address.
            if (HttpRecord.Read<SocialServerAddressResult>(data.All).Server is { } server) TakeAddress(server);
        });
        Listen<EmptyRecord>(SocialCommands.ON_MAINTENANCE, _ => InitReconnect());
        // These errors end the game's session, for example because the player is now logged in on another device. Any new connection would
        // be refused.
        Hear(ExternalCommunicationEvents.OnErrorReceived, error => m_IsOver |= error.EndsThisRun);
    }

    protected override void OnDestroy()
    {
        m_SocialLayer?.DestroySelf();
        SocialLayerEvents.OnServerStatusChanged.Raise();
    }

    private void TakeAddress(SocialServerStatus? server)
    {
        m_Server = server ?? new();
        if (m_Server.Address.Length == 0) Run(AskAgain());
        else if (UserZoneStatus == UserZoneStatus.NoConnection) Connect();
    }

    private IEnumerator AskAgain()
    {
        yield return new RealSeconds(SECONDS_UNTIL_ASKED_AGAIN);
        if (m_IsOver) yield break;
        var asking = ExternalCommunicationManager.Instance.Ask(new GetSocialServerAddress());
        while (!asking.IsCompleted) yield return null;
        TakeAddress(asking.Result.Value?.Server);
    }

    private void Connect()
    {
        m_SocialLayer?.DestroySelf();
        UserZoneStatus = UserZoneStatus.Connecting;
        var line = new SocialClientServerServiceComponent
        {
            UserID = (int)UserManager.Instance.Information.UserID,
            ServerIP = m_Server.Address,
            ServerPort = m_Server.Port,
            Buddies = Buddies,
        };
        line.OnServerJoined += () =>
        {
            UserZoneStatus = UserZoneStatus.Connected;
            Joined.Raise();
        };
        line.OnBuddyUpdated += BuddyUpdated.Raise;
        line.OnBuddyMessage += BuddyHasWritten.Raise;
        line.OnCommand += Handle;
        line.OnError += EndSession;
        line.OnConnectionFailed += InitReconnect;
        line.OnSfConnectionStateReport += state =>
        {
            if (state == ConnectionState.Disconnected) InitReconnect();
        };
        m_SocialLayer = line;
        Node.Add(new Node { Name = "Social connection", With = { line } });
        line.Init();
    }

    /// <summary>
    /// Tells the player that the server has ended their session, for example because they have logged in on another device. At a table, the
    /// table's own connection tells them.
    /// </summary>
    private void EndSession(ErrorMessageObject error)
    {
        if (!error.EndsThisRun) return;
        m_IsOver = true;
        if (!GamesController.Instance.IsPlaying) ExternalCommunicationEvents.OnErrorReceived.Raise(error);
    }

    /// <summary>Closes the lost connection, and opens a new one after some seconds.</summary>
    private void InitReconnect()
    {
        if (UserZoneStatus == UserZoneStatus.WaitingForReconnect) return;
        UserZoneStatus = UserZoneStatus.WaitingForReconnect;
        m_SocialLayer?.ForceKilled();
        Run(Reconnect());
    }

    private IEnumerator Reconnect()
    {
        yield return new RealSeconds(SECONDS_UNTIL_RECONNECT);
        if (!m_IsOver) Connect();
    }

    private void Handle(string command, SocketObject payload)
    {
        if (m_Listeners.TryGetValue(command, out var takers)) takers.Raise(payload);
        else Log.Debug($"The social command {command} is unknown.");
    }
}
