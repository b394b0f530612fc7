using System.Security.Cryptography;

namespace Quillfern.Cards;

/// <summary>A shuffled deck to draw from: all 52 cards, or only the high ones.</summary>
public sealed class Deck
{
    private readonly Card[] m_Cards;
    private int m_Next;

    /// <param name="random">Shuffles the cards, for games that must be repeatable. Null: a cryptographic source shuffles them.</param>
    /// <param name="top">Cards to be drawn first, in this order.</param>
    /// <param name="lowest">The value of the lowest cards in the deck: 0 for two, 8 for ten.</param>
    public Deck(Random? random = null, IReadOnlyList<Card>? top = null, int lowest = 0)
    {
        m_Cards = [.. from suit in Enum.GetValues<Suit>() from value in Enumerable.Range(lowest, 13 - lowest) select new Card(suit, value)];
        if (random is null) RandomNumberGenerator.Shuffle(m_Cards.AsSpan());
        else random.Shuffle(m_Cards);
        if (top is not null) Stack(top);
    }

    public Card Draw() => m_Cards[m_Next++];

    private void Stack(IReadOnlyList<Card> top)
    {
        if (top.Distinct().Count() != top.Count) throw new ArgumentException("A card is named twice.", nameof(top));
        Card[] rest = [.. m_Cards.Except(top)];
        if (rest.Length + top.Count != m_Cards.Length) throw new ArgumentException("A card is not in this deck.", nameof(top));
        top.ToArray().CopyTo(m_Cards, 0);
        rest.CopyTo(m_Cards, top.Count);
    }
}
