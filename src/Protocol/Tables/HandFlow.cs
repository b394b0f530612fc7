using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>A player's move in a hand. Blinds and time-outs count as moves, too.</summary>
public sealed class PokerMoveData : SocketRecord
{
    public bool canCheck;
    public int index = -1;
    /// <summary>What a call cost before the move. If it cost nothing and table cards are open, the client shows a raise as a bet.</summary>
    public long costCall;
    public string name = "UNKNOWN";
    /// <summary>The chips that the player has put into the pot by this move.</summary>
    public long money;
    public PokerPlayer.Action type = (PokerPlayer.Action)(-1);
    /// <summary>The player's remaining stack; 0 if they have gone all in.</summary>
    public long chipsLeft = -1;

    protected override void Fields(SocketKeys keys)
    {
        canCheck = keys.Bool("can_check", canCheck);
        index = keys.Int("index", index);
        costCall = keys.Long("costCall", costCall);
        name = keys.Name("name", name);
        money = keys.Long("money", money);
        type = (PokerPlayer.Action)keys.Int("type", (int)type);
        chipsLeft = keys.Long("chipsLeft", chipsLeft);
    }

    protected override void ParseError(string key) => Report(key);
}

/// <summary>New cards on the table. Those of earlier rounds aren't repeated.</summary>
public sealed class PokerNewRoundData : SocketRecord
{
    public string name = "";
    /// <summary>The betting round: 1 for the flop, 2 for the turn, 3 for the river.</summary>
    public int round;
    public List<PokerCardData> cards = [];

    protected override void Fields(SocketKeys keys)
    {
        name = keys.Text("name", name);
        round = keys.Int("round", round);
        cards = keys.Cards("cards", cards);
    }

    protected override void ParseError(string key) => Report(key);
}

/// <summary>The player who is left at the end of a hand can choose whether to show their cards.</summary>
public sealed class PokerShowOrHideCardsData : SocketRecord
{
    /// <summary>Seconds that the player has to choose.</summary>
    public int time;
    public int index = -1;
    public string name = "UNKNOWN";

    protected override void Fields(SocketKeys keys)
    {
        time = keys.Int("timeToShowHand", time);
        index = keys.Int("index", index);
        name = keys.Name("name", name);
    }
}

public sealed class PokerCardsRevealedData : SocketRecord
{
    public int index = -1;
    public string name = "UNKNOWN";
    public List<PokerCardData> cards = [];

    protected override void Fields(SocketKeys keys)
    {
        index = keys.Int("index", index);
        name = keys.Name("name", name);
        cards = keys.Cards("cards", cards);
    }

    protected override void ParseError(string key) => Report(key);
}
