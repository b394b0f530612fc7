using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Accounts;

/// <summary>Log-in, the player's own data, and the sign of life.</summary>
public sealed class AccountCommands(AccountStore accounts, Statistics statistics, PlayerDays days, Func<int, JsonArray> seatsOf, FeatureSet features)
{
    public void AddTo(Commands commands)
    {
        commands["user/get-profiles"] = new(_ => new("GetProfiles", new() { ["profiles"] = new JsonArray() }), IsOpen: true);
        commands["user/do-account-authentication"] = new(LogIn, IsOpen: true, IsLogIn: true);
        commands["user/create-lb-account"] = new(_ => null, IsOpen: true, IsLogIn: true);
        commands["user/set-gdpr"] = new(SetConsent);
        commands["config/get-game-data"] = new(GetGameData);
        commands["user/get-profile"] = new(GetProfile);
        commands["heartbeat/heartbeat"] = new(Heartbeat, IsOpen: true);
    }

    private Result LogIn(CommandCall call)
    {
        var providerToken = call.Body.Text("providerToken");
        if (providerToken.Length < Secret.LEAST_LENGTH) throw Refusal.Unreadable("The log-in has no proper secret.");
        var consent = call.Body.Has("gdpr") ? ConsentOf(call.Body.Member("gdpr")) : "";
        var (account, token, isNew) = accounts.LogIn(providerToken, consent);
        days.Begin(account.Id, call.Body.Int("utcOffset"));
        return new("DoAccountAuthentication", new()
        {
            ["userId"] = account.Id,
            ["token"] = token,
            ["isUserNew"] = isNew,
            ["needsTutorial"] = false,
            ["connectProviders"] = new JsonArray(),
        });
    }

    private Result? SetConsent(CommandCall call)
    {
        accounts.KeepConsent(call.Player.Id, ConsentOf(call.Body));
        return null;
    }

    /// <summary>Only the choices themselves, whatever else the client sends.</summary>
    private static string ConsentOf(JsonElement choices)
    {
        var known = new JsonObject();
        foreach (var name in (string[])["shownGdpr", "analytics", "personalisedAds", "remarketing", "segmentation", "newsletter", "consent"])
            known[name] = choices.Bool(name);
        return JsonText.Print(known);
    }

    private static Result Heartbeat(CommandCall call)
    {
        call.TellsBank = call.HasPlayer;
        return new("Heartbeat", []);
    }

    private Result GetProfile(CommandCall call)
    {
        var (player, numbers) = (call.Player, statistics.ToJson(call.Player.Id));
        if (call.Body.Long("queriedUserId", player.Id) != player.Id) throw Refusal.Unreadable("Only the own profile can be seen.");
        numbers["totalSitAndGoWon"] = numbers["sitngowon"]?.DeepClone();
        var profile = new JsonObject
        {
            ["user"] = new JsonObject
            {
                ["userId"] = player.Id,
                ["nickname"] = player.Nickname,
                ["level"] = player.Level,
                ["chips"] = player.Chips,
                ["createdAt"] = player.CreatedAt,
            },
            ["inventory"] = new JsonArray(),
            ["pokerStatistics"] = numbers,
            ["gameStatistics"] = new JsonObject { ["trophies"] = new JsonArray() },
            ["buddyCount"] = 0,
        };
        features.Each(feature => feature.Describe(player.Id, profile));
        return new("GetProfile", new() { ["profile"] = profile });
    }

    private Result GetGameData(CommandCall call)
    {
        call.TellsBank = true;
        var player = call.Player;
        var consent = player.Consent.Length > 0 ? JsonText.Parse(player.Consent) : default;
        var data = new JsonObject
        {
            ["user"] = new JsonObject
            {
                ["nickname"] = player.Nickname,
                ["level"] = player.Level,
                ["xp"] = player.Xp,
                ["chips"] = player.Chips,
                ["gold"] = player.Gold,
                ["isDeveloper"] = 0,
                ["createdAt"] = player.CreatedAt,
                ["teamId"] = -1,
                ["looks"] = new JsonObject { ["avatarId"] = -1, ["ringId"] = -1, ["tokenId"] = -1 },
            },
            ["gameStats"] = new JsonObject
            {
                ["achievementsCompleted"] = 0,
                ["loginCount"] = player.LoginCount,
                ["inAppPurchaseCount"] = 0,
                ["shownGDPR"] = consent.Bool("shownGdpr") ? 1 : 0,
                ["personalisedAds"] = consent.Bool("personalisedAds") ? 1 : 0,
            },
            ["pokerStats"] = statistics.ToJson(player.Id),
            ["levelList"] = Levels.ToJson(),
            ["achievementList"] = new JsonArray(),
            ["userMultiPlayerRoomInfo"] = seatsOf(player.Id),
        };
        features.Each(feature => feature.Tell(player, data));
        return new("GetGameData", data);
    }
}
