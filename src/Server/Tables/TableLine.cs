using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Poker;
using Quillfern.Server.Sockets;

namespace Quillfern.Server.Tables;

/// <summary>One client's connection to one table, from its first greeting on.</summary>
public sealed class TableLine(Connection connection, Floor floor, AccountStore accounts, ServerClock clock, ILogger log) : ISocketClient
{
    private const string ZONE = "Pokerzone";
    private static readonly TimeSpan m_ShowTime = TimeSpan.FromSeconds(2);

    private bool m_IsGreeted;
    private Table? m_Table;
    private Seat? m_Seat;

    /// <summary>Told only when the client has the table on the screen.</summary>
    private List<Outgoing>? m_Held;

    public Connection Connection => connection;

    /// <summary>Who has logged in here; 0 for nobody yet.</summary>
    public int PlayerId => connection.PlayerId;

    /// <summary>The latest turn that this client knows of: only that one can be meant by a move.</summary>
    public TurnStarted? ToldTurn { get; private set; }

    public void Receive(Envelope message)
    {
        switch (message)
        {
            case SystemMessage { Action: SystemAction.Handshake } when !m_IsGreeted:
                m_IsGreeted = true;
                Answer(SystemAction.Handshake, new HandshakeAnswer { SessionToken = Secret.Create(), CompressOver = Outgoing.COMPRESS_OVER });
                break;
            case SystemMessage { Action: SystemAction.Login } login when m_IsGreeted && PlayerId == 0:
                LogIn(SocketRecord.Read<LoginRequest>(login.Payload));
                break;
            case SystemMessage { Action: SystemAction.Logout or SystemAction.ManualDisconnection }:
                connection.Close();
                break;
            case SystemMessage { Action: SystemAction.Ping or SystemAction.LeaveRoom } when PlayerId != 0:
                break;
            case ExtensionMessage call when PlayerId != 0:
                Take(call.Command, call.Payload);
                break;
            default:
                throw new SocketDataException("A message came before its time.");
        }
    }

    public void Lost()
    {
        if (m_Seat?.Line == this) m_Table?.Reception.Lose(m_Seat);
        floor.Forget(this);
    }

    /// <summary>Tells the client something about its table, as soon as it can show it.</summary>
    public void Tell(Outgoing message)
    {
        if (m_Held is null) Send(message);
        else m_Held.Add(message);
    }

    public void Send(Outgoing message)
    {
        if (message.Subject is TurnStarted turn) ToldTurn = turn;
        connection.Send(message);
    }

    /// <summary>Tells why the client has to go. It closes the connection by itself.</summary>
    public void Refuse(Refusal refusal)
    {
        log.LogWarning("Player {Player} at {Peer} refused: {Code} {Message}", PlayerId, connection.Peer, refusal.Code, refusal.Message);
        Answer(TableCommands.ON_ERROR, new ErrorNotice { Json = JsonText.Print(refusal.ToJson()) });
    }

    /// <summary>Ends the connection when everything has been sent.</summary>
    public void Close() => connection.Close();

    private void LogIn(LoginRequest request)
    {
        var player = SocketRecord.Read<PlayerLogin>(request.Parameters);
        var account = accounts.OfToken(player.Token);
        var refusal = request.Zone != ZONE ? LoginRefusal.UnknownZone
            : account is null || account.Id != player.UserId ? LoginRefusal.Token
            : account.IsBanned ? LoginRefusal.Banned : LoginRefusal.None;
        if (refusal == LoginRefusal.None) connection.PlayerId = player.UserId;
        else log.LogWarning("{Peer} refused as player {Player}: {Why}", connection.Peer, player.UserId, refusal);
        Answer(SystemAction.Login, new LoginAnswer { Refusal = refusal, Id = player.UserId, User = $"{player.UserId}", Zone = ZONE });
        if (refusal != LoginRefusal.None) connection.Close();
        else floor.Greet(this);
    }

    private void Take(string command, SocketObject payload)
    {
        try
        {
            if (command == TableRequest.PING_PONG) Pong(SocketRecord.Read<PingRequest>(payload));
            else if (command == TableRequest.JOIN_ROOM) JoinRoom(SocketRecord.Read<JoinRoomRequest>(payload).RoomId);
            else if (command == TableRequest.READY_TO_SIT) Sit(SocketRecord.Read<ReadyToSit>(payload).AutoTopoff);
            else if (command == TableRequest.REQUEST_SEAT) ShowTable();
            else if (m_Table is { } table && m_Seat is { } seat && seat.Line == this) Play(table, seat, command, payload);
        }
        catch (Refusal refusal)
        {
            Refuse(refusal);
        }
    }

    private void Play(Table table, Seat seat, string command, SocketObject payload)
    {
        switch (command)
        {
            case TableRequest.MOVE:
                var move = SocketRecord.Read<MoveRequest>(payload);
                table.Act(seat, (HandAction)move.Action, move.Value);
                break;
            case TableRequest.SHOW_OR_HIDE:
                if (seat.Hand is not null) table.Hand?.Show(seat, SocketRecord.Read<ShowOrHideRequest>(payload).Show);
                break;
            case TableRequest.IM_BACK:
                table.Reception.Back(seat);
                break;
            case TableRequest.LEAVE:
                table.Reception.Leave(seat);
                break;
            case TableRequest.REBUY:
                table.Reception.Rebuy(seat, SocketRecord.Read<RebuyRequest>(payload).Buyin);
                break;
            case TableRequest.CONSUME_AUTO_TOPOFF_BANK or TableRequest.PAUSE:
                // The chips of a top-off have moved already, and only tutorial tables can be paused.
                break;
            default:
                log.LogInformation("Player {Player} sent the unknown command {Command}", PlayerId, command);
                break;
        }
    }

    private void JoinRoom(string room)
    {
        // A connection serves one table.
        if (m_Seat is not null) return;
        m_Table = int.TryParse(room, out var id) ? floor.Find(id) : null;
        if (m_Table is null || (m_Table.Seats.Of(PlayerId) is null && m_Table.Seats.HoldOf(PlayerId) is null)) throw Refusal.NoSeatHeld();
        connection.Send(new RoomEntry(id, room).ToJoined());
        Send(m_Table.Message(TableCommands.ON_ROOM_JOINED, new RoomJoinedNotice { ServerTime = clock.Milliseconds }));
    }

    private void Sit(bool topsOff)
    {
        if (m_Table is null || m_Seat is not null) return;
        m_Held = [];
        m_Seat = m_Table.Reception.Sit(this, topsOff);
        GameLoop.Start(async () =>
        {
            await Task.Delay(m_ShowTime);
            ShowTable();
        });
    }

    private void ShowTable()
    {
        if (m_Held is not { } held) return;
        m_Held = null;
        foreach (var message in held) Tell(message);
        if (m_Seat is { } seat) m_Table?.RepeatTurn(seat);
    }

    private void Pong(PingRequest ping) => Answer(TableCommands.ON_PING_PONG,
        new PingAnswer { ClientTime = ping.ClientTime, ServerTime = clock.Milliseconds, TokenUpdated = true });

    private void Answer(SystemAction action, SocketRecord record) => connection.Send(new SystemMessage(action, record.ToSocketObject()));

    private void Answer(string command, SocketRecord record) => connection.Send(new ExtensionMessage(command, record.ToSocketObject()));
}
