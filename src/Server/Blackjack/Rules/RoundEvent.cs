namespace Quillfern.Server.Blackjack.Rules;

/// <summary>What a player can do with a hand.</summary>
public enum BlackjackMove
{
    Hit,
    Stand,
    Double,
    Split,
}

/// <summary>An event of a round that the players are shown.</summary>
public abstract record RoundEvent;

/// <param name="Dealer">The dealer's hand with its open card only.</param>
public sealed record RoundStarted(IReadOnlyList<BlackjackHand> Hands, BlackjackHand Dealer) : RoundEvent;

/// <summary>The hand's player has to decide.</summary>
public sealed record HandAsked(BlackjackHand Hand) : RoundEvent;

/// <param name="Move">The move, which is never a split.</param>
/// <param name="Hand">The hand after the move.</param>
public sealed record HandPlayed(BlackjackMove Move, BlackjackHand Hand) : RoundEvent;

/// <param name="First">The first of the two hands, which keeps the id of the old one.</param>
public sealed record HandSplit(BlackjackHand First, BlackjackHand Second) : RoundEvent;

/// <param name="Hand">The dealer's hand with all cards.</param>
public sealed record DealerPlayed(BlackjackHand Hand) : RoundEvent;

/// <param name="Hands">The hands of the players, with what each has won.</param>
public sealed record RoundSettled(IReadOnlyList<BlackjackHand> Hands) : RoundEvent;
