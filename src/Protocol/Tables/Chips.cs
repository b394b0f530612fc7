using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>A player has bought new chips at the table.</summary>
public sealed class RebuyActivated : SocketRecord
{
    public string name = "UNKNOWN";
    public int seat;
    /// <summary>The player's stack after the purchase.</summary>
    public long buyin;
    public Balance? bank;

    protected override void Fields(SocketKeys keys)
    {
        name = keys.Name("name", name);
        seat = keys.Int("seat", seat);
        buyin = keys.Long("buyin", buyin);
        bank = Balance.Of(keys, bank);
    }
}

/// <summary>
/// The receiver has no chips left at the table and can buy new ones, or has just tried to buy more chips than their bank holds.
/// </summary>
public sealed class RebuyStatusData : SocketRecord
{
    /// <summary>Seconds until the player can buy new chips.</summary>
    public int cooldownTime;
    /// <summary>The amount that the player has just requested, if they can no longer pay it; otherwise 0.</summary>
    public long missedBuyin;
    /// <summary>Seconds that the player has left to buy new chips. 0 at blackjack, where there is no time limit.</summary>
    public int timeLeft;
    public Balance? bank;

    protected override void Fields(SocketKeys keys)
    {
        cooldownTime = keys.Int("cooldownTime", cooldownTime);
        missedBuyin = keys.Long("missedBuyin", missedBuyin, unless: 0);
        timeLeft = keys.Int("timeLeft", timeLeft);
        bank = Balance.Of(keys, bank);
    }
}

/// <summary>
/// Chips have moved from the receiver's bank to their stack at the table, by the automatic top-off or because the player has bought them at
/// blackjack.
/// </summary>
public sealed class AutoTopoffData : SocketRecord
{
    public long deducted_amount;
    public Balance? bank;

    protected override void Fields(SocketKeys keys)
    {
        deducted_amount = keys.Long("deducted_amount", deducted_amount);
        bank = Balance.Of(keys, bank);
    }
}

/// <summary>Experience that the receiver has gained.</summary>
public sealed class XpData : SocketRecord
{
    public int playerIndex;
    public int userId;
    public int xpAdded;
    /// <summary>All experience that the player has gained since they reached their level, this gain included.</summary>
    public int xpTotal;
    public int multiply;
    public string reason = "";
    public bool doubler;
    /// <summary>Whether the player gets the experience for their place in a cup, and not for a hand.</summary>
    public bool xpForPlacement;
    public Balance? bank;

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
