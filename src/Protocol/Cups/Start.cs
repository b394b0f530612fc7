using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Cups;

/// <summary>All seats are taken, so the tournament is about to begin.</summary>
public sealed class WaitStartStartedData : SocketRecord
{
    /// <summary>Seconds until the tournament begins.</summary>
    public int countdownTime = -1;

    protected override void Fields(SocketKeys keys) => countdownTime = keys.Int("countdownTime", countdownTime);
}

/// <summary>
/// The countdown is over: either the tournament begins, or it was cancelled, because somebody has left, has lost the connection or can't pay
/// any more, or because the table closes.
/// </summary>
public sealed class WaitStartEndedData : SocketRecord
{
    public bool cancelled;

    protected override void Fields(SocketKeys keys) => cancelled = keys.Bool("cancelled", cancelled);
}

/// <summary>
/// The receiver has won a prize, which is in their bank already. The result follows once their client has shown the last hand.
/// </summary>
public sealed class PrizeBookedData : SocketRecord
{
    public long prize;

    protected override void Fields(SocketKeys keys) => prize = keys.Long("prize", prize);
}

/// <summary>What the receiver has paid to take part in the tournament.</summary>
public sealed class SitNGoFeeData : SocketRecord
{
    public List<SitNGoFee> fees = [];
    public Balance? bank;

    protected override void Fields(SocketKeys keys)
    {
        fees = keys.List("fees", fees);
        bank = Balance.Of(keys, bank);
    }
}

public sealed class SitNGoFee : SocketRecord
{
    /// <summary>"chips", or "item" if the player has paid with a ticket.</summary>
    public string type = "";

    /// <summary>The number of chips, or the item number of the ticket.</summary>
    public long value;

    public SitNGoFee() { }
    public SitNGoFee(string type, long value) => (this.type, this.value) = (type, value);

    protected override void Fields(SocketKeys keys)
    {
        type = keys.Text("type", type);
        value = keys.Long("value", value);
    }
}

/// <summary>From the next hand on, the blinds are higher.</summary>
public sealed class RaiseBlindsData : SocketRecord
{
    public long smallBlind;
    public long bigBlind;

    /// <summary>The number of the blind level, from 0 on.</summary>
    public int blindLevel;

    protected override void Fields(SocketKeys keys)
    {
        smallBlind = keys.Long("smallBlind", smallBlind);
        bigBlind = keys.Long("bigBlind", bigBlind);
        blindLevel = keys.Int("blindLevel", blindLevel);
    }
}
