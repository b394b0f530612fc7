using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Sockets;

namespace Quillfern.Server.Tables;

/// <summary>Connects clients to the tables of one game. Each connection serves one table.</summary>
public sealed class TableZone(string name, Floor floor, ServerClock clock, ILogger log) : IZone
{
    public string Name => name;

    public IZoneClient Enter(Line line) => new TableLine(line, name, floor, clock, log);
}

/// <summary>One client's connection to one table.</summary>
public sealed class TableLine(Line line, string zone, Floor floor, ServerClock clock, ILogger log) : IZoneClient
{
    private static readonly TimeSpan m_ShowTime = TimeSpan.FromSeconds(2);

    private Table? m_Table;
    private Seat? m_Seat;

    /// <summary>
    /// Messages that wait until the client has the table on the screen, but at most two seconds. Null if nothing has to wait.
    /// </summary>
    private List<Outgoing>? m_Held;

    public int PlayerId => line.PlayerId;

    /// <summary>Whether the client has the table on the screen.</summary>
    public bool IsShown => m_Seat is not null && m_Held is null;

    /// <summary>The latest turn or question that was sent to this client. The client's moves always answer this one.</summary>
    public object? ToldTurn { get; private set; }

    /// <inheritdoc cref="Connection.IsBehind"/>
    public bool IsBehind => line.Connection.IsBehind;

    public void Handle(string command, SocketObject payload)
    {
        if (command == TableRequest.JOIN_ROOM) JoinRoom(SocketRecord.Read<JoinRoomRequest>(payload).RoomId);
        else if (command == TableRequest.READY_TO_SIT) Sit(SocketRecord.Read<ReadyToSit>(payload).AutoTopoff);
        else if (command == TableRequest.READY_TO_PLAY) Sit(SocketRecord.Read<ReadyToPlay>(payload).AutoTopoff);
        else if (command == TableRequest.REQUEST_SEAT) ShowTable();
        else if (m_Table is { } table && m_Seat is { } seat && seat.Line == this && !table.Ask(seat, command, payload))
            log.LogInformation("Player {Player} sent the unknown command {Command}", PlayerId, command);
    }

    public void Lost()
    {
        if (m_Seat?.Line == this) m_Table?.Reception.Lose(m_Seat);
    }

    /// <summary>Sends a message about the table, as soon as the client shows the table.</summary>
    public void SendWhenReady(Outgoing message)
    {
        if (m_Held is null) Send(message);
        else m_Held.Add(message);
    }

    public void Send(Outgoing message)
    {
        if (message.Subject is { } turn) ToldTurn = turn;
        line.Send(message);
    }

    /// <inheritdoc cref="Line.Refuse"/>
    public void Refuse(Refusal refusal) => line.Refuse(refusal);

    /// <inheritdoc cref="Line.Close"/>
    public void Close() => line.Close();

    private void JoinRoom(string room)
    {
        // Each connection serves only one table, so a request to join another table is ignored.
        if (m_Seat is not null) return;
        m_Table = int.TryParse(room, out var id)
            && floor.Find(id) is { } table && table.Kind.Zone == zone && (table.Expects(PlayerId) || table.Seats.Knows(PlayerId))
            ? table
            : throw Refusal.NoSeatHeld();
        line.Send(new RoomEntry(id, room).ToJoined());
        Send(m_Table.Message(TableCommands.ON_ROOM_JOINED, new RoomJoinedNotice { ServerTime = clock.Milliseconds }));
    }

    private void Sit(bool topsOff)
    {
        if (m_Table is null || m_Seat is not null) return;
        if (m_Table.WaitsForScreens) m_Held = [];
        m_Seat = m_Table.Reception.Sit(this, topsOff);
        if (m_Held is null) return;
        GameLoop.Start(async () =>
        {
            await clock.Pause(m_ShowTime);
            ShowTable();
        });
    }

    private void ShowTable()
    {
        if (m_Held is not { } held) return;
        m_Held = null;
        foreach (var message in held) SendWhenReady(message);
        // If the player has come back on another connection by now, that connection has already received the turn.
        if (m_Seat is { } seat && seat.Line == this) m_Table?.RepeatTurn(seat);
        m_Table?.Wake();
    }
}
