namespace Quillfern.Game.Poker.Offline;

/// <summary>Counts the values and the suits of some cards. An ace counts both as 14 and as 1.</summary>
internal sealed class CardCounts
{
    public const int LOW_ACE = 1, TWO = 2, KING = 13, ACE = 14, SUITS = 4;

    private readonly int[] m_Values = new int[ACE + 1], m_Suits = new int[SUITS];
    private readonly bool[,] m_Cards = new bool[SUITS, ACE + 1];

    public CardCounts(IEnumerable<CardInfo> cards)
    {
        foreach (var card in cards)
        {
            Total++;
            m_Suits[card.Suit]++;
            m_Values[card.Value]++;
            m_Cards[card.Suit, card.Value] = true;
            if (card.Value != ACE) continue;
            m_Cards[card.Suit, LOW_ACE] = true;
            m_Values[LOW_ACE]++;
        }
    }

    public int Total { get; }

    public int OfValue(int value) => m_Values[value];

    public int OfSuit(int suit) => m_Suits[suit];

    public bool Has(int value, int suit) => m_Cards[suit, value];

    /// <summary>Returns the cards of one value, in the order of their suits.</summary>
    public IEnumerable<CardInfo> Of(int value) =>
        Enumerable.Range(0, SUITS).Where(suit => Has(value, suit)).Select(suit => new CardInfo(value == LOW_ACE ? ACE : value, suit));
}
