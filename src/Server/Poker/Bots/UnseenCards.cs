using Quillfern.Cards;

namespace Quillfern.Server.Poker.Bots;

/// <summary>The cards that a player doesn't see, to be drawn in any order again and again.</summary>
internal ref struct UnseenCards
{
    private readonly Span<CardSet> m_Cards;
    private int m_Drawn;

    // Draws are most of a simulation's work, so they don't go through Random each time.
    private ulong m_State;

    public UnseenCards(Span<CardSet> room, CardSet seen, Random random)
    {
        var count = 0;
        for (var rest = CardSet.Full.Bits & ~seen.Bits; rest != 0; rest &= rest - 1) room[count++] = new(rest & ~(rest - 1));
        m_Cards = room[..count];
        m_State = (ulong)random.NextInt64() | 1;
    }

    public void Collect() => m_Drawn = 0;

    public CardSet Draw()
    {
        m_State ^= m_State << 13;
        m_State ^= m_State >> 7;
        m_State ^= m_State << 17;
        var at = m_Drawn + (int)((m_State >> 32) * (ulong)(m_Cards.Length - m_Drawn) >> 32);
        var card = m_Cards[at];
        m_Cards[at] = m_Cards[m_Drawn];
        m_Cards[m_Drawn++] = card;
        return card;
    }

    /// <summary>Draws the pair that goes best with the table cards; the others stay.</summary>
    public CardSet DrawBestPair(CardSet table, int picks)
    {
        var start = m_Drawn;
        var best = Draw() | Draw();
        if (picks == 1) return best;
        var rank = HandEvaluator.Evaluate(table | best);
        for (var pick = 1; pick < picks; pick++)
        {
            m_Drawn = start + 2;
            var pair = Draw() | Draw();
            var other = HandEvaluator.Evaluate(table | pair);
            if (!(other > rank)) continue;
            (best, rank) = (pair, other);
            for (var i = start; i < start + 2; i++) (m_Cards[i], m_Cards[i + 2]) = (m_Cards[i + 2], m_Cards[i]);
        }
        m_Drawn = start + 2;
        return best;
    }
}
