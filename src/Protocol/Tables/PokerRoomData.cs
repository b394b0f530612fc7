using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>The present state of a table, for a player who has just joined it.</summary>
public sealed class PokerRoomData : SocketRecord
{
    public string name = "UNKNOWN";
    /// <summary>The receiver's own seat.</summary>
    public int seatIndex = -1;
    /// <summary>The seat of the player whose turn it is; -1 for none. Always sent, since other clients take a missing one for seat 0.</summary>
    public int setPlayerInTurnIndex = -1;
    public int setPlayerInTurnTime;
    public int rematchCost;
    public string dealVersion = "v2";
    public int seats = -1;
    /// <summary>The running turn, with the seconds that are left; null if it is nobody's turn.</summary>
    public PokerTurnStartData? turnData;
    public List<PokerCardData> tableCards = [];
    /// <summary>The dealer's seat; -1 before the first hand.</summary>
    public int dealer = -1;
    public long smallBlind = -1;
    public long bigBlind = -1;
    /// <summary>All chips that the receiver has put in during the running hand.</summary>
    public long handBetAmount;
    /// <summary>All chips that were put in during the running hand.</summary>
    public long potSize;
    public bool isTutorialGame;
    /// <summary>How many hands have been started at this table.</summary>
    public int roundsStarted;
    public bool tourneyStarted;
    /// <summary>The prize that the wheel has drawn; 0 if there is none yet, or no wheel.</summary>
    public long spinAndPlayPrize;
    /// <summary>Seconds until the blinds rise; 0 if they don't rise any more, never do at this table, or the cup hasn't begun.</summary>
    public int blindsRiseIn;
    /// <summary>Everybody who is seated, the receiver included.</summary>
    public List<PokerPlayerData> playerData = [];

    /// <summary>The receiver's bank after the buy-in.</summary>
    public Balance? bank;

    /// <summary>
    /// The chips that the receiver has won in a hand that was played out at this table without them; less than 0 for a loss, 0 if there was
    /// no such hand. Sent once.
    /// </summary>
    public long handGain;

    /// <summary>
    /// Whether a hand of the receiver at this table has ended without a result, so that they got their bets back. Sent once.
    /// </summary>
    public bool isHandVoid;

    /// <summary>The dealer's seat on the screen. Never sent: the client calculates it.</summary>
    public int convertedDealerSeatIndex = -1;

    protected override void Fields(SocketKeys keys)
    {
        name = keys.Text("name", name);
        seatIndex = keys.Int("seatIndex", seatIndex);
        bank = Balance.Of(keys, bank);
        handGain = keys.Long("handGain", handGain, unless: 0);
        isHandVoid = keys.Bool("isHandVoid", isHandVoid, unless: false);
        keys.Inside("initRoomData", Room);
    }

    private void Room(SocketKeys keys)
    {
        setPlayerInTurnIndex = keys.Int("setPlayerInTurnIndex", setPlayerInTurnIndex);
        setPlayerInTurnTime = keys.Int("setPlayerInTurnTime", setPlayerInTurnTime, unless: 0);
        rematchCost = keys.Int("rematchCost", rematchCost, unless: 0);
        dealVersion = keys.Text("dealVersion", dealVersion, unless: "v2");
        seats = keys.Int("seats", seats, unless: -1);
        turnData = keys.Record("turnInfo", turnData);
        // Some servers name the seat only once.
        if (turnData is { ServerSeatIndex: -1 } turn) turn.ServerSeatIndex = setPlayerInTurnIndex;
        tableCards = keys.Cards("tableCards", tableCards);
        dealer = keys.Int("dealer", dealer);
        smallBlind = keys.Int("smallblind", (int)smallBlind);
        bigBlind = keys.Int("bigblind", (int)bigBlind);
        handBetAmount = keys.Long("handbetamount", handBetAmount, unless: 0);
        potSize = keys.Long("potSize", potSize);
        isTutorialGame = keys.Bool("isTutorial", isTutorialGame);
        roundsStarted = keys.Int("roundsStarted", roundsStarted);
        tourneyStarted = keys.Bool("tourneyStarted", tourneyStarted);
        spinAndPlayPrize = (long)keys.Double("spinAndPlayPrize", spinAndPlayPrize, unless: 0);
        blindsRiseIn = keys.Int("blindsRiseIn", blindsRiseIn, unless: 0);
        playerData = keys.List("playerData", playerData);
    }
}
