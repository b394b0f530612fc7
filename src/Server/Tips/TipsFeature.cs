using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tips;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Tips;

/// <summary>Tips that players and villagers give the dealer.</summary>
public sealed class TipsFeature(Services services) : Feature
{
    /// <summary>The fewest big blinds for which a villager thanks the dealer.</summary>
    private const int LARGE_WIN = 20;

    public override string Name => "tips";

    /// <summary>How often villagers tip the dealer after a large win, from 0 to 1.</summary>
    public double VillagersShare { get; set; } = 0.25;

    public override bool Handle(Table table, Seat seat, string command, SocketObject payload)
    {
        if (command != TipCommands.GIVE || table is not CashTable poker) return false;
        var tip = poker.Kind.SmallBlind;
        if (poker.TryTip(seat, tip))
            services.Database.Afterwards(() =>
            {
                var given = new TipTheDealerData { seatIndex = seat.Number, isTaken = true, tipAmount = tip, updatedChipsBankValue = seat.Stack };
                poker.Announcer.Answer(TipCommands.GIVEN, _ => given);
            });
        else
        {
            var refusal = new TipTheDealerData { seatIndex = seat.Number, updatedChipsBankValue = seat.Stack };
            poker.Announcer.Answer(TipCommands.GIVEN, other => other == seat ? refusal : null);
        }
        return true;
    }

    /// <summary>Lets the villager who has won most tip the dealer now and then.</summary>
    public override void Count(PlayedHand hand)
    {
        if (services.Floor.Find(hand.Table) is not CashTable { HasSurprises: true } poker) return;
        var tip = poker.Kind.SmallBlind;
        if (poker.Seats.Taken.Where(static seat => seat.IsBot).MaxBy(GainOf) is not { } winner || GainOf(winner) < LARGE_WIN * hand.BigBlind) return;
        if (Random.Shared.NextDouble() >= VillagersShare || !poker.TryTip(winner, tip)) return;
        // The tip leaves the stack when the hand has been stored.
        hand.TellAll(TipCommands.GIVEN, new TipTheDealerData
        {
            seatIndex = winner.Number,
            isTaken = true,
            tipAmount = tip,
            updatedChipsBankValue = winner.Stack - tip,
        });

        static long GainOf(Seat seat) => seat.Stack - seat.Chips;
    }
}
