using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>A move of a player. Blinds and time-outs are moves, too.</summary>
public sealed class PokerMoveData : SocketRecord
{
    public bool canCheck;
    public int index = -1;
    /// <summary>The cost of a call before the move. If it was 0, a raise is shown as a bet.</summary>
    public long costCall;
    public string name = "UNKNOWN";
    /// <summary>The chips that the player has put in by this move.</summary>
    public long money;
    public PokerPlayer.Action type = (PokerPlayer.Action)(-1);
    /// <summary>The player's remaining stack; 0 for an all-in.</summary>
    public long chipsLeft = -1;

    public PokerMoveData() { }
    public PokerMoveData(SocketObject payload) => ParseDict(payload);

    protected override void Fields(SocketKeys keys)
    {
        canCheck = keys.Bool("can_check", canCheck);
        index = keys.Int("index", index);
        costCall = keys.Long("costCall", costCall);
        name = keys.Text("name", name);
        money = keys.Long("money", money);
        type = (PokerPlayer.Action)keys.Int("type", (int)type);
        chipsLeft = keys.Long("chipsLeft", chipsLeft);
    }

    protected override void ParseError(string key) => Report(key);
}

/// <summary>The next cards on the table, without the earlier ones.</summary>
public sealed class PokerNewRoundData : SocketRecord
{
    public string name = "";
    /// <summary>1 flop, 2 turn, 3 river.</summary>
    public int round;
    public List<PokerCardData> cards = [];

    public PokerNewRoundData() { }
    public PokerNewRoundData(SocketObject payload) => ParseDict(payload);

    protected override void Fields(SocketKeys keys)
    {
        name = keys.Text("name", name);
        round = keys.Int("round", round);
        cards = keys.Cards("cards", cards);
    }

    protected override void ParseError(string key) => Report(key);
}

/// <summary>The last player in the hand can show their cards.</summary>
public sealed class PokerShowOrHideCardsData : SocketRecord
{
    /// <summary>Seconds to choose.</summary>
    public int time;
    public int index = -1;
    public string name = "UNKNOWN";

    public PokerShowOrHideCardsData() { }
    public PokerShowOrHideCardsData(SocketObject payload) => ParseDict(payload);

    protected override void Fields(SocketKeys keys)
    {
        time = keys.Int("timeToShowHand", time);
        index = keys.Int("index", index);
        name = keys.Text("name", name);
    }
}

public sealed class PokerCardsRevealedData : SocketRecord
{
    public int index = -1;
    public string name = "UNKNOWN";
    public List<PokerCardData> cards = [];

    public PokerCardsRevealedData() { }
    public PokerCardsRevealedData(SocketObject payload) => ParseDict(payload);

    protected override void Fields(SocketKeys keys)
    {
        index = keys.Int("index", index);
        name = keys.Text("name", name);
        cards = keys.Cards("cards", cards);
    }

    protected override void ParseError(string key) => Report(key);
}
