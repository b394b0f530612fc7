using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>A player has left the table.</summary>
public sealed class PokerPlayerRemoveData : SocketRecord
{
    public int index = -1;
    public string reason = "UNKNOWN";
    public string name = "UNKNOWN";
    public int finalPosition;
    public string type = "UNKNOWN";
    public long chipsLeft;
    /// <summary>The chips that the player has won at this table; less than 0 for a loss.</summary>
    public long chipsResult;
    public bool headsupWinner;
    public int userId = -1;
    /// <summary>The bank of the leaving player. Only they get it; null for all others.</summary>
    public Balance? bank;

    protected override void Fields(SocketKeys keys)
    {
        index = keys.Int("index", index);
        reason = keys.Text("reason", reason);
        name = keys.Name("name", name);
        finalPosition = keys.Int("finalposition", finalPosition);
        type = keys.Text("type", type);
        chipsLeft = keys.Long("chipsLeft", chipsLeft);
        chipsResult = keys.Long("chipsResult", chipsResult);
        headsupWinner = keys.Bool("headsupWinner", headsupWinner);
        userId = keys.Record("playerData", new PlayerData { userId = userId })?.userId ?? -1;
        bank = Balance.Of(keys, bank);
    }

    protected override void ParseError(string key)
    {
        if (key != Balance.KEY) Report(key == "playerData" ? "userData" : key);
    }

    private sealed class PlayerData : SocketRecord
    {
        public int userId = -1;
        protected override void Fields(SocketKeys keys) => userId = keys.Int("userId", userId);
    }
}

/// <summary>
/// A player has let the time for a decision pass and now counts as away, or is back. The name of the message says which of the two.
/// </summary>
public sealed class PokerPlayerAwayData : SocketRecord
{
    public int UserID { get; set; } = -1;
    public int ServerSeatIndex { get; set; } = -1;
    public string UserName { get; set; } = "UNKNOWN";

    protected override void Fields(SocketKeys keys)
    {
        UserID = keys.Int("playerVandrelId", UserID);
        ServerSeatIndex = keys.Int("seatIndex", ServerSeatIndex);
        UserName = keys.Name("name", UserName);
    }
}

/// <summary>A mark at a player's seat has appeared or disappeared, such as the mark of the player with the most chips.</summary>
public sealed class PokerPlayerStatusData : SocketRecord
{
    public const string ON_FIRE = "onFire";
    public const string CHIP_LEADER = "isBigstackbully";

    public int index = -1;
    public string type = "UNKNOWN";
    public bool mode;
    /// <summary>Whether the player has had the mark for a while, and only the receiver has just come to the table.</summary>
    public bool isRepeated;

    protected override void Fields(SocketKeys keys)
    {
        index = keys.Int("index", index);
        type = keys.Text("type", type);
        mode = keys.Bool("mode", mode);
        isRepeated = keys.Bool("isRepeated", isRepeated, unless: false);
    }

    protected override void ParseError(string key) => Report(key);
}

/// <summary>Several marks at once.</summary>
public sealed class PokerPlayerStatusBatch : SocketRecord
{
    public List<PokerPlayerStatusData> statusList = [];
    protected override void Fields(SocketKeys keys) => statusList = keys.List("statusList", statusList);
}
