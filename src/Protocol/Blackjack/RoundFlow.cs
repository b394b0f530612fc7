using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Blackjack;

/// <summary>A new round has begun, and players can bet.</summary>
public sealed class BlackjackAskBetData : SocketRecord
{
    /// <summary>Seconds to place a bet.</summary>
    public int decisionTime;
    public List<int> bets = [];
    /// <summary>The chips at each seat; 0 for empty ones.</summary>
    public List<long> playersChips = [];
    /// <summary>Whether the receiver loses their seat after this round if they don't bet.</summary>
    public bool isLastChance;

    protected override void Fields(SocketKeys keys)
    {
        isLastChance = keys.Bool("isLastChance", isLastChance, unless: false);
        decisionTime = keys.Int("decisionTime", decisionTime);
        bets = keys.Ints("bets", bets);
        playersChips = keys.List("playersChips", playersChips, static value => value.Get<long>(), static value => value);
    }
}

public sealed class BlackjackBetPlacedData : SocketRecord
{
    /// <summary>The new hand, which has no cards yet.</summary>
    public BlackjackHandData hand = new();

    protected override void Fields(SocketKeys keys) => hand = keys.Record("hand", hand) ?? hand;
}

/// <summary>The first two cards of every hand are dealt.</summary>
public sealed class BlackjackRoundData : SocketRecord
{
    /// <summary>All hands, including the dealer's, which has one card face down.</summary>
    public List<BlackjackHandData> Hands = [];
    /// <summary>How long the whole deal takes, in milliseconds.</summary>
    public long CardDealTime;

    protected override void Fields(SocketKeys keys)
    {
        Hands = keys.List("Hands", Hands, also: "hands");
        CardDealTime = keys.Long("CardDealTime", CardDealTime);
    }
}

/// <summary>The player of a hand has to decide what to do.</summary>
public sealed class BlackjackNextDecisionData : SocketRecord
{
    public int index = -1;
    public int handId;
    /// <summary>Seconds to decide.</summary>
    public int decisionTime;
    public long playersChips;
    /// <summary>The hand's stake. Doubling or splitting costs the same amount once more.</summary>
    public long handValue;
    public bool hit;
    public bool stand;
    public bool @double;
    public bool split;

    protected override void Fields(SocketKeys keys)
    {
        index = keys.Int("index", index);
        handId = keys.Int("handId", handId);
        decisionTime = keys.Int("decisionTime", decisionTime);
        playersChips = keys.Long("playersChips", playersChips);
        handValue = keys.Long("handValue", handValue);
        hit = keys.Bool(BlackjackUserDecision.HIT, hit);
        stand = keys.Bool(BlackjackUserDecision.STAND, stand);
        @double = keys.Bool(BlackjackUserDecision.DOUBLE, @double);
        split = keys.Bool(BlackjackUserDecision.SPLIT, split);
    }
}

/// <summary>A hand after its player has hit, stood or doubled, or the dealer's hand with all its cards.</summary>
public sealed class BlackjackDecisionData : SocketRecord
{
    public BlackjackHandData newHand = new();

    protected override void Fields(SocketKeys keys) => newHand = keys.Record("newHand", newHand) ?? newHand;
}

/// <summary>The two hands after a split. Both have their second card already.</summary>
public sealed class BlackjackSplitData : SocketRecord
{
    /// <summary>The first hand, which keeps the number of the hand that was split.</summary>
    public BlackjackHandData hand1 = new();
    /// <summary>The second hand, with a stake of its own.</summary>
    public BlackjackHandData hand2 = new();

    protected override void Fields(SocketKeys keys)
    {
        hand1 = keys.Record("hand1", hand1) ?? hand1;
        hand2 = keys.Record("hand2", hand2) ?? hand2;
    }
}

public sealed class BlackjackEndRoundData : SocketRecord
{
    /// <summary>The hands of the players who are still at the table, with what each hand has won.</summary>
    public List<BlackjackHandData> hands = [];
    /// <summary>The receiver's bank if they have been paid for completing a level, otherwise null.</summary>
    public Balance? bank;

    protected override void Fields(SocketKeys keys)
    {
        hands = keys.List("hands", hands, also: "Hands");
        bank = Balance.Of(keys, bank);
    }
}

/// <summary>A player's bet, or their decision about a hand.</summary>
public sealed class BlackjackActionRequest : SocketRecord
{
    public string Action = "";
    /// <summary>The hand that the decision is about; -1 for a bet.</summary>
    public int HandId = -1;
    public double BetAmount;

    protected override void Fields(SocketKeys keys)
    {
        HandId = keys.Int("handId", HandId);
        BetAmount = keys.Double("betAmount", BetAmount);
        Action = keys.Text("action", Action);
    }
}
