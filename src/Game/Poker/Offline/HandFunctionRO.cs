using System.Globalization;

namespace Quillfern.Game.Poker.Offline;

/// <summary>What one test says of a hand: the chances of all the ways to get it, in percent, and the cards once it is made.</summary>
public sealed class HandFunctionRO
{
    public const double MADE = 100;

    private const int SIZE = CardCounts.ACE + 1;

    private readonly double[,] m_Chances = new double[SIZE, SIZE];

    /// <summary>The hand's name, then its values, then those of its kickers. Null until it is made.</summary>
    public List<int>? FoundHand { get; private set; }

    /// <summary>The cards that make the hand, then its kickers.</summary>
    public List<CardInfo> FoundHandCards { get; } = [];

    public double Total { get; internal set; }

    /// <summary>The chance to get it with this value, or with this one and a lower one.</summary>
    public double this[int value, int second = 0] => m_Chances[value, second];

    /// <summary>True when that makes the hand already.</summary>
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

/// <summary>What all tests say of some cards. Those below a made hand aren't asked any more.</summary>
public sealed class HandPercentagesRO
{
    private readonly HandFunctionRO?[] m_Tests = new HandFunctionRO?[(int)HandValue.ROYAL_FLUSH + 1];

    public HandFunctionRO? this[HandValue hand]
    {
        get => m_Tests[(int)hand];
        internal set => m_Tests[(int)hand] = value;
    }

    /// <summary>The best hand that is there already.</summary>
    public HandFunctionRO? Made => Array.Find(m_Tests, static test => test?.FoundHand is not null);

    public override string ToString() =>
        "totalPercentages = " + string.Join(',', m_Tests.Select(static test => (test?.Total ?? 0).ToString(CultureInfo.InvariantCulture)));
}
