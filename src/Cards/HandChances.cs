namespace Quillfern.Cards;

/// <summary>Calculates what the next cards can bring.</summary>
public static class HandChances
{
    private const int HAND = 7;

    private static readonly Card[] m_Deck = [.. from suit in Enum.GetValues<Suit>() from value in Enumerable.Range(0, 13) select new Card(suit, value)];

    /// <summary>
    /// Returns the chance, 0 to 1, that the player has this hand or a better one after the last card. All possible cards are dealt and
    /// counted.
    /// </summary>
    /// <param name="cards">The player's two cards and those on the table, from the flop on.</param>
    public static double ToMake(HandCategory hand, CardSet cards)
    {
        var (made, all) = (0, 0);
        Deal(cards, 0);
        return (double)made / all;

        void Deal(CardSet dealt, int from)
        {
            if (dealt.Count == HAND)
            {
                all++;
                if (HandEvaluator.Evaluate(dealt).Category >= hand) made++;
                return;
            }
            for (var i = from; i < m_Deck.Length; i++)
                if (!cards.Contains(m_Deck[i])) Deal(dealt | m_Deck[i], i + 1);
        }
    }
}
