using System.Text.Json.Nodes;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Http;

namespace Quillfern.Server.Http;

/// <summary>Answers clients with the settings that they need before anything else.</summary>
/// <param name="pages">Returns the address of the web pages, which is known only once the server listens.</param>
/// <param name="mostTables">How many tables of one game a player may sit at.</param>
public sealed class ConfigCommand(string address, Func<string> pages, int textsVersion, int mostTables, FeatureSet features)
{
    /// <summary>The names by which clients ask for help, each with the number of an article and its page.</summary>
    private static readonly (string Id, int Article, string Page)[] m_Help =
    [
        ("faq", 1, "help"), ("withdraw_from_purchase", 2, "withdraw"), ("trademarks", 3, "trademarks"), ("mania_missions", 4, "manias"),
            ("mansion_hunt_faq", 5, "hunts"),
        ("limited_offers_faq", 6, "deals"), ("buy_one_or_all_faq", 6, "deals"),
        ("limited_offers_rewards_faq", 6, "deals"), ("buy_one_or_all_rewards_faq", 6, "deals"), ("rolling_offer_rewards_faq", 7, "train"),
        ("rolling_offers_faq", 7, "train"), ("daily_wheel_faq", 8, "games"), ("spinning_wheel_faq", 8, "games"), ("scratch_cards_faq", 8, "games"),
        ("tower_of_chance_faq", 8, "games"), ("lucky_dice_faq", 8, "games"), ("community_faq", 9, "clubs"), ("calendar_faq", 10, "calendar"),
    ];

    public void AddTo(Commands commands) => commands[new GetConfig().Path] = new(_ => Config(), IsOpen: true);

    private Result Config()
    {
        var config = Result.Of(new GameConfiguration
        {
            TextVersion = textsVersion,
            TextAddress = $"{address[..^1]}{PlainFiles.TEXTS}",
            DataPairs =
            [
                new(CommonSettings.HAS_EVENTS, "true"),
                new(CommonSettings.MOST_TABLES, $"{mostTables}"),
                new(CommonSettings.TERMS, $"{pages()}terms.html?{PageWords.FOR_GAMES}"),
                new(CommonSettings.PRIVACY, $"{pages()}privacy.html?{PageWords.FOR_GAMES}"),
                new(CommonSettings.HOUSE_RULES, $"{pages()}rules.html?{PageWords.FOR_GAMES}"),
                new("URL_COMMUNITY_FAQ", $"{pages()}clubs.html?{PageWords.FOR_GAMES}"),
                new("URL_MANIA_MISSIONS_FAQ", $"{pages()}manias.html?{PageWords.FOR_GAMES}"),
                new("URL_SCRATCH_CARD_FAQ", $"{pages()}games.html?{PageWords.FOR_GAMES}"),
                new("HELPSHIFT_CONFIG", JsonText.Print(new JsonArray([.. m_Help.Select(TellHelp)]))),
            ],
        });
        var (pairs, game) = (config.Fields["dataPairList"]!.AsObject(), config.Fields["gameConfig"]!.AsObject());
        features.Each(feature => feature.Configure(pairs, game));
        return config;
    }

    private JsonObject TellHelp((string Id, int Article, string Page) help) =>
        new() { ["id"] = help.Id, ["publishId"] = help.Article, ["url"] = $"{pages()}{help.Page}.html?{PageWords.FOR_GAMES}" };
}
