using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>Asks for the kinds of deluxe dice. The jackpots in the answer are valid until the next request of this type.</summary>
public sealed class GetPaidRollConfigs : HttpRequest<PaidRollConfigsResult>
{
    public override string Path => "boardwalk/get-paid-roll-configs";
}

public sealed class PaidRollConfigsResult : HttpResult
{
    public IReadOnlyList<BoardwalkPaidRollConfigData> ConfigList = [];

    public override string Name => "PaidRollConfigList";

    protected override void Fields(JsonKeys keys) => ConfigList = keys.List("configList", ConfigList);
}

public sealed class BoardwalkPaidRollConfigData : HttpRecord
{
    public int BoardwalkPaidRollConfigId = -1;

    /// <summary>The material of the dice, such as "jade". The names of the dice's drawings contain this word.</summary>
    public string DiceType = "";

    /// <summary>The item that a roll uses up.</summary>
    public int ItemId = -1;
    public long JackpotAmount;

    /// <summary>
    /// The tile on which the player stands with this kind of dice; -1 before the first roll. Each kind has a position of its own.
    /// </summary>
    public int Position = -1;

    /// <summary>All factors by which a tile can multiply its chips.</summary>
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

/// <summary>Rolls deluxe dice, which uses up one of them.</summary>
public sealed class ThrowPaidDice : HttpRequest<BoardwalkPaidRollResponseData>
{
    public int ItemId;

    /// <summary>Whether the dice roll again and again until the player stops them. Makes no difference for this roll.</summary>
    public bool AutoRoll;

    public override string Path => "boardwalk/throw-paid-dice";

    protected override void Fields(JsonKeys keys) => (ItemId, AutoRoll) = (keys.Int("itemId", ItemId), keys.Bool("autoRoll", AutoRoll));
}

public sealed class BoardwalkPaidRollResponseData : HttpResult
{
    public bool Success;
    public int BoardwalkPaidRollConfigId = -1;
    public long TotalWonAmount;

    /// <summary>The rolls. Their chips haven't been multiplied by the tiles' factors yet.</summary>
    public IReadOnlyList<BoardwalkThrowDiceData> Rolls = [];

    /// <summary>For each tile, the factor by which it multiplies its chips in this roll.</summary>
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
