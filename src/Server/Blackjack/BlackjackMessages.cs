using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Blackjack.Rules;

namespace Quillfern.Server.Blackjack;

/// <summary>Converts what happens at a blackjack table into messages for clients.</summary>
internal static class BlackjackMessages
{
    private static readonly string[] m_Moves =
        [BlackjackUserDecision.HIT, BlackjackUserDecision.STAND, BlackjackUserDecision.DOUBLE, BlackjackUserDecision.SPLIT];

    public static string NameOf(BlackjackMove move) => m_Moves[(int)move];

    /// <summary>Returns the move with this name, or null if no move has it.</summary>
    public static BlackjackMove? MoveOf(string name) => Array.IndexOf(m_Moves, name) is >= 0 and var at ? (BlackjackMove)at : null;

    public static BlackjackHandData ToMessage(this BlackjackHand hand, BlackjackKind kind) => new()
    {
        playerIndex = hand.Seat,
        id = hand.Id,
        cards = [.. hand.Cards.Select(static card => new PokerCardData(card))],
        handValues = hand.Cards.Count == 0 ? [] : [.. hand.Totals(hand.Cards.Count)],
        handValuesPerCard = [.. Enumerable.Range(1, hand.Cards.Count).Select(count => hand.Totals(count).ToList())],
        amountBet = hand.Stake,
        amountWon = hand.Won,
        blackjack = hand.IsBlackjack,
        busted = hand.IsBusted,
        isDoubled = hand.IsDoubled,
        betStyle = hand.Stake == 0 ? "" : kind.StyleOf(hand.Stake),
    };

    /// <summary>Describes the dealer's hand with one open card and one that is face down.</summary>
    public static BlackjackHandData ToHiddenMessage(this BlackjackHand dealer, BlackjackKind kind)
    {
        var hand = dealer.ToMessage(kind);
        hand.cards.Add(BlackjackHandData.HiddenCard);
        hand.handValuesPerCard.Add(hand.handValues);
        return hand;
    }

    public static BlackjackNextDecisionData ToMessage(this HandAsked asked, long chips, int seconds) => new()
    {
        index = asked.Hand.Seat,
        handId = asked.Hand.Id,
        decisionTime = seconds,
        playersChips = chips,
        handValue = asked.Hand.Stake,
        hit = true,
        stand = true,
        @double = asked.Hand.CanDouble,
        split = asked.Hand.CanSplit,
    };
}
