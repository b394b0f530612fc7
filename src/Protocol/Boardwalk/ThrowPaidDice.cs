using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>Asks for the kinds of dice of which each throw is paid with one. The jackpots told here hold until the next time.</summary>
public sealed class GetPaidRollConfigs : HttpRequest<PaidRollConfigsTold>
{
    public override string Path => "boardwalk/get-paid-roll-configs";
}

public sealed class PaidRollConfigsTold : HttpResult
{
    public IReadOnlyList<BoardwalkPaidRollConfigData> ConfigList = [];

    public override string Name => "PaidRollConfigList";

    protected override void Fields(JsonKeys keys) => ConfigList = keys.List("configList", ConfigList);
}

public sealed class BoardwalkPaidRollConfigData : HttpRecord
{
    public int BoardwalkPaidRollConfigId = -1;

    /// <summary>Jade, amber or ruby: it names the drawings too.</summary>
    public string DiceType = "";

    /// <summary>The die that a throw costs.</summary>
    public int ItemId = -1;
    public long JackpotAmount;

    /// <summary>Where the player's piece stands on this board; -1 as long as it hasn't left the start.</summary>
    public int Position = -1;

    /// <summary>All factors that a tile may have.</summary>
    public IReadOnlyList<int> TileMultiplierValues = [];

    protected override void Fields(JsonKeys keys)
    {
        BoardwalkPaidRollConfigId = keys.Int("boardwalkPaidRollConfigId", BoardwalkPaidRollConfigId);
        DiceType = keys.Text("diceType", DiceType);
        ItemId = keys.Int("itemId", ItemId);
        JackpotAmount = keys.Long("jackpotAmount", JackpotAmount);
        Position = keys.Int("position", Position);
        TileMultiplierValues = keys.Ints("tileMultiplierValues", TileMultiplierValues);
    }
}

/// <summary>Throws the dice for a deluxe die, which is used up.</summary>
public sealed class ThrowPaidDice : HttpRequest<BoardwalkPaidRollResponseData>
{
    public int ItemId;

    public override string Path => "boardwalk/throw-paid-dice";

    protected override void Fields(JsonKeys keys) => ItemId = keys.Int("itemId", ItemId);
}

public sealed class BoardwalkPaidRollResponseData : HttpResult
{
    public bool Success;
    public int BoardwalkPaidRollConfigId = -1;
    public long TotalWonAmount;

    /// <summary>Chips stand in the rolls without the factor of their tile.</summary>
    public IReadOnlyList<BoardwalkThrowDiceData> Rolls = [];

    /// <summary>By how much each tile pays more, for this throw.</summary>
    public IReadOnlyList<int> TileMultipliers = [];

    public override string Name => "BoardwalkThrowPaidDice";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Bool("success", Success);
        BoardwalkPaidRollConfigId = keys.Int("boardwalkPaidRollConfigId", BoardwalkPaidRollConfigId);
        TotalWonAmount = keys.Long("totalWonAmount", TotalWonAmount);
        Rolls = keys.List("rolls", Rolls);
        TileMultipliers = keys.Ints("tileMultipliers", TileMultipliers);
    }
}
