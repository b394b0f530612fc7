using System.Globalization;

namespace Quillfern.Game.Poker.Offline;

/// <summary>The odds of one kind of hand: the chance in percent of each way to get it, and its cards once it is made.</summary>
public sealed class HandFunctionRO
{
    public const double MADE = 100;

    private const int SIZE = CardCounts.ACE + 1;

    private readonly double[,] m_Chances = new double[SIZE, SIZE];

    /// <summary>
    /// The <see cref="HandValue"/> as a number, then the values of the hand's cards, then those of its kickers. Null until the hand is
    /// made.
    /// </summary>
    public List<int>? FoundHand { get; private set; }

    /// <summary>The cards that make the hand, then its kickers.</summary>
    public List<CardInfo> FoundHandCards { get; } = [];

    public double Total { get; internal set; }

    /// <summary>
    /// The chance in percent to get the hand with one value, such as a pair of kings, or with two values, such as kings and tens.
    /// </summary>
    public double this[int value, int second = 0] => m_Chances[value, second];

    /// <summary>Adds the chance of one way to get the hand. Returns true if the hand is already made that way.</summary>
    internal bool Add(double chance, int value, int second = 0)
    {
        m_Chances[value, second] += chance;
        Total += chance;
        return chance == MADE;
    }

    internal void Find(HandValue hand, IEnumerable<int> values, IEnumerable<CardInfo> cards)
    {
        FoundHand = [(int)hand, .. values];
        FoundHandCards.AddRange(cards);
    }

    internal void AddKicker(CardInfo card)
    {
        FoundHand?.Add(card.Value);
        FoundHandCards.Add(card);
    }

    internal void Reset()
    {
        Array.Clear(m_Chances);
        (Total, FoundHand) = (0, null);
        FoundHandCards.Clear();
    }

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{Total:0.#########} %, {string.Join(' ', FoundHand ?? [])}, {string.Join("; ", FoundHandCards)}");
}

/// <summary>The odds of all kinds of hands for some cards. Kinds that are worth less than a made hand are null.</summary>
public sealed class HandPercentagesRO
{
    private readonly HandFunctionRO?[] m_Tests = new HandFunctionRO?[(int)HandValue.ROYAL_FLUSH + 1];

    public HandFunctionRO? this[HandValue hand]
    {
        get => m_Tests[(int)hand];
        internal set => m_Tests[(int)hand] = value;
    }

    /// <summary>The best hand that the cards already make.</summary>
    public HandFunctionRO? Made => Array.Find(m_Tests, static test => test?.FoundHand is not null);

    public override string ToString() =>
        "totalPercentages = " + string.Join(',', m_Tests.Select(static test => (test?.Total ?? 0).ToString(CultureInfo.InvariantCulture)));
}
