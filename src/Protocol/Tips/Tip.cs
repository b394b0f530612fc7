using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tips;

/// <summary>Commands for tips that players give the dealer of a poker table, on the table's own connection.</summary>
public static class TipCommands
{
    /// <summary>Gives the dealer a tip. The server decides how much it is.</summary>
    public const string GIVE = "tipTheDealer";

    /// <summary>The answer, a <see cref="TipTheDealerData"/>.</summary>
    public const string GIVEN = "TipTheDealer";
}

/// <summary>The answer to a tip, sent to everybody at the table. A refusal is sent only to the player who wanted to give the tip.</summary>
public sealed class TipTheDealerData : SocketRecord
{
    private const string SUCCESS = "success";

    public int seatIndex = -1;
    public bool isTaken;
    public long tipAmount;

    /// <summary>The player's stack after the tip; -1 if the server doesn't say it.</summary>
    public long updatedChipsBankValue = -1;

    protected override void Fields(SocketKeys keys)
    {
        seatIndex = keys.Int("seatIndex", seatIndex);
        isTaken = keys.Text("responseState", isTaken ? SUCCESS : "") == SUCCESS;
        tipAmount = keys.Long("tipAmount", tipAmount);
        updatedChipsBankValue = keys.Long("updatedChipsBankValue", updatedChipsBankValue);
    }
}
