using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Protocol.Blackjack;

/// <summary>The table as it stands, for somebody who has just come in.</summary>
public sealed class BlackjackRoomData : SocketRecord
{
    /// <summary>The privacy level of a table that nobody finds by himself.</summary>
    public const int PRIVATE = 1;

    /// <summary>Everybody who sits there, the receiver too.</summary>
    public List<PokerPlayerData> Players = [];
    /// <summary>The hands of the running round, the dealer's too.</summary>
    public List<BlackjackHandData> Hands = [];
    public int gamePrivacyLevel;
    /// <summary>The receiver's, after his buy-in.</summary>
    public Balance? bank;
    /// <summary>What a hand has brought the receiver here that was played to its end without him; less than 0 for a loss. Told once.</summary>
    public long handGain;
    /// <summary>A hand of the receiver here has ended without a result, and his bets are back. Told once.</summary>
    public bool isHandVoid;

    protected override void Fields(SocketKeys keys)
    {
        Players = keys.List("Players", Players);
        Hands = keys.List("Hands", Hands);
        gamePrivacyLevel = keys.Int("gamePrivacyLevel", gamePrivacyLevel);
        handGain = keys.Long("handGain", handGain, unless: 0);
        isHandVoid = keys.Bool("isHandVoid", isHandVoid, unless: false);
        bank = Balance.Of(keys, bank);
    }
}

/// <summary>Somebody has left, with his chips.</summary>
public sealed class BlackjackPlayerLeaveData : SocketRecord
{
    /// <summary>The player was away for too long.</summary>
    public const string INACTIVE = "inactive";

    public int index = -1;
    public int vandrelId = -1;
    public string nickname = "";
    public string reason = "";
    public long chipsLeft;
    /// <summary>Won or lost at this table.</summary>
    public long chipsResult;
    /// <summary>What the receiver now owns outside the tables; sent to the leaving player only.</summary>
    public Balance? bank;

    protected override void Fields(SocketKeys keys)
    {
        index = keys.Int("index", index);
        vandrelId = keys.Int("vandrelId", vandrelId);
        nickname = keys.Text("nickname", nickname);
        reason = keys.Text("reason", reason);
        chipsLeft = keys.Long("chipsLeft", chipsLeft);
        chipsResult = keys.Long("chipsResult", chipsResult);
        bank = Balance.Of(keys, bank);
    }
}

/// <summary>A stack has changed outside a round.</summary>
public sealed class BlackjackUpdatePlayerChipsData : SocketRecord
{
    public int playerIndex = -1;
    public long chips;
    public string reason = "";

    protected override void Fields(SocketKeys keys)
    {
        playerIndex = keys.Int("playerIndex", playerIndex);
        chips = keys.Long("chips", chips);
        reason = keys.Text("reason", reason);
    }
}
