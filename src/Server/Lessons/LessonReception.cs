using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Lessons;

/// <summary>The reception of a lesson, which is over when its player leaves.</summary>
public sealed class LessonReception(LessonTable table, TableServices services) : PokerReception(table, services)
{
    /// <summary>Ends the lesson and sends its result. This is the last message, after which the client closes the connection.</summary>
    public void Dismiss(Seat seat, SitNGoResultData result)
    {
        var line = seat.Line;
        table.Seats.Free(seat);
        seat.Line = null;
        result.bank = table.Bank.BalanceOf(seat);
        line?.SendWhenReady(table.Message(TournamentCommands.ON_SIT_N_GO_RESULT, result));
    }

    protected override string WhyLost(Seat seat) => LostSeats.LESSON;
}
