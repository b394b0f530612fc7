using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Social;

namespace Quillfern.Server.Tables;

/// <summary>Who comes to a table, who goes, and whose connection is gone.</summary>
public abstract class Reception(Table table, TableServices services)
{
    private static readonly TimeSpan m_MostTimeLost = TimeSpan.FromMinutes(3);

    protected TableServices Services => services;

    /// <summary>Seats a player for whom a seat is held, or gives him back his own, and tells him how the table stands.</summary>
    public virtual Seat Sit(TableLine line, bool topsOff)
    {
        var deducted = 0L;
        if (table.Seats.Of(line.PlayerId) is not { } seat)
        {
            var hold = table.Seats.HoldOf(line.PlayerId) ?? throw Refusal.Full();
            seat = table.Seats.Occupy(table.Bank.BuyIn(hold) ?? throw Refusal.NotEnoughChips());
            deducted = seat.Chips;
            Introduce(seat);
        }
        seat.Line?.Close();
        (seat.Line, seat.TopsOff) = (line, topsOff);
        Welcome(seat, line, deducted);
        if (seat.IsRestored) services.Tables.ForgetPlayedOut(table.Id, seat.PlayerId);
        (seat.IsRestored, seat.IsHandVoid, seat.HandGain) = (false, false, 0);
        table.Wake();
        return seat;
    }

    /// <summary>Takes over a seat from before a restart.</summary>
    public virtual void Restore(Seat seat)
    {
        var gain = services.Tables.PlayedOut(table.Id, seat.PlayerId);
        (seat.IsRestored, seat.HandGain, seat.IsHandVoid) = (true, gain ?? 0, gain == 0);
        table.Seats.Occupy(seat);
        Lose(seat);
    }

    /// <summary>The connection is gone. The seat waits for a while.</summary>
    public void Lose(Seat seat)
    {
        (seat.Line, seat.LostWith) = (null, seat.Chips);
        var losses = ++seat.Losses;
        services.Log.LogInformation("Player {Player} is gone from table {Table}", seat.PlayerId, table.Id);
        GameLoop.Start(async () =>
        {
            await services.Clock.Wait(m_MostTimeLost);
            if (seat.Line is null && seat.Losses == losses && IsHere(seat)) GiveUp(seat);
        });
    }

    /// <summary>Takes the chips back to the bank and frees the seat. The player hears of it at once, the others in their time.</summary>
    public virtual void Leave(Seat seat)
    {
        var line = seat.Line;
        StandUp(seat);
        if (line is not null) TellLeft(line, seat, table.Bank.BalanceOf(seat));
    }

    /// <summary>The table closes: everybody gets his chips and has to go.</summary>
    public void SendHome()
    {
        TableLine[] lines = [.. table.Seats.Taken.Select(seat => seat.Line).OfType<TableLine>()];
        foreach (var seat in table.Seats.Taken.ToArray()) Leave(seat);
        table.Seats.ForgetHolds();
        foreach (var line in lines) line.SendWhenReady(table.Message(TableCommands.ON_ROOM_CLOSED, new EmptyRecord()));
    }

    /// <summary>Tells the others that somebody has sat down.</summary>
    public void Introduce(Seat seat) => table.Announcer.Send(TableCommands.ON_PLAYER_ADD_TO_SEAT, table.Introduce(seat));

    /// <summary>Tells a player how the table stands.</summary>
    /// <param name="deducted">Taken from his bank right now.</param>
    protected abstract void Welcome(Seat seat, TableLine line, long deducted);

    /// <param name="bank">What the player has now; for himself only.</param>
    protected abstract (string Command, SocketRecord Message) Farewell(Seat seat, Balance? bank);

    protected bool IsHere(Seat seat) => table.Seats.Of(seat.PlayerId) == seat;

    protected void StandUp(Seat seat)
    {
        table.Drop(seat);
        if (!seat.IsBot) table.Bank.CashOut(seat);
        if (seat.Line is { } line) table.Announcer.TellGains(line);
        // Nobody else tells him that his chips are back.
        else if (!seat.IsBot) services.Features.Get<SocialFeature>()?.TellStanding(seat.PlayerId);
        table.Seats.Free(seat);
        seat.Line = null;
        var (command, message) = Farewell(seat, null);
        table.Announcer.Send(command, message);
        table.Wake();
    }

    /// <summary>The player's connection has been gone for too long.</summary>
    protected virtual void GiveUp(Seat seat) => Remove(seat);

    /// <summary>For who was away for too long.</summary>
    protected void Remove(Seat seat)
    {
        // His client would come back by itself, and he has not asked to buy in again.
        if (seat.Line is null) services.Tables.AddLostSeat(seat.PlayerId, table.Id, WhyLost(seat));
        var line = seat.Line;
        StandUp(seat);
        if (line is not null) Dismiss(seat, line);
    }

    /// <summary>One of <see cref="LostSeats"/>.</summary>
    protected virtual string WhyLost(Seat seat) => seat.HandGain < 0 || seat.Stack < seat.LostWith ? LostSeats.WITH_BET : LostSeats.AWAY;

    /// <summary>Tells somebody who has been away for too long that he has lost his seat, and what he owns now that his stack is in the bank.</summary>
    protected virtual void Dismiss(Seat seat, TableLine line) => line.Refuse(Refusal.Inactive());

    /// <summary>Fills a stack up from the bank, where the player wants that.</summary>
    protected bool TopOff(Seat seat)
    {
        var missing = seat.BuyIn - seat.Chips;
        if (!seat.TopsOff || missing <= 0 || seat.Line is null || !table.Bank.Add(seat, missing)) return false;
        TellAdded(seat, missing);
        return true;
    }

    protected void TellAdded(Seat seat, long chips) => seat.Line?.SendWhenReady(
        table.Message(TableCommands.ON_AUTO_TOPOFF, new AutoTopoffData { deducted_amount = chips, bank = table.Bank.BalanceOf(seat) }));

    /// <summary>The player's bank holds less than he wanted to buy for, since he has spent it elsewhere.</summary>
    protected void TellMissed(Seat seat, long chips) => seat.Line?.SendWhenReady(
        table.Message(TableCommands.ON_REBUY_STATUS, new RebuyStatusData { missedBuyin = chips, bank = table.Bank.BalanceOf(seat) }));

    private void TellLeft(TableLine line, Seat seat, Balance bank)
    {
        var (command, message) = Farewell(seat, bank);
        line.SendWhenReady(table.Message(command, message));
    }
}
