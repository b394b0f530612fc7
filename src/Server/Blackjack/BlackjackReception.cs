using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <summary>Who doesn't play any more at a blackjack table, and who wants more chips.</summary>
public sealed class BlackjackReception(BlackjackTable table, TableServices services) : Reception(table, services)
{
    private const int MOST_ROUNDS_IDLE = 3;

    /// <summary>More chips at any time. What the table doesn't allow is ignored.</summary>
    public void Buy(Seat seat, long chips)
    {
        if (chips < table.Kind.MinBuyIn || chips > table.Kind.MaxBuyIn) return;
        if (!table.Bank.Add(seat, chips))
        {
            TellMissed(seat, chips);
            return;
        }
        // Who buys chips wants to play.
        (seat.BuyIn, seat.HandsAway) = (chips, 0);
        TellAdded(seat, chips);
        table.Announcer.TellEach(BlackjackCommands.ON_UPDATE_PLAYER_CHIPS, receiver => receiver == seat
            ? null
            : new BlackjackUpdatePlayerChipsData { playerIndex = seat.Number, chips = seat.Stack, reason = "rebuy" }, 0);
    }

    /// <summary>Before a round: fills up stacks, and lets go of who has laid nothing down for too long.</summary>
    public void CareForStacks()
    {
        foreach (var seat in table.Seats.Humans.Where(static seat => seat.Line is not null).ToArray())
        {
            if (seat.HandsAway++ == MOST_ROUNDS_IDLE) Remove(seat);
            else TopOff(seat);
        }
    }

    protected override void Welcome(Seat seat, TableLine line, long deducted)
    {
        seat.HandsAway = 0;
        line.Send(table.Message(TableCommands.INIT_ROOM, table.RoomFor(seat, deducted)));
        foreach (var message in table.Describe()) line.Send(message);
    }

    protected override (string, SocketRecord) Farewell(Seat seat, Balance? bank) => Farewell(seat, bank, "left");

    protected override void Dismiss(Seat seat, TableLine line)
    {
        var (command, message) = Farewell(seat, table.Bank.BalanceOf(seat), BlackjackPlayerLeaveData.INACTIVE);
        line.SendWhenReady(table.Message(command, message));
    }

    private static (string, SocketRecord) Farewell(Seat seat, Balance? bank, string reason) => (BlackjackCommands.ON_PLAYER_LEAVES, new BlackjackPlayerLeaveData
    {
        index = seat.Number,
        vandrelId = seat.PlayerId,
        nickname = seat.Name,
        reason = reason,
        chipsLeft = seat.Stack,
        chipsResult = seat.Stack - seat.Brought,
        bank = bank,
    });
}
