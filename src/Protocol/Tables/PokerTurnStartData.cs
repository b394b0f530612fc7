using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>A player's turn has begun. Contains what each possible move costs.</summary>
public sealed class PokerTurnStartData : SocketRecord
{
    public int ServerSeatIndex { get; set; } = -1;
    /// <summary>
    /// The chips that the player must put in for the smallest raise: the call, and the last full bet or raise of this round, at least the big
    /// blind.
    /// </summary>
    public long MinRaise { get; set; }
    /// <summary>
    /// The chips that the player can put in at most: their stack if they may raise, otherwise no more than the call. If it isn't above the call,
    /// the client disables the raise button. If the call takes the whole stack, it disables the call button instead, and the raise button is the
    /// all-in call. If the server doesn't send this value, only the player's chips limit a raise.
    /// </summary>
    public long MaxRaise { get; set; } = long.MaxValue;
    /// <summary>By how many chips each step of the slider changes the raise: the big blind, never 0.</summary>
    public int RaiseSteps { get; set; }
    /// <summary>
    /// The chips that match the largest bet of the round. Before the flop, that is at least the big blind, even if the player who posted it had
    /// less.
    /// </summary>
    public long CallAmount { get; set; }
    /// <summary>The player's stack. The client replaces the one that it knows.</summary>
    public long ChipsAmount { get; set; }
    /// <summary>The player's bet in this round.</summary>
    public long BetAmount { get; set; }
    /// <summary>All chips that were put in during this hand, running bets included.</summary>
    public long PotAmount { get; set; }
    /// <summary>Seconds that the player has to decide, 1 or more. The rest of a running turn is rounded up.</summary>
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
