using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>A player has bought in again.</summary>
public sealed class RebuyActivated : SocketRecord
{
    public string name = "UNKNOWN";
    public int seat;
    /// <summary>The new stack.</summary>
    public long buyin;
    public Balance? bank;

    public RebuyActivated() { }
    public RebuyActivated(SocketObject payload) => ParseDict(payload);

    protected override void Fields(SocketKeys keys)
    {
        name = keys.Text("name", name);
        seat = keys.Int("seat", seat);
        buyin = keys.Long("buyin", buyin);
        bank = Balance.Of(keys, bank);
    }
}

/// <summary>The receiver is out of chips and may buy in again.</summary>
public sealed class RebuyStatusData : SocketRecord
{
    /// <summary>Seconds until the player may.</summary>
    public int cooldownTime;
    /// <summary>What the player has just asked for and can't pay any more; 0 when he is asked for the first time.</summary>
    public long missedBuyin;
    /// <summary>Seconds that the player has for it.</summary>
    public int timeLeft;
    public Balance? bank;

    public RebuyStatusData() { }
    public RebuyStatusData(SocketObject payload) => ParseDict(payload);

    protected override void Fields(SocketKeys keys)
    {
        cooldownTime = keys.Int("cooldownTime", cooldownTime);
        missedBuyin = keys.Long("missedBuyin", missedBuyin, unless: 0);
        timeLeft = keys.Int("timeLeft", timeLeft);
        bank = Balance.Of(keys, bank);
    }
}

/// <summary>Chips went from the receiver's bank to his stack by themselves.</summary>
public sealed class AutoTopoffData : SocketRecord
{
    public long deducted_amount;
    public Balance? bank;

    public AutoTopoffData() { }
    public AutoTopoffData(SocketObject payload) => ParseDict(payload);

    protected override void Fields(SocketKeys keys)
    {
        deducted_amount = keys.Long("deducted_amount", deducted_amount);
        bank = Balance.Of(keys, bank);
    }
}

/// <summary>Experience gained by the receiver.</summary>
public sealed class XpData : SocketRecord
{
    public int playerIndex;
    public int userId;
    public int xpAdded;
    public int xpTotal;
    public int multiply;
    public string reason = "";
    public bool doubler;
    /// <summary>The experience is for the place in a tournament.</summary>
    public bool xpForPlacement;
    public Balance? bank;

    public XpData() { }
    public XpData(SocketObject payload) => ParseDict(payload);

    protected override void Fields(SocketKeys keys)
    {
        playerIndex = keys.Int("player_index", playerIndex);
        userId = keys.Int("user_id", userId);
        xpAdded = keys.Int("added_xp", xpAdded);
        xpTotal = keys.Int("total_xp", xpTotal);
        multiply = keys.Int("multiply", multiply);
        reason = keys.Text("reason", reason);
        doubler = keys.Bool("doubler", doubler);
        xpForPlacement = keys.Bool("xp_for_placement", xpForPlacement);
        bank = Balance.Of(keys, bank);
    }
}
