using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

public sealed class PokerDealerIndexData : SocketRecord
{
    public int dealerIndex = -1;

    protected override void Fields(SocketKeys keys) => dealerIndex = keys.Int("dealer_index", dealerIndex);
    protected override void ParseError(string key) => Report(key);
}

/// <summary>The stack of one seat at the start of a hand.</summary>
public readonly record struct UpdatePlayerData(int index, long chips);

/// <summary>A hand begins. Contains the stacks of all seats before the blinds.</summary>
public sealed class PokerNewHandData : SocketRecord
{
    /// <summary>How many hands have been started at this table, including this one.</summary>
    public int roundsStarted = -1;
    /// <summary>The chips at each seat, in the order of the seats. Empty seats are included.</summary>
    public List<UpdatePlayerData> playerData = [];

    protected override void Fields(SocketKeys keys)
    {
        roundsStarted = keys.Int("roundsStarted", roundsStarted);
        var chips = keys.List("playerChips", playerData.ConvertAll(seat => seat.chips), v => v.Get<long>(), v => v);
        playerData = [.. chips.Select((stack, seat) => new UpdatePlayerData(seat, stack))];
    }

    protected override void ParseError(string key)
    {
        if (key == "roundsStarted") Report(key);
    }
}

/// <summary>
/// The deal from the receiver's view: their own cards, and the seats that get cards. Receivers who aren't dealt in get no cards. Other servers
/// may repeat the blinds here.
/// </summary>
public sealed class PokerCardsData : SocketRecord
{
    public int bigBlindIndex = -1;
    public long sideBet;
    public int dealerIndex = -1;
    public long bigBlind;
    public long minBet;
    public float animationTime;
    public string name = "";
    /// <summary>The receiver's seat, which gets the cards below.</summary>
    public int playerIndex = -1;
    public long smallBlind;
    public int smallBlindIndex = -1;
    /// <summary>The seat that gets each card, in the order of the deal.</summary>
    public List<int> dealSequence = [];
    public List<PokerCardData> cards = [];

    protected override void Fields(SocketKeys keys)
    {
        bigBlindIndex = keys.Int("big_blind_index", bigBlindIndex, unless: -1);
        sideBet = keys.Int("side_bet", (int)sideBet, unless: 0);
        dealerIndex = keys.Int("dealer_index", dealerIndex);
        bigBlind = keys.Long("big_blind", bigBlind, unless: 0);
        minBet = keys.Long("min_bet", minBet, unless: 0);
        animationTime = keys.Int("animationTime", (int)animationTime, unless: 0);
        name = keys.Text("name", name, unless: "");
        playerIndex = keys.Int("playerindex", playerIndex);
        smallBlind = keys.Long("small_blind", smallBlind, unless: 0);
        smallBlindIndex = keys.Int("small_blind_index", smallBlindIndex, unless: -1);
        dealSequence = keys.Ints("deal_sequence", dealSequence);
        cards = keys.Cards("cards", cards);
    }
}
