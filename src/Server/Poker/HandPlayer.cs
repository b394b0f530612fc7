using Quillfern.Cards;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker;

/// <summary>A player who was dealt into a hand.</summary>
public sealed class HandPlayer(int seat, long chips) : IHandPart
{
    public int Seat => seat;

    public long Chips { get; private set; } = chips;

    /// <summary>Chips put in during the current betting round.</summary>
    public long Bet { get; private set; }

    /// <summary>Chips put in during the hand.</summary>
    public long PutIn { get; private set; }

    public IReadOnlyList<Card> Cards { get; internal set; } = [];

    public bool HasFolded { get; internal set; }

    /// <summary>Whether the player was still in when the flop was dealt.</summary>
    public bool SawFlop { get; internal set; }

    /// <summary>Whether the player's cards have been shown to everybody.</summary>
    public bool HasShown { get; internal set; }

    /// <summary>
    /// The player's last move in the current betting round. If they have folded or are all in, the move is kept until the hand is over. Null
    /// for none.
    /// </summary>
    public Moved? LastMove { get; internal set; }

    /// <summary>Whether all the player's chips were in the pot when the hand ended.</summary>
    public bool IsAllIn { get; private set; }

    /// <summary>The largest bet of the round when the player last acted. Null if they haven't acted in this round.</summary>
    internal long? Answered { get; set; }

    public bool HasActed => Answered is not null;

    /// <summary>Whether the player stays in without betting any more, as if they were all in.</summary>
    internal bool IsResting { get; set; }

    internal bool CanBet => !HasFolded && !IsResting && Chips > 0;

    internal void StartRound()
    {
        Bet = 0;
        Answered = null;
        if (!HasFolded && Chips > 0) LastMove = null;
    }

    internal long Pay(long amount)
    {
        amount = Math.Min(amount, Chips);
        Chips -= amount;
        Bet += amount;
        PutIn += amount;
        return amount;
    }

    /// <summary>Takes chips out of the game, such as a tip.</summary>
    internal void Spend(long amount) => Chips -= amount;

    /// <summary>Ends the hand for the player, who gets <paramref name="received"/> from the pots.</summary>
    internal void Settle(long received)
    {
        IsAllIn = Chips == 0;
        Chips += received;
        PutIn = Bet = 0;
    }
}
