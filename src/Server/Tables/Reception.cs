using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;

namespace Quillfern.Server.Tables;

/// <summary>Seats players at a table, lets them leave, and waits for those whose connection is lost.</summary>
public abstract class Reception(Table table, TableServices services)
{
    private readonly Dictionary<int, string> m_Lost = [];

    /// <summary>The shortest time after which a player who is away or has no connection loses their seat.</summary>
    protected static readonly TimeSpan TimeToReturn = TimeSpan.FromMinutes(3);

    protected TableServices Services => services;

    /// <summary>Seats a player who has a reservation, or gives a returning player their seat back, and shows them the table.</summary>
    public virtual Seat Sit(TableLine line, bool topsOff)
    {
        var deducted = 0L;
        if (table.Seats.Of(line.PlayerId) is not { } seat)
        {
            var hold = table.Seats.HoldOf(line.PlayerId) ?? throw Refusal.Full();
            if (table.Bank.BuyIn(hold) is not { } bought)
            {
                // A reservation counts as a table, so it would keep the player from joining another one with fewer chips.
                table.Seats.ForgetHold(line.PlayerId);
                throw Refusal.NotEnoughChips();
            }
            seat = table.Seats.Occupy(bought);
            deducted = seat.Chips;
            Introduce(seat);
        }
        seat.Line?.Close();
        (seat.Line, seat.TopsOff) = (line, topsOff);
        Welcome(seat, line, deducted);
        if (seat.IsRestored) services.Tables.ForgetPlayedOut(table.Id, seat.PlayerId);
        (seat.IsRestored, seat.IsHandVoid, seat.HandGain, seat.ChipsWhenLost) = (false, false, 0, 0);
        table.Wake();
        return seat;
    }

    /// <summary>Restores a seat from before a restart or a fault, whose player has yet to reconnect.</summary>
    public virtual void Restore(Seat seat)
    {
        var gain = services.Tables.PlayedOut(table.Id, seat.PlayerId);
        (seat.IsRestored, seat.HandGain, seat.IsHandVoid) = (true, gain ?? 0, gain == 0);
        table.Seats.Occupy(seat);
        Lose(seat);
    }

    /// <summary>
    /// Called when a player's connection is lost, or when their seat has been restored. If they don't return within three minutes,
    /// <see cref="GiveUp"/> is called.
    /// </summary>
    public void Lose(Seat seat)
    {
        (seat.Line, seat.LostAt, seat.ChipsWhenLost) = (null, services.Clock.Uptime, seat.Chips);
        var losses = ++seat.Losses;
        table.Wake();
        services.Log.LogInformation("Player {Player} is gone from table {Table}", seat.PlayerId, table.Id);
        GameLoop.Start(async () =>
        {
            await services.Clock.Wait(TimeToReturn);
            if (seat.Line is null && seat.Losses == losses && IsHere(seat)) GiveUp(seat);
        });
    }

    /// <summary>
    /// Moves a player's chips to their bank and frees the seat. The player gets the message about it immediately, the other players after
    /// the messages that are still waiting.
    /// </summary>
    public virtual void Leave(Seat seat)
    {
        var line = seat.Line;
        StandUp(seat);
        if (line is not null) TellLeft(line, seat, table.Bank.BalanceOf(seat));
    }

    /// <summary>
    /// Returns why a player has lost their seat, as one of <see cref="LostSeats"/>. If their connection was dead, they haven't received the
    /// message about it.
    /// </summary>
    public string WhyGone(int player) => m_Lost.GetValueOrDefault(player, LostSeats.AWAY);

    /// <summary>Closes the table: everybody gets their chips back and has to leave.</summary>
    public void SendHome()
    {
        TableLine[] lines = [.. table.Seats.Taken.Select(seat => seat.Line).OfType<TableLine>()];
        foreach (var seat in table.Seats.Taken.ToArray()) Leave(seat);
        table.Seats.ForgetHolds();
        foreach (var line in lines) line.SendWhenReady(table.Message(TableCommands.ON_ROOM_CLOSED, new EmptyRecord()));
    }

