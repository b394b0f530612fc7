using Quillfern.Cards;

namespace Quillfern.Server.Poker.Bots;

/// <summary>The cards that a player can't see. They are drawn at random, and collected to be drawn again.</summary>
internal ref struct UnseenCards
{
    private readonly Span<CardSet> m_Cards;
    private int m_Drawn;

    // The state of a fast random generator. A simulation draws so many cards that calling Random for each would slow it down.
    private ulong m_State;

    public UnseenCards(Span<CardSet> room, CardSet seen, Random random)
    {
        var count = 0;
        for (var rest = CardSet.Full.Bits & ~seen.Bits; rest != 0; rest &= rest - 1) room[count++] = new(rest & ~(rest - 1));
        m_Cards = room[..count];
        m_State = (ulong)random.NextInt64() | 1;
    }

    public int Count => m_Cards.Length;

    public void Collect() => m_Drawn = 0;

    public CardSet Draw()
    {
        var at = m_Drawn + (int)(Next() * (m_Cards.Length - m_Drawn));
        var card = m_Cards[at];
        m_Cards[at] = m_Cards[m_Drawn];
        m_Cards[m_Drawn++] = card;
        return card;
    }

    /// <summary>Draws cards until one isn't among <paramref name="taken"/>.</summary>
    public CardSet DrawBeside(CardSet taken)
    {
        var card = Draw();
        while ((card.Bits & taken.Bits) != 0) card = Draw();
        return card;
    }

    /// <summary>Returns a random number from 0 to below 1.</summary>
    public double Next()
    {
        m_State ^= m_State << 13;
        m_State ^= m_State >> 7;
        m_State ^= m_State << 17;
        return (m_State >> 11) * (1.0 / (1UL << 53));
    }
}
