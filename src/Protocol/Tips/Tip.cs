using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tips;

/// <summary>A small thank-you for the dealer of a poker table, over its own line.</summary>
public static class TipCommands
{
    public const string GIVE = "tipTheDealer";
    public const string GIVEN = "TipTheDealer";
}

/// <summary>Comes to everybody at the table; one that wasn't taken only to the player himself.</summary>
public sealed class TipTheDealerData : SocketRecord
{
    private const string SUCCESS = "success";

    public int seatIndex = -1;
    public bool isTaken;
    public long tipAmount;

    /// <summary>The player's stack after the tip.</summary>
    public long updatedChipsBankValue;

    protected override void Fields(SocketKeys keys)
    {
        seatIndex = keys.Int("seatIndex", seatIndex);
        isTaken = keys.Text("responseState", isTaken ? SUCCESS : "") == SUCCESS;
        tipAmount = keys.Long("tipAmount", tipAmount);
        updatedChipsBankValue = keys.Long("updatedChipsBankValue", updatedChipsBankValue);
    }
}
