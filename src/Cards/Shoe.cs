using System.Security.Cryptography;

namespace Quillfern.Cards;

/// <summary>Six decks from which cards are drawn at random.</summary>
public sealed class Shoe
{
    private const int DECKS = 6;

    private static readonly Card[] m_All =
        [.. from deck in Enumerable.Range(0, DECKS) from suit in Enum.GetValues<Suit>() from value in Enumerable.Range(0, 13) select new Card(suit, value)];

    private readonly Card[] m_Cards = [.. m_All];
    private readonly Random? m_Random;
    private readonly int m_Laid;
    private int m_Left = m_All.Length;

    /// <param name="random">Picks the cards, for games that must be repeatable. Null: a cryptographic source picks them.</param>
    /// <param name="top">Cards to be drawn first, in this order.</param>
    public Shoe(Random? random = null, IReadOnlyList<Card>? top = null)
    {
        m_Random = random;
        foreach (var card in top ?? []) Swap(Array.IndexOf(m_Cards, card, 0, m_Left), --m_Left);
        (m_Laid, m_Left) = (m_Left, m_All.Length);
    }

    /// <summary>
    /// Draws a random card from those that are left. Cards that were given to the constructor come first, in their order.
    /// </summary>
    public Card Draw()
    {
        if (m_Left <= m_Laid) Swap(m_Random?.Next(m_Left) ?? RandomNumberGenerator.GetInt32(m_Left), m_Left - 1);
        return m_Cards[--m_Left];
    }

    private void Swap(int from, int to) => (m_Cards[from], m_Cards[to]) = (m_Cards[to], m_Cards[from]);
}
