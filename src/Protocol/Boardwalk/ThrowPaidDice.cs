using Quillfern.Protocol.Http;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>Asks for kinds of deluxe dice. The jackpots in the answer are valid until the next request of this type.</summary>
public sealed class GetPaidRollConfigs : HttpRequest<PaidRollConfigsResult>
{
    /// <summary>The numbers of the kinds.</summary>
    public IReadOnlyList<int> Configs = [];

    public override string Path => "boardwalk/get-paid-roll-configs";

    protected override void Fields(JsonKeys keys) => Configs = keys.Ints("boardwalkPaidRollConfigs", Configs);
}

public sealed class PaidRollConfigsResult : HttpResult
{
    public IReadOnlyList<BoardwalkPaidRollConfigData> ConfigList = [];

    public override string Name => "PaidRollConfigList";

    protected override void Fields(JsonKeys keys) => ConfigList = keys.List("configList", ConfigList);
}

/// <summary>A kind of deluxe dice. The item that a roll uses up names it by its number.</summary>
public sealed class BoardwalkPaidRollConfigData : HttpRecord
{
    public int ConfigId = -1;

    /// <summary>The material of the dice, such as "jade". The names of the dice's drawings contain this word.</summary>
    public string DiceType = "";
    public long JackpotAmount;

    /// <summary>
    /// The key of the text that announces dice of limited time. In it, {[TIME]} is the time until they are no longer sold. Empty for dice that
    /// are always sold.
    /// </summary>
    public string TipLanguageKey = "";

    /// <summary>
    /// The picture of the lobby's button to these dice, which is shown while dice of limited time are sold. Null if there is no such button.
    /// </summary>
    public GraphicData? ShopPicture;

    /// <summary>All factors by which a tile can multiply its chips.</summary>
    public IReadOnlyList<BoardwalkTileMultiplierGraphicData> TileMultiplierValues = [];

    protected override void Fields(JsonKeys keys)
    {
        ConfigId = keys.Int("boardwalkPaidRollConfigId", ConfigId);
        DiceType = keys.Text("diceType", DiceType);
        JackpotAmount = keys.Long("jackpotAmount", JackpotAmount);
        TipLanguageKey = keys.Text("openBoardButtonLanguageKeyTipBalloon", TipLanguageKey);
        ShopPicture = keys.Record("hubStoreButton", ShopPicture);
        TileMultiplierValues = keys.List("tileMultiplierValues", TileMultiplierValues);
    }
}

public sealed class BoardwalkTileMultiplierGraphicData : HttpRecord
{
    public int Multiplier;

    protected override void Fields(JsonKeys keys) => Multiplier = keys.Int("multiplier", Multiplier);
}

/// <summary>Where a player's piece stands with one kind of deluxe dice. Each kind has a piece of its own.</summary>
public sealed class BoardwalkPaidRollBoardInfoData : HttpRecord
{
    public int ConfigId = -1;

    /// <summary>The index of the tile; -1 before the first roll.</summary>
    public int Position = -1;

    protected override void Fields(JsonKeys keys)
    {
        ConfigId = keys.Int("boardwalkPaidRollConfigId", ConfigId);
        Position = keys.Int("position", Position);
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
    public int ConfigId = -1;
    public long TotalWonAmount;

    /// <summary>The rolls. Their chips haven't been multiplied by the tiles' factors yet.</summary>
    public IReadOnlyList<BoardwalkThrowDiceData> Rolls = [];

    /// <summary>For each tile, the factor by which it multiplies its chips in this roll.</summary>
    public IReadOnlyList<BoardwalkTileMultiplierData> TileMultipliers = [];

    public override string Name => "BoardwalkThrowPaidDice";

    /// <summary>Returns by how much a tile multiplies its chips; 1 if the server has sent no factor for it.</summary>
    public int FactorOf(int tile) => TileMultipliers.FirstOrDefault(factor => factor.TileIndex == tile)?.Multiplier ?? 1;

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Bool("success", Success);
        ConfigId = keys.Int("boardwalkPaidRollConfigId", ConfigId);
        TotalWonAmount = keys.Long("totalWonAmount", TotalWonAmount);
        Rolls = keys.List("rolls", Rolls);
        TileMultipliers = keys.List("tileMultipliers", TileMultipliers);
    }
}

public sealed class BoardwalkTileMultiplierData : HttpRecord
{
    public int TileIndex = -1;
    public int Multiplier = 1;

    protected override void Fields(JsonKeys keys)
    {
        TileIndex = keys.Int("tileIndex", TileIndex);
        Multiplier = keys.Int("multiplier", Multiplier);
    }
}