    /// <summary>Tells the other players that somebody has sat down.</summary>
    public void Introduce(Seat seat) => table.Announcer.Send(TableCommands.ON_PLAYER_ADD_TO_SEAT, table.Introduce(seat));

    /// <summary>Shows a player the table as it is now.</summary>
    /// <param name="deducted">Chips that were just taken from the player's bank.</param>
    protected abstract void Welcome(Seat seat, TableLine line, long deducted);

    /// <summary>Returns the message that a player has left.</summary>
    /// <param name="bank">What the player owns now. Null in the message for the other players.</param>
    protected abstract (string Command, SocketRecord Message) Farewell(Seat seat, Balance? bank);

    protected bool IsHere(Seat seat) => table.Seats.Of(seat.PlayerId) == seat;

    protected void StandUp(Seat seat)
    {
        table.Drop(seat);
        if (!seat.IsBot) table.Bank.CashOut(seat);
        if (seat.IsRestored) services.Tables.ForgetPlayedOut(table.Id, seat.PlayerId);
        if (seat.Line is { } line) table.Announcer.TellGains(line);
        // Without a connection to the table, only this tells the player that their chips are back in the bank.
        else if (!seat.IsBot) services.Features.Each(feature => feature.AskToReload(seat.PlayerId));
        table.Seats.Free(seat);
        seat.Line = null;
        var (command, message) = Farewell(seat, null);
        table.Announcer.Send(command, message);
        table.Wake();
    }

    /// <summary>Called when a player's connection has been lost for too long.</summary>
    protected virtual void GiveUp(Seat seat) => Remove(seat);

    /// <summary>Removes a player who was away, or had no connection or no chips, for too long.</summary>
    protected void Remove(Seat seat)
    {
        var why = m_Lost[seat.PlayerId] = WhyLost(seat);
        // The player's client will try to join again automatically. This entry tells the player why that fails, and in a cup, it keeps the
        // client from taking a new seat, which the player hasn't asked for.
        if (seat.Line is null) services.Tables.AddLostSeat(seat.PlayerId, table.Id, why);
        var line = seat.Line;
        StandUp(seat);
        if (line is not null) Dismiss(seat, line);
    }

    /// <summary>Returns why the player has lost their seat, as one of <see cref="LostSeats"/>.</summary>
    protected virtual string WhyLost(Seat seat) => seat is { Hand: null, Chips: 0 } ? LostSeats.BROKE
        : seat.HandGain < 0 || seat.Stack < seat.ChipsWhenLost ? LostSeats.WITH_BET : LostSeats.AWAY;

    /// <summary>
    /// Tells a player who was away for too long that they have lost their seat, and what they own now that their stack is in the bank.
    /// </summary>
    protected virtual void Dismiss(Seat seat, TableLine line) => line.Refuse(Refusal.Inactive());

    /// <summary>
    /// Fills a player's stack up from their bank, if they have turned on automatic top-offs. Returns whether chips were added.
    /// </summary>
    protected bool TopOff(Seat seat)
    {
        var missing = seat.BuyIn - seat.Chips;
        if (!seat.TopsOff || missing <= 0 || seat.Line is null || !table.Bank.Add(seat, missing, seat.BuyIn)) return false;
        TellAdded(seat, missing);
        return true;
    }

    protected void TellAdded(Seat seat, long chips) => seat.Line?.SendWhenReady(
        table.Message(TableCommands.ON_AUTO_TOPOFF, new AutoTopoffData { deducted_amount = chips, bank = table.Bank.BalanceOf(seat) }));

    /// <summary>Tells a player that their bank holds fewer chips than they wanted to buy, since they have spent chips elsewhere.</summary>
    protected void TellMissed(Seat seat, long chips) => seat.Line?.SendWhenReady(
        table.Message(TableCommands.ON_REBUY_STATUS, new RebuyStatusData { missedBuyin = chips, bank = table.Bank.BalanceOf(seat) }));

    private void TellLeft(TableLine line, Seat seat, Balance bank)
    {
        var (command, message) = Farewell(seat, bank);
        line.SendWhenReady(table.Message(command, message));
    }
}
