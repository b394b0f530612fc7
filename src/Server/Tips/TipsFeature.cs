using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tips;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Tips;

/// <summary>Tips that players give the dealer.</summary>
public sealed class TipsFeature(Services services) : Feature
{
    public override string Name => "tips";

    public override bool Handle(Table table, Seat seat, string command, SocketObject payload)
    {
        if (command != TipCommands.GIVE || table is not CashTable poker) return false;
        var tip = poker.Kind.SmallBlind;
        if (poker.TryTip(seat, tip))
            services.Database.Afterwards(() => poker.Announcer.Send(
                TipCommands.GIVEN,
                new TipTheDealerData { seatIndex = seat.Number, isTaken = true, tipAmount = tip, updatedChipsBankValue = seat.Stack },
                pause: 0));
        else
        {
            var refusal = new TipTheDealerData { seatIndex = seat.Number, updatedChipsBankValue = seat.Stack };
            poker.Announcer.SendToEach(TipCommands.GIVEN, other => other == seat ? refusal : null, pause: 0);
        }
        return true;
    }
}
