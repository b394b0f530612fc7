using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Lessons;

/// <summary>The reception of a lesson, which is over when its player leaves.</summary>
public sealed class LessonReception(LessonTable table, TableServices services) : PokerReception(table, services)
{
    /// <summary>Seats a player. If they have learnt the lesson and left the seat, they see the table once more, and their result.</summary>
    public override Seat Sit(TableLine line, bool topsOff)
    {
        if (table.Seats.Of(line.PlayerId) is not null || !table.Expects(line.PlayerId)) return base.Sit(line, topsOff);
        var player = Services.Accounts.Get(line.PlayerId);
        var seat = new Seat(0, player.Id, player.Nickname, player.Level, LessonKind.STARTING_CHIPS);
        line.Send(table.Message(TableCommands.INIT_ROOM, table.RoomFor(seat, 0)));
        SendResult(seat, line);
        return seat;
    }

    /// <summary>
    /// Lets a player leave who has asked for it. They get a result, since clients take any other message about their seat as a removal.
    /// </summary>
    public void LetLeave(Seat seat)
    {
        var line = seat.Line;
        StandUp(seat);
        if (line is not null) SendResult(seat, line);
    }

    /// <summary>Ends the lesson and sends its result.</summary>
    public void Dismiss(Seat seat)
    {
        var line = seat.Line;
        table.Seats.Free(seat);
        seat.Line = null;
        if (line is not null) SendResult(seat, line);
    }

    protected override string WhyLost(Seat seat) => LostSeats.LESSON;

    /// <summary>Sends the last message, after which the client closes the connection.</summary>
    private void SendResult(Seat seat, TableLine line)
    {
        var result = table.ToResult();
        result.bank = table.Bank.BalanceOf(seat);
        line.SendWhenReady(table.Message(TournamentCommands.ON_SIT_N_GO_RESULT, result));
    }
}
