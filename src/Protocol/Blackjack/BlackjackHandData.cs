using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Protocol.Blackjack;

/// <summary>One hand as it lies on the table. The seat after the last one is the dealer's.</summary>
public sealed class BlackjackHandData : SocketRecord
{
    /// <summary>Lies face down: nobody knows it yet.</summary>
    public static readonly PokerCardData HiddenCard = new(13, 4);

    public int playerIndex;
    /// <summary>Stays with the place on the table, round after round.</summary>
    public int id;
    public List<PokerCardData> cards = [];
    /// <summary>The hand's totals: two as long as an ace may count either way.</summary>
    public List<int> handValues = [];
    /// <summary>The totals after each of its cards.</summary>
    public List<List<int>> handValuesPerCard = [];
    public long amountBet;
    /// <summary>What comes back at the end, with the stake.</summary>
    public long amountWon;
    /// <summary>Experience, told with the player's first hand.</summary>
    public int xpWon;
    public bool blackjack;
    public bool busted;
    public bool isDoubled;
    /// <summary>How the stake's chips look.</summary>
    public string betStyle = "";

    /// <summary>The hand as it stood after its first cards.</summary>
    public BlackjackHandData PartialShallowCopy(int numCards) => numCards == cards.Count ? this : new()
    {
        playerIndex = playerIndex,
        id = id,
        cards = [.. cards.Take(numCards)],
        handValues = numCards > 0 ? handValuesPerCard[numCards - 1] : [0, 0],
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
