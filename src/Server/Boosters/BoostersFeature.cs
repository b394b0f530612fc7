using System.Text.Json.Nodes;
using Quillfern.Protocol.Boosters;
using Quillfern.Protocol.Items;
using Quillfern.Server.Accounts;
using Quillfern.Server.Http;
using Quillfern.Server.Items;

namespace Quillfern.Server.Boosters;

/// <summary>For a while after a booster something counts twice: experience, or points for the club or the league. Another one makes it longer.</summary>
public sealed class BoostersFeature(Services services) : Feature
{
    public const int FACTOR = 2;
    private const long SECONDS = 30 * 60;

    public override string Name => "boosters";

    public override IReadOnlyList<string> Storage =>
    [
        "CREATE TABLE xp_booster (account INTEGER PRIMARY KEY REFERENCES account (id), ends_at INTEGER NOT NULL) STRICT",
        "CREATE TABLE club_booster (account INTEGER PRIMARY KEY REFERENCES account (id), ends_at INTEGER NOT NULL) STRICT",
        "CREATE TABLE league_booster (account INTEGER PRIMARY KEY REFERENCES account (id), ends_at INTEGER NOT NULL) STRICT",
    ];

    /// <summary>How many times a player's points for his club count.</summary>
    public int ClubFactorOf(int player) => EndForClub(player) > services.Clock.Seconds ? FACTOR : 1;

    /// <summary>How many times his points on the ladder count.</summary>
    public int LeagueFactorOf(int player) => EndForLeague(player) > services.Clock.Seconds ? FACTOR : 1;

    public override void Begin()
    {
        var uses = services.Get<ItemsFeature>()?.Uses;
        uses?.Add(ItemTags.XP_BOOSTER, (call, _) =>
        {
            var end = Later(EndOf(call.PlayerId));
            services.Database.Execute($"INSERT OR REPLACE INTO xp_booster (account, ends_at) VALUES ({call.PlayerId}, {end})");
            return Tell(call, new XpMultiplier { Multiplier = FACTOR, EndTime = end });
        });
        uses?.Add(ItemTags.COMMUNITY_BOOSTER, (call, _) =>
        {
            var end = Later(EndForClub(call.PlayerId));
            services.Database.Execute($"INSERT OR REPLACE INTO club_booster (account, ends_at) VALUES ({call.PlayerId}, {end})");
            return Tell(call, new CommunityMultiplier { Multiplier = FACTOR, EndTime = end });
        });
        uses?.Add(ItemTags.LEAGUE_BOOSTER, (call, _) =>
        {
            var end = Later(EndForLeague(call.PlayerId));
            services.Database.Execute($"INSERT OR REPLACE INTO league_booster (account, ends_at) VALUES ({call.PlayerId}, {end})");
            return Tell(call, new LeagueMultiplier { Multiplier = FACTOR, EndTime = end });
        });
        services.Purse.ExperienceFactor = player => EndOf(player) > services.Clock.Seconds ? FACTOR : 1;
    }

    public override void Tell(Account player, JsonObject gameData)
    {
        if (EndOf(player.Id) is not 0 and var end) new XpMultiplier { Multiplier = FACTOR, EndTime = end }.AddTo(gameData);
        if (EndForClub(player.Id) is not 0 and var last) new CommunityMultiplier { Multiplier = FACTOR, EndTime = last }.AddTo(gameData);
        if (EndForLeague(player.Id) is not 0 and var over) new LeagueMultiplier { Multiplier = FACTOR, EndTime = over }.AddTo(gameData);
    }

    private static bool Tell(CommandCall call, BoosterMultiplier running)
    {
        call.Others.Add(Result.Of(running));
        return true;
    }

    private long Later(long end) => Math.Max(services.Clock.Seconds, end) + SECONDS;

    private long EndOf(int player) => services.Database.Number($"SELECT ends_at FROM xp_booster WHERE account = {player}");

    private long EndForClub(int player) => services.Database.Number($"SELECT ends_at FROM club_booster WHERE account = {player}");

    private long EndForLeague(int player) => services.Database.Number($"SELECT ends_at FROM league_booster WHERE account = {player}");
}
