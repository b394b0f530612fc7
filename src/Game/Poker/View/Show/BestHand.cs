using Quillfern.Cards;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>Names the best hand that a player has made so far.</summary>
public static class BestHand
{
    /// <summary>Empty without two cards.</summary>
    public static Text NameOf(IEnumerable<PokerCardData> own, IEnumerable<PokerCardData> table)
    {
        var cards = CardSet.Of(own.Concat(table).Where(IsKnown).Select(Convert));
        return cards.Count < 2 ? "" : Text.Key(KeyOf(HandEvaluator.Evaluate(cards).Category));
    }

    private static bool IsKnown(PokerCardData card) => card.Suit != CardSuit.Unknown && card.Value != CardValue.Unknown;
    private static Card Convert(PokerCardData card) => new((Suit)((int)card.Suit - 1), (int)card.Value - 1);

    private static string KeyOf(HandCategory category) => category switch
    {
        HandCategory.Pair => "HANDRANKS_PAIR",
        HandCategory.TwoPairs => "HANDRANKS_TWO_PAIR",
        HandCategory.ThreeOfAKind => "HANDRANKS_THREE_OF_A_KIND",
        HandCategory.Straight => "HANDRANKS_STRAIGHT",
        HandCategory.Flush => "HANDRANKS_FLUSH",
        HandCategory.FullHouse => "HANDRANKS_FULL_HOUSE",
        HandCategory.FourOfAKind => "HANDRANKS_FOUR_OF_A_KIND",
        HandCategory.StraightFlush => "HANDRANKS_STRAIGHT_FLUSH",
        HandCategory.RoyalFlush => "HANDRANKS_ROYAL_FLUSH",
        _ => "HANDRANKS_HIGH_CARD",
    };
}
