using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>Somebody is to act, and what he may do.</summary>
public sealed class PokerTurnStartData : SocketRecord
{
    public PokerTurnStartData() { }
    public PokerTurnStartData(SocketObject payload) => ParseDict(payload);

    public int ServerSeatIndex { get; set; } = -1;
    /// <summary>Raises are chips to put in now, the call included.</summary>
    public long MinRaise { get; set; }
    public long MaxRaise { get; set; }
    /// <summary>The chips of one step of the raise bar.</summary>
    public int RaiseSteps { get; set; }
    public long CallAmount { get; set; }
    public long ChipsAmount { get; set; }
    public long BetAmount { get; set; }
    public long PotAmount { get; set; }
    /// <summary>Seconds to act.</summary>
    public int TurnTime { get; set; }

    protected override void Fields(SocketKeys keys)
    {
        ServerSeatIndex = keys.Int("index", ServerSeatIndex);
        MinRaise = keys.Long("minRaise", MinRaise);
        MaxRaise = keys.Long("maxRaise", MaxRaise);
        RaiseSteps = (int)keys.Long("raiseSteps", RaiseSteps);
        CallAmount = keys.Long("costCall", CallAmount);
        ChipsAmount = keys.Long("chipAmount", ChipsAmount);
        BetAmount = keys.Long("betAmount", BetAmount);
        PotAmount = keys.Long("potAmount", PotAmount);
        TurnTime = keys.Int("turntime", TurnTime);
    }
}
