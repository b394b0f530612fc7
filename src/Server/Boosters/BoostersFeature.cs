using System.Text.Json.Nodes;
using Quillfern.Protocol.Boosters;
using Quillfern.Protocol.Items;
using Quillfern.Server.Accounts;
using Quillfern.Server.Http;
using Quillfern.Server.Items;

namespace Quillfern.Server.Boosters;

/// <summary>For a while after a booster, experience counts twice. Another one makes it longer.</summary>
public sealed class BoostersFeature(Services services) : Feature
{
    public const int FACTOR = 2;
    private const long SECONDS = 30 * 60;

    public override string Name => "boosters";

    public override IReadOnlyList<string> Storage =>
        ["CREATE TABLE xp_booster (account INTEGER PRIMARY KEY REFERENCES account (id), ends_at INTEGER NOT NULL) STRICT"];

    public override void Begin()
    {
        services.Get<ItemsFeature>()?.Uses.Add(ItemTags.XP_BOOSTER, Use);
        services.Purse.ExperienceFactor = player => EndOf(player) > services.Clock.Seconds ? FACTOR : 1;
    }

    public override void Tell(Account player, JsonObject gameData)
    {
        if (EndOf(player.Id) is not 0 and var end)
            foreach (var (key, value) in new XpMultiplier { Multiplier = FACTOR, EndTime = end }.ToJson()) gameData[key] = value?.DeepClone();
    }

    private bool Use(CommandCall call, ItemData booster)
    {
        var end = Math.Max(services.Clock.Seconds, EndOf(call.PlayerId)) + SECONDS;
        services.Database.Execute($"INSERT OR REPLACE INTO xp_booster (account, ends_at) VALUES ({call.PlayerId}, {end})");
        call.Others.Add(Result.Of(new XpMultiplier { Multiplier = FACTOR, EndTime = end }));
        return true;
    }

    private long EndOf(int player) => services.Database.Number($"SELECT ends_at FROM xp_booster WHERE account = {player}");
}
