using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <summary>
/// Looks after the players of a cash table: sells chips to those who run out, and removes those who are away for too long.
/// </summary>
public sealed class CashReception(CashTable table, TableServices services) : PokerReception(table, services)
{
    /// <summary>
    /// A player who is away loses their seat after this many hands, but not before <see cref="Reception.TimeToReturn"/> has passed, since
    /// villagers play ten hands in a minute and a half.
    /// </summary>
    private const int MOST_HANDS_AWAY = 10;

    /// <summary>
    /// How long a player without chips has to buy in again. That is enough time to buy chips in the merchant's shop first.
    /// </summary>
    private static readonly TimeSpan m_RebuyTime = TimeSpan.FromMinutes(1);

    public override void Restore(Seat seat)
    {
        base.Restore(seat);
        if (seat.Chips == 0) AskForRebuy(seat);
    }

    /// <summary>Buys chips for a player who has none left at the table and was asked whether they want more.</summary>
    public void Rebuy(Seat seat, long chips)
    {
        if (!seat.IsRebuying) return;
        if (chips < table.Kind.MinBuyIn || chips > table.Kind.MaxBuyIn)
        {
            seat.Line?.Refuse(Refusal.Rebuy());
            StandUp(seat);
            return;
        }
        if (!table.Bank.Add(seat, chips, buyIn: chips))
        {
            // The player has spent the chips elsewhere since they were asked. The time they have for the answer isn't extended.
            Ask(seat, missed: chips);
            return;
        }
        seat.RebuyEnd = null;
        Services.Statistics.Add(seat.PlayerId, "rebuy");
        table.Announcer.SendToEach(TableCommands.ON_REBUY_ACTIVATED, receiver => new RebuyActivated
        {
            seat = seat.Number,
            name = seat.Name,
            buyin = seat.Chips,
            bank = receiver == seat ? table.Bank.BalanceOf(seat) : null,
        });
        // A player who buys chips wants to play, so they no longer count as away.
        Back(seat);
        table.Wake();
    }

    /// <summary>
    /// Called between two hands. Removes players who have been away for too long, and fills up stacks. Players without chips are asked to
    /// buy some.
    /// </summary>
    public void CareForStacks()
    {
        foreach (var seat in table.Seats.Humans.ToArray())
        {
            if (seat.AwaySince is { } since && ++seat.HandsAway >= MOST_HANDS_AWAY && Services.Clock.Steady - since >= TimeToReturn) Remove(seat);
            else if (!seat.IsRebuying && !TopOff(seat) && seat.Chips == 0) AskForRebuy(seat);
        }
    }

    protected override void Welcome(Seat seat, TableLine line, long deducted)
    {
        base.Welcome(seat, line, deducted);
        if (seat.IsRebuying) Ask(seat);
    }

    protected override void Dismiss(Seat seat, TableLine line)
    {
        if (seat.IsRebuying) line.Refuse(Refusal.NoChipsLeft());
        else base.Dismiss(seat, line);
    }

    protected override void SumUp(Seat seat, PokerPlayerRemoveData leaving) =>
        (leaving.chipsLeft, leaving.chipsResult) = (seat.Stack, seat.Stack - seat.Brought);

    private void AskForRebuy(Seat seat)
    {
        var end = Services.Clock.Steady + m_RebuyTime;
        seat.RebuyEnd = end;
        Ask(seat);
        GameLoop.Start(async () =>
        {
            await Services.Clock.Wait(m_RebuyTime);
            if (seat.RebuyEnd == end && IsHere(seat)) Remove(seat);
        });
    }

    /// <param name="missed">The buy-in that the player wanted but can't pay, 0 for none.</param>
    private void Ask(Seat seat, long missed = 0) => seat.Line?.SendWhenReady(table.Message(TableCommands.ON_REBUY_STATUS, new RebuyStatusData
    {
        missedBuyin = missed,
        timeLeft = (int)Math.Ceiling(((seat.RebuyEnd ?? default) - Services.Clock.Steady).TotalSeconds),
        bank = missed > 0 ? table.Bank.BalanceOf(seat) : null,
    }));
}
