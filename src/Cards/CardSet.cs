using System.Numerics;

namespace Quillfern.Cards;

/// <summary>A set of cards, with one bit for each. Every suit has 16 bits, of which the lowest 13 stand for two to ace.</summary>
public readonly record struct CardSet(ulong Bits)
{
    public static readonly CardSet Full = new(0x1FFF_1FFF_1FFF_1FFF);

    public int Count => BitOperations.PopCount(Bits);

    public static CardSet Of(params IEnumerable<Card> cards) => cards.Aggregate(default(CardSet), (set, card) => set | card);

    public static CardSet Below(int value) => new(Full.Bits & 0x0001_0001_0001_0001UL * ((1UL << value) - 1));

    public bool Contains(Card card) => (Bits & BitOf(card)) != 0;

    public static CardSet operator |(CardSet set, Card card) => new(set.Bits | BitOf(card));

    public static CardSet operator |(CardSet left, CardSet right) => new(left.Bits | right.Bits);

    private static ulong BitOf(Card card) => 1UL << ((int)card.Suit * 16 + card.Value);
}
