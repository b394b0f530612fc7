using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Offline;

/// <param name="Value">From 2 to 14, the ace.</param>
/// <param name="Suit">One of the constants in <see cref="CardType"/>.</param>
public sealed record CardInfo(int Value, int Suit)
{
    public static CardInfo Of(PokerCardData card) => new((int)card.Value + 1, (int)card.Suit - 1);

    public override string ToString() => $"Value:{Value}, Suit:{Suit}";
}

public static class CardType
{
    public const int CLUBS = 0, DIAMONDS = 1, HEARTS = 2, SPADES = 3;
}
