namespace Quillfern.Server.Blackjack.Rules;

/// <summary>What a player can do with a hand.</summary>
public enum BlackjackMove
{
    Hit,
    Stand,
    Double,
    Split,
}

/// <summary>Something that the table tells its players.</summary>
public abstract record RoundEvent;

/// <param name="Dealer">With his open card only.</param>
public sealed record RoundStarted(IReadOnlyList<BlackjackHand> Hands, BlackjackHand Dealer) : RoundEvent;

/// <summary>The hand's player has to decide.</summary>
public sealed record HandAsked(BlackjackHand Hand) : RoundEvent;

/// <param name="Move">Anything but a split.</param>
/// <param name="Hand">After the move.</param>
public sealed record HandPlayed(BlackjackMove Move, BlackjackHand Hand) : RoundEvent;

/// <param name="First">Keeps the number of the old one.</param>
public sealed record HandSplit(BlackjackHand First, BlackjackHand Second) : RoundEvent;

/// <param name="Hand">All his cards.</param>
public sealed record DealerPlayed(BlackjackHand Hand) : RoundEvent;

/// <param name="Hands">Those of the players, with what each has won.</param>
public sealed record RoundSettled(IReadOnlyList<BlackjackHand> Hands) : RoundEvent;
