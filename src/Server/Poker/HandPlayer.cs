using Quillfern.Cards;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker;

/// <summary>Somebody who was dealt into a hand.</summary>
public sealed class HandPlayer(int seat, long chips) : IHandPart
{
    public int Seat => seat;

    public long Chips { get; private set; } = chips;

    /// <summary>Chips put in during the running round.</summary>
    public long Bet { get; private set; }

    /// <summary>Chips put in during the hand.</summary>
    public long PutIn { get; private set; }

    public IReadOnlyList<Card> Cards { get; internal set; } = [];

    public bool HasFolded { get; internal set; }

    /// <summary>Was still in when the first table cards came.</summary>
    public bool SawFlop { get; internal set; }

    /// <summary>The player's cards have been shown to everybody.</summary>
    public bool HasShown { get; internal set; }

    /// <summary>Whether the player had no chips left beside the pot when the hand ended.</summary>
    public bool IsAllIn { get; private set; }

    /// <summary>The largest bet of the round when the player last acted, null before.</summary>
    internal long? Answered { get; set; }

    public bool HasActed => Answered is not null;

    /// <summary>He puts in nothing more, as if he were all in.</summary>
    internal bool IsResting { get; set; }

    internal bool CanBet => !HasFolded && !IsResting && Chips > 0;

    internal void StartRound()
    {
        Bet = 0;
        Answered = null;
    }

    internal long Pay(long amount)
    {
        amount = Math.Min(amount, Chips);
        Chips -= amount;
        Bet += amount;
        PutIn += amount;
        return amount;
    }

    /// <summary>Chips that leave the game, and are no bet.</summary>
    internal void Spend(long amount) => Chips -= amount;

    /// <summary>Ends the hand for the player: nothing of his is in the pot any more.</summary>
    internal void Settle(long received)
    {
        IsAllIn = Chips == 0;
        Chips += received;
        PutIn = Bet = 0;
    }
}
