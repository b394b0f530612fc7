using System.Text.Json.Nodes;
using Quillfern.Protocol.Tables;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Social;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Accounts;

/// <summary>What everybody may know of everybody, players and villagers alike. Board money and what a player does on his device are his own.</summary>
public sealed class ProfileCommand(AccountStore accounts, Statistics statistics, ServerClock clock, FeatureSet features)
{
    private readonly People m_People = new(accounts);

    public void AddTo(Commands commands) => commands["user/get-profile"] = new(Get);

    private Result Get(CommandCall call)
    {
        var person = m_People.Find(call.Body.Int("queriedUserId", call.Player.Id)) ?? throw Refusal.NoProfile();
        var life = Villager.Find(person.Id) is { } villager ? VillagerLife.Of(villager, clock.Seconds) : null;
        var profile = new JsonObject
        {
            ["user"] = new JsonObject
            {
                ["userId"] = person.Id,
                ["nickname"] = person.Name,
                ["level"] = person.Level,
                ["chips"] = person.Chips,
                ["avatar"] = person.Picture,
                ["looks"] = new JsonObject { ["avatarId"] = person.Avatar, ["ringId"] = -1, ["tokenId"] = -1 },
                ["createdAt"] = life?.Since ?? accounts.Get(person.Id).CreatedAt,
                ["teamId"] = -1,
            },
            ["inventory"] = new JsonArray(),
            ["pokerStatistics"] = life is null ? NumbersOf(person.Id) : NumbersOf(life),
            ["gameStatistics"] = new JsonObject { ["trophies"] = new JsonArray() },
        };
        features.Each(feature => feature.Describe(person.Id, profile));
        return new("GetProfile", new() { ["profile"] = profile });
    }

    private JsonObject NumbersOf(int player)
    {
        var numbers = statistics.ToJson(player);
        numbers["totalSitAndGoWon"] = numbers["sitngowon"]?.DeepClone();
        return numbers;
    }

    private static JsonObject NumbersOf(VillagerLife life) => new()
    {
        ["totalHandsPlayed"] = life.Hands,
        ["winHand"] = life.HandsWon,
        ["biggestHandWon"] = life.BiggestPot,
        ["bustPlayer"] = life.Busted,
        ["bestHand"] = WinningPlayerData.HAND_NAMES[(int)life.BestHand],
        ["totalSitAndGoWon"] = 0,
    };
}
