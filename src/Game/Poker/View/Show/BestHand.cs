using Quillfern.Cards;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>Finds the names of hands.</summary>
public static class BestHand
{
    /// <summary>Returns the key for the name of the best hand that a player has so far. Empty with fewer than two cards.</summary>
    public static string KeyOf(IEnumerable<PokerCardData> own, IEnumerable<PokerCardData> table)
    {
        var cards = CardsOf(own, table);
        return cards.Count < 2 ? "" : KeyOf(HandEvaluator.Evaluate(cards).Category);
    }

    /// <summary>
    /// Returns the name of the best hand, as it is used to compare hands. For a pair, three of a kind and four of a kind, the name includes
    /// the rank, which decides between two such hands.
    /// </summary>
    public static Text ShownNameOf(IEnumerable<PokerCardData> own, IEnumerable<PokerCardData> table)
    {
        var cards = CardsOf(own, table);
        if (cards.Count < 2) return "";
        Span<Card> best = stackalloc Card[5];
        HandEvaluator.BestFive(cards, best);
        return ShownName(KeyOf(HandEvaluator.Evaluate(cards).Category), new PokerCardData(best[0]).Value);
    }

    /// <summary>Returns the name of a hand that the server has evaluated. Empty if the cards weren't shown.</summary>
    /// <param name="best">The best five cards, those that make the hand first.</param>
    public static Text ShownNameOf(string type, IReadOnlyList<PokerCardData> best) =>
        best.Count == 0 ? "" : ShownName(LanguageKeys.GetHandTypeLanguageKey(type), best[0].Value);

    private static Text ShownName(string key, CardValue value)
    {
        var rank = Text.Key("RANKS_" + value.ToString().ToUpperInvariant());
        return key switch
        {
            "" => "",
            "HANDRANKS_PAIR" => Text.Key("PAIR_OF_X", ("RANK", rank)),
            "HANDRANKS_THREE_OF_A_KIND" => Text.Key("THREE_X", ("RANK", rank)),
            "HANDRANKS_FOUR_OF_A_KIND" => Text.Key("FOUR_X", ("RANK", rank)),
            _ => Text.Key(key),
        };
    }

    public static CardSet CardsOf(IEnumerable<PokerCardData> own, IEnumerable<PokerCardData> table) =>
        CardSet.Of(own.Concat(table).Where(IsKnown).Select(static card => card.ToCard()));

    private static bool IsKnown(PokerCardData card) => card.Suit != CardSuit.Unknown && card.Value != CardValue.Unknown;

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
