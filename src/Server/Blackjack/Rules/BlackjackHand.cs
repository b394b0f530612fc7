using Quillfern.Cards;

namespace Quillfern.Server.Blackjack.Rules;

/// <summary>A hand at one moment of the round. Each change makes a new object.</summary>
/// <param name="Id">Twice the number of the seat, plus 1 for the second hand of a split.</param>
public sealed record BlackjackHand(int Seat, int Id, long Stake)
{
    public const int BEST = 21;
    private const int ACE = 12;
    private const int TEN = 8;

    public IReadOnlyList<Card> Cards { get; init; } = [];

    public bool IsDoubled { get; init; }

    /// <summary>Whether this is one of the two hands of a split.</summary>
    public bool IsSplit { get; init; }

    /// <summary>Whether the player wants no more cards.</summary>
    public bool HasStood { get; init; }

    /// <summary>Whether the hand was ended while its player still had to decide, so that the bet is returned.</summary>
    public bool IsBrokenOff { get; init; }

    /// <summary>What the player gets at the end, including their own bet.</summary>
    public long Won { get; init; }

    /// <summary>The best total, or the lowest when all are above 21.</summary>
    public int Points => Totals(Cards.Count)[^1];

    /// <summary>Whether an ace counts as eleven.</summary>
    public bool IsSoft => Totals(Cards.Count).Count == 2;

    public bool IsBusted => Points > BEST;

    public bool IsBlackjack => Cards.Count == 2 && !IsSplit && Points == BEST;

    /// <summary>Whether the player has nothing left to decide about the hand.</summary>
    public bool IsFinished => HasStood || IsBrokenOff || IsDoubled || Points >= BEST;

    public bool CanDouble => Cards.Count == 2 && !IsFinished;

    public bool CanSplit => Cards.Count == 2 && !IsSplit && PointsOf(Cards[0]) == PointsOf(Cards[1]);

    /// <summary>Returns the points of a card: ten for a jack, queen or king, one for an ace.</summary>
    public static int PointsOf(Card card) => card.Value == ACE ? 1 : Math.Min(card.Value, TEN) + 2;

    /// <summary>
    /// Returns the possible totals of the first <paramref name="cards"/> cards, the lower one first. An ace gives a second total, unless
    /// that is above 21.
    /// </summary>
    public IReadOnlyList<int> Totals(int cards)
    {
        var (total, hasAce) = (0, false);
        for (var i = 0; i < cards; i++)
        {
            total += PointsOf(Cards[i]);
            hasAce |= Cards[i].Value == ACE;
        }
        return hasAce && total + 10 <= BEST ? [total, total + 10] : [total];
    }

    public BlackjackHand With(Card card) => this with { Cards = [.. Cards, card] };
}
