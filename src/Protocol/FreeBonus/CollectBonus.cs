using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.FreeBonus;

public sealed class CollectBonus : HttpRequest<CollectBonusData>
{
    /// <summary>The bonus to collect: 0 for chips, 1 for board money.</summary>
    public int Channel;

    public override string Path => "BonusCollect/collect-bonus";

    protected override void Fields(JsonKeys keys) => Channel = keys.Int("channel", Channel);
}

/// <summary>The amounts that a bonus pays.</summary>
public sealed class BonusReward : HttpRecord
{
    public long Chips;
    public long Gold;

    protected override void Fields(JsonKeys keys) => (Chips, Gold) = (keys.Long("chips", Chips), keys.Long("gold", Gold));
}

/// <summary>
/// The state of one of the free bonuses. Also the answer to <see cref="CollectBonus"/>, even if the bonus can't be collected yet.
/// </summary>
public sealed class CollectBonusData : HttpResult
{
    public int Channel;

    /// <summary>False if the player has asked too early, so that nothing was paid.</summary>
    public bool RewardClaimed;

    /// <summary>What was paid for this request, including the extra part for the player's league.</summary>
    public BonusReward CollectedBonus = new();

    /// <summary>The beginning and the end of the wait for the next bonus, in server seconds.</summary>
    public long StartTime;
    public long EndTime;

    /// <summary>What the next bonus will pay, without the extra part for the player's league.</summary>
    public BonusReward Reward = new();

    public override string Name => "CollectBonus";

    protected override void Fields(JsonKeys keys)
    {
        Channel = keys.Int("channel", Channel);
        RewardClaimed = keys.Bool("rewardClaimed", RewardClaimed);
        CollectedBonus = keys.Record("collectedBonus", CollectedBonus) ?? new();
        StartTime = keys.Long("startTime", StartTime);
        EndTime = keys.Long("endTime", EndTime);
        Reward = keys.Record("reward", Reward) ?? new();
    }
}

/// <summary>
/// The part of the game data about free bonuses. In both lists, the bonus of chips comes first, then the one of board money.
/// </summary>
public sealed class FreeBonusData : HttpRecord
{
    public IReadOnlyList<CollectBonusData> Bonuses = [];

    /// <summary>For each bonus, what it pays at every level, from level 1 on.</summary>
    public IReadOnlyList<IReadOnlyList<BonusReward>> AllBonuses = [];

    protected override void Fields(JsonKeys keys)
    {
        Bonuses = keys.List("bonusCollectList", Bonuses, ReadBonus, WriteBonus);
        AllBonuses = keys.List("bonusCollectAllLevelsList", AllBonuses,
            static list => (IReadOnlyList<BonusReward>)[.. OnlyList(list).Select(Read<BonusReward>)],
            static list => new JsonObject { ["levels"] = new JsonArray([.. list.Select(static level => level.ToJson())]) });
    }

    /// <summary>Returns the elements of the list that is the first member of an object, whatever its name.</summary>
    private static IEnumerable<JsonElement> OnlyList(JsonElement from) => from.Flatten().Take(1).SelectMany(one => from.Objects(one.Key));

    // The game data has these times as texts.
    private static CollectBonusData ReadBonus(JsonElement bonus) => new()
    {
        StartTime = Seconds(bonus.Member("startTime")),
        EndTime = Seconds(bonus.Member("endTime")),
        Reward = Read<BonusReward>(bonus.Member("reward")),
    };

    private static JsonNode WriteBonus(CollectBonusData bonus) =>
        new JsonObject { ["startTime"] = Text(bonus.StartTime), ["endTime"] = Text(bonus.EndTime), ["reward"] = bonus.Reward.ToJson() };

    private static long Seconds(JsonElement time) => long.TryParse($"{time}", CultureInfo.InvariantCulture, out var seconds) ? seconds : 0;
    private static string Text(long seconds) => seconds.ToString(CultureInfo.InvariantCulture);
}
