using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <summary>Looks after the players of a blackjack table: sells them chips, and removes those who have stopped betting.</summary>
public sealed class BlackjackReception(BlackjackTable table, TableServices services) : Reception(table, services)
{
    /// <summary>After this many rounds without a bet, a player loses their seat.</summary>
    public const int MOST_ROUNDS_IDLE = 3;

    /// <summary>Buys chips for a player, at any time. An amount that the table doesn't allow is ignored.</summary>
    public void Buy(Seat seat, long chips)
    {
        if (chips < table.Kind.MinBuyIn || chips > table.Kind.MaxBuyIn) return;
        if (!table.Bank.Add(seat, chips, buyIn: chips))
        {
            TellMissed(seat, chips);
            return;
        }
        // A player who buys chips wants to play, so they no longer count as idle.
        seat.HandsAway = 0;
        TellAdded(seat, chips);
        table.Announcer.SendToEach(BlackjackCommands.ON_UPDATE_PLAYER_CHIPS, receiver => receiver == seat ? null : StackOf(seat, "rebuy"), 0);
    }

    /// <summary>
    /// Sends a player the number of chips that they have at the table. Their client normally counts these chips itself, so it needs this
    /// only if it has counted wrong.
    /// </summary>
    public void SendStack(Seat seat) =>
        seat.Line?.SendWhenReady(table.Message(BlackjackCommands.ON_UPDATE_PLAYER_CHIPS, StackOf(seat, "correction")));

    /// <summary>Called before each round. Fills up stacks, and removes players who haven't bet for too long.</summary>
    public void CareForStacks()
    {
        // A player who is alone at a private table may be waiting for a friend, also for one who has lost the connection.
        var isWaiting = table.IsPrivate && table.Seats.Taken.Count(static seat => seat is { IsBot: true } or { Line: not null }) == 1;
        foreach (var seat in table.Seats.Humans.Where(static seat => seat.Line is not null).ToArray())
        {
            if (isWaiting) seat.HandsAway = 0;
            else if (seat.HandsAway++ == MOST_ROUNDS_IDLE)
            {
                Remove(seat);
                continue;
            }
            TopOff(seat);
        }
    }

    protected override void Welcome(Seat seat, TableLine line, long deducted)
    {
        seat.HandsAway = 0;
        line.Send(table.Message(TableCommands.INIT_ROOM, table.RoomFor(seat, deducted)));
        foreach (var message in table.Describe(seat)) line.Send(message);
    }

    protected override (string, SocketRecord) Farewell(Seat seat, Balance? bank) => Farewell(seat, bank, "left");

    protected override void Dismiss(Seat seat, TableLine line)
    {
        var (command, message) = Farewell(seat, table.Bank.BalanceOf(seat), BlackjackPlayerLeaveData.INACTIVE);
        line.SendWhenReady(table.Message(command, message));
    }

    private static BlackjackUpdatePlayerChipsData StackOf(Seat seat, string reason) =>
        new() { playerIndex = seat.Number, chips = seat.Stack, reason = reason };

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
