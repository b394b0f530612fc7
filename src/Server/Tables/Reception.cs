using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;

namespace Quillfern.Server.Tables;

/// <summary>Who comes to a table, who goes, who is away, and who needs chips.</summary>
public sealed class Reception(Table table, TableServices services)
{
    private const int MOST_HANDS_AWAY = 10;
    private static readonly TimeSpan m_MostTimeLost = TimeSpan.FromMinutes(3);
    private static readonly TimeSpan m_RebuyTime = TimeSpan.FromSeconds(30);

    /// <summary>Seats a player for whom a seat is held, or gives him back his own, and tells him how the table stands.</summary>
    public Seat Sit(TableLine line, bool topsOff)
    {
        var deducted = 0L;
        if (table.Seats.Of(line.PlayerId) is not { } seat)
        {
            var hold = table.Seats.HoldOf(line.PlayerId) ?? throw Refusal.Full();
            seat = table.Seats.Take(table.Bank.BuyIn(hold) ?? throw Refusal.NotEnoughChips());
            deducted = seat.Chips;
            table.Announcer.Tell(TableCommands.ON_PLAYER_ADD_TO_SEAT, table.Introduce(seat));
        }
        seat.Line?.Close();
        (seat.Line, seat.TopsOff) = (line, topsOff);
        line.Send(table.Message(TableCommands.INIT_ROOM, table.RoomFor(seat, deducted), table.Hand?.Hand.Turn));
        Back(seat);
        table.Wake();
        return seat;
    }

    /// <summary>Takes over a seat from before a restart.</summary>
    public void Restore(Seat seat)
    {
        table.Seats.Take(seat);
        Lose(seat);
        if (seat.Chips == 0) AskForRebuy(seat);
    }

    /// <summary>The connection is gone. The seat waits for a while.</summary>
    public void Lose(Seat seat)
    {
        seat.Line = null;
        var losses = ++seat.Losses;
        services.Log.LogInformation("Player {Player} is gone from table {Table}", seat.PlayerId, table.Id);
        GameLoop.Start(async () =>
        {
            await services.Clock.Wait(m_MostTimeLost);
            if (seat.Line is null && seat.Losses == losses && IsHere(seat)) Remove(seat);
        });
    }

    public void Back(Seat seat)
    {
        if (!seat.IsAway) return;
        (seat.IsAway, seat.HandsAway) = (false, 0);
        table.Announcer.Tell(TableCommands.ON_PLAYER_IS_BACK, seat.ToAwayMessage());
        table.Hand?.Reconsider();
    }

    /// <summary>Folds, takes the chips back to the bank and frees the seat. The player hears of it at once, the others in their time.</summary>
    public void Leave(Seat seat)
    {
        var line = seat.Line;
        var message = StandUp(seat);
        if (!seat.IsBot) message.bank = table.Bank.BalanceOf(seat);
        line?.Tell(table.Message(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT, message));
    }

    /// <summary>Buys chips for a player who is asked whether he wants any.</summary>
    public void Rebuy(Seat seat, long chips)
    {
        if (!seat.IsRebuying) return;
        if (chips < table.Kind.MinBuyIn || chips > table.Kind.MaxBuyIn || !table.Bank.Add(seat, chips))
        {
            seat.Line?.Refuse(Refusal.Rebuy());
            StandUp(seat);
            return;
        }
        (seat.RebuyQuestion, seat.BuyIn) = (null, chips);
        services.Statistics.Add(seat.PlayerId, "rebuy");
        table.Announcer.TellEach(TableCommands.ON_REBUY_ACTIVATED, receiver => new RebuyActivated
        {
            seat = seat.Number,
            name = seat.Name,
            buyin = seat.Chips,
            bank = receiver == seat ? table.Bank.BalanceOf(seat) : null,
        });
        table.Wake();
    }

    /// <summary>Between two hands: who is gone for too long has to leave, and who is short of chips gets some or is asked.</summary>
    public void CareForStacks()
    {
        foreach (var seat in table.Seats.Humans.ToArray())
        {
            if (seat.IsAway && ++seat.HandsAway >= MOST_HANDS_AWAY) Remove(seat);
            else if (!seat.IsRebuying && !TopOff(seat) && seat.Chips == 0) AskForRebuy(seat);
        }
    }

    /// <summary>The table closes: everybody gets his chips and has to go.</summary>
    public void SendHome()
    {
        TableLine[] lines = [.. table.Seats.Taken.Select(seat => seat.Line).OfType<TableLine>()];
        foreach (var seat in table.Seats.Taken.ToArray()) Leave(seat);
        table.Seats.ForgetHolds();
        foreach (var line in lines) line.Tell(table.Message(TableCommands.ON_ROOM_CLOSED, new EmptyRecord()));
    }

    private bool IsHere(Seat seat) => table.Seats.Of(seat.PlayerId) == seat;

    private PokerPlayerRemoveData StandUp(Seat seat)
    {
        if (seat.Hand is not null) table.Hand?.Leave(seat);
        if (!seat.IsBot) table.Bank.CashOut(seat);
        table.Seats.Free(seat);
        seat.Line = null;
        var message = new PokerPlayerRemoveData
        {
            index = seat.Number,
            userId = seat.PlayerId,
            name = seat.Name,
            chipsLeft = seat.Stack,
            chipsResult = seat.Stack - seat.Brought,
            reason = "left",
            type = "left",
        };
        table.Announcer.Tell(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT, message);
        table.Wake();
        return message;
    }

    /// <summary>For who was away for too long.</summary>
    private void Remove(Seat seat)
    {
        // His client would come back by itself, and he has not asked to buy in again.
        if (seat.Line is null) services.Tables.AddLostSeat(seat.PlayerId, table.Id);
        var line = seat.Line;
        StandUp(seat);
        // With what he owns now that his stack is in the bank.
        line?.Refuse(Refusal.Inactive());
    }

    private bool TopOff(Seat seat)
    {
        var missing = seat.BuyIn - seat.Chips;
        if (!seat.TopsOff || missing <= 0 || seat.Line is null || !table.Bank.Add(seat, missing)) return false;
        seat.Line.Tell(table.Message(TableCommands.ON_AUTO_TOPOFF, new AutoTopoffData { deducted_amount = missing, bank = table.Bank.BalanceOf(seat) }));
        return true;
    }

    private void AskForRebuy(Seat seat)
    {
        var question = seat.RebuyQuestion = new();
        seat.Line?.Tell(table.Message(TableCommands.ON_REBUY_STATUS, new RebuyStatusData()));
        GameLoop.Start(async () =>
        {
            await services.Clock.Wait(m_RebuyTime);
            if (seat.RebuyQuestion == question && IsHere(seat)) Leave(seat);
        });
    }
}
