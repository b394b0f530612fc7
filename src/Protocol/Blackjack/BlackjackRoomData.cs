using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Protocol.Blackjack;

/// <summary>The present state of a table, for a player who has just joined it.</summary>
public sealed class BlackjackRoomData : SocketRecord
{
    /// <summary>The privacy level of a table that can only be found by its number.</summary>
    public const int PRIVATE = 1;

    /// <summary>Everybody who sits at the table, including the receiver.</summary>
    public List<PokerPlayerData> Players = [];
    /// <summary>The hands of the running round, including the dealer's.</summary>
    public List<BlackjackHandData> Hands = [];
    public int gamePrivacyLevel;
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

    protected override void Fields(SocketKeys keys)
    {
        Players = keys.List("Players", Players);
        Hands = keys.List("Hands", Hands, also: "hands");
        gamePrivacyLevel = keys.Int("gamePrivacyLevel", gamePrivacyLevel);
        handGain = keys.Long("handGain", handGain, unless: 0);
        isHandVoid = keys.Bool("isHandVoid", isHandVoid, unless: false);
        bank = Balance.Of(keys, bank);
    }
}

/// <summary>Somebody has left the table with their chips.</summary>
public sealed class BlackjackPlayerLeaveData : SocketRecord
{
    /// <summary>The value of <see cref="reason"/> for a player who hasn't bet for too long.</summary>
    public const string INACTIVE = "inactive";

    public int index = -1;
    public int vandrelId = -1;
    public string nickname = "";
    public string reason = "";
    public long chipsLeft;
    /// <summary>The chips that the player has won at this table; less than 0 for a loss.</summary>
    public long chipsResult;
    /// <summary>The bank of the leaving player. Only they get it; null for all others.</summary>
    public Balance? bank;

    protected override void Fields(SocketKeys keys)
    {
        index = keys.Int("index", index);
        vandrelId = keys.Int("vandrelId", vandrelId);
        nickname = keys.Name("nickname", nickname);
        reason = keys.Text("reason", reason);
        chipsLeft = keys.Long("chipsLeft", chipsLeft);
        chipsResult = keys.Long("chipsResult", chipsResult);
        bank = Balance.Of(keys, bank);
    }
}

/// <summary>A player's stack. Sent when somebody else has bought chips, or when the receiver's client may have counted its own chips wrong.</summary>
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
