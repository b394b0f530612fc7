using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <summary>Who is away at a cash table, and who needs chips.</summary>
public sealed class CashReception(CashTable table, TableServices services) : PokerReception(table, services)
{
    private const int MOST_HANDS_AWAY = 10;

    /// <summary>In which the player can also go to the merchant and back.</summary>
    private static readonly TimeSpan m_RebuyTime = TimeSpan.FromMinutes(1);

    public override void Restore(Seat seat)
    {
        base.Restore(seat);
        if (seat.Chips == 0) AskForRebuy(seat);
    }

    /// <summary>Buys chips for a player who is asked whether he wants any.</summary>
    public void Rebuy(Seat seat, long chips)
    {
        if (!seat.IsRebuying) return;
        if (chips < table.Kind.MinBuyIn || chips > table.Kind.MaxBuyIn)
        {
            seat.Line?.Refuse(Refusal.Rebuy());
            StandUp(seat);
            return;
        }
        if (!table.Bank.Add(seat, chips))
        {
            // He has spent them elsewhere since he was asked. His time runs on.
            Ask(seat, missed: chips);
            return;
        }
        (seat.RebuyEnd, seat.BuyIn) = (null, chips);
        Services.Statistics.Add(seat.PlayerId, "rebuy");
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

    /// <param name="missed">What he wanted to buy in with and can't pay.</param>
    private void Ask(Seat seat, long missed = 0) => seat.Line?.SendWhenReady(table.Message(TableCommands.ON_REBUY_STATUS, new RebuyStatusData
    {
        missedBuyin = missed,
        timeLeft = (int)Math.Ceiling(((seat.RebuyEnd ?? default) - Services.Clock.Steady).TotalSeconds),
        bank = missed > 0 ? table.Bank.BalanceOf(seat) : null,
    }));
}
