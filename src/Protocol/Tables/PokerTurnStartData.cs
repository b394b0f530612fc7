using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>The turn of a player, and the moves that they can make.</summary>
public sealed class PokerTurnStartData : SocketRecord
{
    public PokerTurnStartData() { }
    public PokerTurnStartData(SocketObject payload) => ParseDict(payload);

    public int ServerSeatIndex { get; set; } = -1;
    /// <summary>The smallest raise, as chips to put in now, the call included. The same applies to the largest one.</summary>
    public long MinRaise { get; set; }
    public long MaxRaise { get; set; }
    /// <summary>The chips for each step of the raise slider.</summary>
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
