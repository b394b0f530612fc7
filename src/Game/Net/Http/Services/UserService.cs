/*
 * Builds the bodies of the player's requests and hands each to the shared
 * ExternalCommunicationManager, together with a path and, where the answer has a structure, the
 * function that reads it. The class keeps no state of its own between calls. Log-in takes language
 * and build version from their managers at the moment of the call, so the game's configuration has
 * to be there first.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Localisation;
using Quillfern.Game.Core.Player;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Net.Http.Services;

/// <summary>The calls around the player: configuration, log-in, data, friends.</summary>
public static class UserService
{
    /// <summary>The game data may be large and the line slow.</summary>
    private static readonly TimeSpan m_GameDataLimit = TimeSpan.FromSeconds(300);

    /// <summary>
    /// Looked up anew for each call, so no reference to the manager is held here.
    /// </summary>
    private static ExternalCommunicationManager Line => ExternalCommunicationManager.Instance;

    public static Task<Reply<GameConfiguration>> GetConfig() => Line.Call("v1.0/config/get-config.json", [], GameConfiguration.Read);

    /// <summary>Signs in, and makes a new account for a secret that the server doesn't know.</summary>
    public static Task<Reply<LoginReply>> DoLogin(string providerToken, string provider, string deviceId, JsonObject consent) => Line.Call(
        "v1.0/user/do-account-authentication.json",
        new JsonObject
        {
            ["providerToken"] = providerToken,
            ["provider"] = provider,
            ["deviceId"] = deviceId,
            // His days end at his own midnight.
            ["utcOffset"] = (int)TimeZoneInfo.Local.GetUtcOffset(DateTimeOffset.Now).TotalMinutes,
            ["bindAccount"] = false,
            ["pushDeviceId"] = "",
            ["extraData"] = "",
            ["gameLanguage"] = LanguageManager.Instance.CurrentLanguageCode,
            ["osVersion"] = RuntimeInformation.OSDescription,
            ["appVersion"] = GameManager.Instance.Config.BuildVersion,
            ["deviceType"] = "desktop",
            ["link"] = "",
            ["appsflyerId"] = "",
            ["sdkVersion"] = "",
            ["gdpr"] = consent,
            ["gaid"] = "",
        },
        LoginReply.Read);

    /// <summary>
    /// The device's language is the first word of the system culture's English name: "English
    /// (United States)" becomes "English". It is independent of the language asked for.
    /// </summary>
    public static Task<Reply<GameData>> GetGeneralGameData(string language) => Line.Call(
        "v1.0/config/get-game-data.json",
        new JsonObject
        {
            ["engagementVariables"] = null,
            ["language"] = language,
            ["deviceLanguage"] = CultureInfo.InstalledUICulture.EnglishName.Split(' ')[0],
        },
        GameData.Read,
        m_GameDataLimit);

    /// <summary>
    /// Consent is the whole body here, while DoLogin nests it under "gdpr". A JsonObject can have
    /// only one parent, so each log-in needs a consent object that isn't nested elsewhere.
    /// </summary>
    public static Task<Reply<string>> SetGdprSettings(JsonObject consent) => Line.Call("v1.0/user/set-gdpr.json", consent);

    /// <summary>
    /// "is var" matches whatever comes and only names the member; Has decides. Without
    /// "pokerStatistics" the reader throws instead of returning empty statistics.
    /// </summary>
    public static Task<Reply<UserStatistics>> GetProfile(long userId) => Line.Call(
        "v1.0/user/get-profile.json",
        new JsonObject { ["queriedUserId"] = userId },
        static result => result.Member("profile") is var profile && profile.Has("pokerStatistics")
            ? UserStatistics.Read(profile.Member("pokerStatistics"))
            : throw new JsonException("A profile came without its numbers."));

}
