using Quillfern.Cards;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

public enum CardValue { Unknown, Two, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Jack, Queen, King, Ace }

public enum CardSuit { Unknown, Clubs, Diamonds, Hearts, Spades }

/// <summary>A card as the client shows it. In both enums, 0 stands for an unknown card.</summary>
public sealed record PokerCardData(CardValue Value, CardSuit Suit)
{
    /// <summary>Creates a card from the numbers in a message, where value 0 is a two and suit 0 is clubs.</summary>
    public PokerCardData(int value, int suit) : this((CardValue)(value + 1), (CardSuit)(suit + 1)) { }

    public PokerCardData(Card card) : this(card.Value, (int)card.Suit) { }

    /// <summary>Converts a known card.</summary>
    public Card ToCard() => new((Suit)((int)Suit - 1), (int)Value - 1);

    internal static PokerCardData Read(SocketValue element)
    {
        var card = element.Get<SocketObject>();
        return new PokerCardData(card.Int("value"), card.Int("suit"));
    }

    internal SocketValue ToValue() => new SocketObject { ["suit"] = (int)Suit - 1, ["value"] = (int)Value - 1 };
}

internal static class CardKeys
{
    public static List<PokerCardData> Cards(this SocketKeys keys, string key, List<PokerCardData> cards) =>
        keys.List(key, cards, PokerCardData.Read, static card => card.ToValue());
}
