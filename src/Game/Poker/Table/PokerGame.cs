using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>One open poker table.</summary>
public sealed class PokerGame : BaseGame
{
    private bool m_IsPaused;

    public PokerGame(Seating seating) : base(seating)
    {
        Server = Connect(new PokerClientServerServiceComponent(), seating);
        Table = new PokerTable(seating.GameId, seating.Tournament, Server, AddComponent(new TableQueue()));
        var watch = AddComponent(new ServerWatch(Events));
        _ = new HandFlow(Table, watch);
        new SeatFlow(Table).UserLeft += OnUserLeft;
        Server.On<EmptyRecord>(TableCommands.ON_EXIT_ROOM_REQUEST, _ => RequestLeave());
        Decisions = new TableDecisions(Table, watch);
        Subscribe();
    }

    public override PokerTable Table { get; }

    public override PokerClientServerServiceComponent Server { get; }

    public PokerEvents Events => Table.Events;

    public TableDecisions Decisions { get; }

    /// <summary>Pauses the table on the server, or lets it go on. Only lessons can be paused.</summary>
    public void Pause(bool isPaused)
    {
        m_IsPaused = isPaused;
        Server.SendPause(isPaused);
    }

    /// <inheritdoc/>
    public override Task LeaveAtOnce()
    {
        // Some servers would keep a paused table for ever.
        if (m_IsPaused && !IsLeaving) Pause(false);
        // Nobody's turn matters any more to a player who leaves.
        foreach (var seat in View?.Seats ?? []) seat.EndTurn(instant: false);
        return base.LeaveAtOnce();
    }

    private void OnUserLeft()
    {
        if (Tournament.IsTutorial && !IsLeaving && !UserManager.Instance.Server.ExplainsLostLessons)
            End(TableEnd.Refused, new ErrorMessageObject { MessageCode = RefusalCodes.NO_SEAT, MessageKey = LostSeats.LESSON });
        else EndWithoutResult();
    }
}
