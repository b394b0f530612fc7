using Quillfern.Game.Tables;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Net.Socket;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>One open poker table.</summary>
public sealed class PokerGame : BaseGame
{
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

    /// <inheritdoc/>
    public override Task LeaveAtOnce()
    {
        // Nobody's turn matters any more to a player who leaves.
        foreach (var seat in View?.Seats ?? []) seat.EndTurn(instant: false);
        return base.LeaveAtOnce();
    }

    private void OnUserLeft()
    {
        if (Tournament.IsTutorial && !IsLeaving && !UserManager.Instance.Server.ExplainsLostLessons)
            End(TableEnd.Refused, new ErrorMessageObject { MessageCode = 805, MessageKey = LostSeats.LESSON });
        else EndWithoutResult();
    }
}
