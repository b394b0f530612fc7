namespace Quillfern.Cards;

public enum HandCategory
{
    HighCard, Pair, TwoPairs, ThreeOfAKind, Straight, Flush, FullHouse, FourOfAKind, StraightFlush, RoyalFlush,
}

/// <summary>The strength of a hand. The hand with the higher rank wins; hands with equal ranks share the pot.</summary>
public readonly record struct HandRank : IComparable<HandRank>
{
    // From the highest bits to the lowest: the category, the values that make the hand, and its kickers. Values and kickers have one bit
    // for each card value, so that ranks compare as numbers.
    private readonly int m_Strength;

    internal HandRank(HandCategory category, uint made, uint kickers = 0) =>
        m_Strength = (int)category << 26 | (int)made << 13 | (int)kickers;

    public HandCategory Category => (HandCategory)(m_Strength >> 26);

    internal uint Made => (uint)m_Strength >> 13 & 0x1FFF;

    internal uint Kickers => (uint)m_Strength & 0x1FFF;

    public int CompareTo(HandRank other) => m_Strength.CompareTo(other.m_Strength);

    public static bool operator >(HandRank left, HandRank right) => left.m_Strength > right.m_Strength;

    public static bool operator <(HandRank left, HandRank right) => left.m_Strength < right.m_Strength;
}
