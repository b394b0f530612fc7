using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Protocol.Blackjack;

/// <summary>A hand of a player or of the dealer. The dealer's seat has the number after the last player's seat.</summary>
public sealed class BlackjackHandData : SocketRecord
{
    /// <summary>A card that lies face down. Only the server knows its value.</summary>
    public static readonly PokerCardData HiddenCard = new(13, 4);

    public int playerIndex;
    /// <summary>The hand's number: twice the number of its seat, plus 1 for the second hand of a split. The same in every round.</summary>
    public int id;
    public List<PokerCardData> cards = [];
    /// <summary>
    /// All possible totals of the hand up to 21, or the lowest one if all are higher. There are two while an ace can still count as 1 or as 11.
    /// </summary>
    public List<int> handValues = [];
    /// <summary>The possible totals after each of the hand's cards.</summary>
    public List<List<int>> handValuesPerCard = [];
    public long amountBet;
    /// <summary>The chips that the player gets back at the end of the round, including the stake. 0 for a lost hand.</summary>
    public long amountWon;
    /// <summary>The experience that the player gets for the round. Set only in their first hand.</summary>
    public int xpWon;
    public bool blackjack;
    public bool busted;
    public bool isDoubled;
    /// <summary>The name of the design of the stake's chips.</summary>
    public string betStyle = "";

    /// <summary>
    /// Returns the hand as it was when it had only <paramref name="numCards"/> cards. It has no totals if the server hasn't sent them for each card.
    /// </summary>
    public BlackjackHandData PartialShallowCopy(int numCards) => numCards == cards.Count ? this : new()
    {
        playerIndex = playerIndex,
        id = id,
        cards = [.. cards.Take(numCards)],
        handValues = numCards > 0 ? handValuesPerCard.ElementAtOrDefault(numCards - 1) ?? [] : [0, 0],
        handValuesPerCard = [.. handValuesPerCard.Take(numCards)],
        amountBet = amountBet,
        betStyle = betStyle,
        isDoubled = isDoubled,
    };

    protected override void Fields(SocketKeys keys)
    {
        playerIndex = keys.Int("playerIndex", playerIndex);
        id = keys.Int("id", id);
        cards = keys.Cards("cards", cards);
        handValues = keys.Ints("handValues", handValues);
        handValuesPerCard = keys.List("handValuesPerCard", handValuesPerCard,
            static element => [.. element.Get<SocketArray>().Select(static value => value.Get<int>())],
            static values => SocketArray.Of(values, static value => value));
        amountBet = keys.Long("amountBet", amountBet);
        amountWon = keys.Long("amountWon", amountWon);
        xpWon = keys.Int("xpWon", xpWon);
        blackjack = keys.Bool("blackjack", blackjack);
        busted = keys.Bool("busted", busted);
        isDoubled = keys.Bool("isDoubled", isDoubled);
        betStyle = keys.Text("betStyle", betStyle);
    }
}
