using System.Text.Json.Nodes;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Http;

/// <summary>What a client must know before anything else.</summary>
/// <param name="pages">Where browsers find the pages; asked when a client asks.</param>
public sealed class ConfigCommand(string address, Func<string> pages, int textsVersion, FeatureSet features)
{
    public void AddTo(Commands commands) => commands["config/get-config"] = new(_ => new("GetConfig", Config()), IsOpen: true);

    private JsonObject Config()
    {
        var config = Core();
        features.Each(feature => feature.Configure(config["dataPairList"]!.AsObject(), config["gameConfig"]!.AsObject()));
        return config;
    }

    private JsonObject Core() => new()
    {
        ["localization"] = new JsonObject { ["version"] = textsVersion, ["url"] = $"{address[..^1]}{PlainFiles.TEXTS}" },
        ["dataPairList"] = new JsonObject
        {
            ["GAME_EVENTS_ENABLED"] = "true",
            ["MAX_TABLES_FOR_MULTITABLE"] = $"{Floor.MOST_TABLES}",
            ["ADS_SETTINGS"] = """{"AllowAds":false}""",
            ["GDPR_QUILLFERN_TERMS"] = $"{pages()}terms.html",
            ["GDPR_QUILLFERN_PRIVACY"] = $"{pages()}privacy.html",
        },
        ["gameConfig"] = new JsonObject
        {
            ["paymentBlocked"] = true,
            ["ageGateRequired"] = false,
            ["enablePlatformAgeGate"] = false,
            ["showAdsPopupOnBoot"] = false,
            ["showAdsPopupInSettings"] = false,
        },
    };
}
