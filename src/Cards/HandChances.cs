namespace Quillfern.Cards;

/// <summary>Calculates how likely a player is to get a certain hand.</summary>
public static class HandChances
{
    private const int HAND = 7;

    private static readonly Card[] m_Deck = [.. from suit in Enum.GetValues<Suit>() from value in Enumerable.Range(0, 13) select new Card(suit, value)];

    /// <summary>
    /// Returns the chance, 0 to 1, that the player has this hand or a better one once all five cards are on the table. Tries all possible
    /// cards.
    /// </summary>
    /// <param name="cards">The player's two cards and at least three on the table.</param>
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
