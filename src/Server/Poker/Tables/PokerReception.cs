using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <summary>Shows newcomers a poker table, and notes when players are away and when they are back.</summary>
public abstract class PokerReception(PokerTable table, TableServices services) : Reception(table, services)
{
    public void MarkAway(Seat seat) => seat.AwaySince = Services.Clock.Steady;

    public void Back(Seat seat)
    {
        if (!seat.IsAway) return;
        (seat.AwaySince, seat.HandsAway) = (null, 0);
        var back = seat.ToAwayMessage();
        table.Announcer.Answer(TableCommands.ON_PLAYER_IS_BACK, _ => back);
        table.Hand?.Reconsider();
    }

    protected override void Welcome(Seat seat, TableLine line, long deducted)
    {
        line.Send(table.Message(TableCommands.INIT_ROOM, table.RoomFor(seat, deducted), table.Hand?.Hand.Turn));
        table.RepeatOpenCards(line);
        table.Marks.TellAll(line);
        Back(seat);
    }

    protected sealed override (string, SocketRecord) Farewell(Seat seat, Balance? bank)
    {
        var leaving = new PokerPlayerRemoveData { index = seat.Number, userId = seat.PlayerId, name = seat.Name, reason = "left", type = "left", bank = bank };
        SumUp(seat, leaving);
        return (TableCommands.ON_PLAYER_REMOVED_FROM_SEAT, leaving);
    }

    /// <summary>Adds the result of the player who leaves to the message about their leaving.</summary>
    protected virtual void SumUp(Seat seat, PokerPlayerRemoveData leaving) { }
}
