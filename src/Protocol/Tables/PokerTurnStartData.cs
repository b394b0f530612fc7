using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>A player's turn has begun. Contains what each possible move costs.</summary>
public sealed class PokerTurnStartData : SocketRecord
{
    public int ServerSeatIndex { get; set; } = -1;
    /// <summary>
    /// The chips that the player must put in for the smallest raise, including the call. The largest raise includes the call, too.
    /// </summary>
    public long MinRaise { get; set; }
    /// <summary>The largest possible raise. If the server doesn't send it, only the player's chips limit a raise.</summary>
    public long MaxRaise { get; set; } = long.MaxValue;
    /// <summary>By how many chips each step of the slider changes the raise.</summary>
    public int RaiseSteps { get; set; }
    public long CallAmount { get; set; }
    public long ChipsAmount { get; set; }
    public long BetAmount { get; set; }
    public long PotAmount { get; set; }
    /// <summary>Seconds that the player has to decide.</summary>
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
