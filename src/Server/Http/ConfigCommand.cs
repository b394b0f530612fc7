using Quillfern.Protocol.Configuration;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Http;

/// <summary>What a client must know before anything else.</summary>
/// <param name="pages">Where browsers find the pages; asked when a client asks.</param>
public sealed class ConfigCommand(string address, Func<string> pages, int textsVersion, FeatureSet features)
{
    public void AddTo(Commands commands) => commands[new GetConfig().Path] = new(_ => Config(), IsOpen: true);

    private Result Config()
    {
        var config = Result.Of(new GameConfiguration
        {
            TextVersion = textsVersion,
            TextAddress = $"{address[..^1]}{PlainFiles.TEXTS}",
            DataPairs =
            [
                new("GAME_EVENTS_ENABLED", "true"),
                new("MAX_TABLES_FOR_MULTITABLE", $"{Floor.MOST_TABLES}"),
                new("GDPR_QUILLFERN_TERMS", $"{pages()}terms.html?{PageWords.FOR_GAMES}"),
                new("GDPR_QUILLFERN_PRIVACY", $"{pages()}privacy.html?{PageWords.FOR_GAMES}"),
                new("URL_HOUSE_RULES", $"{pages()}rules.html?{PageWords.FOR_GAMES}"),
                new("HELPSHIFT_CONFIG", $"[{Help("faq", 1, "help")},{Help("withdraw_from_purchase", 2, "withdraw")},{Help("trademarks", 3, "trademarks")},{Help("mania_missions", 4, "manias")},{Help("mansion_hunt_faq", 5, "hunts")}]"),
            ],
        });
        var (pairs, game) = (config.Fields["dataPairList"]!.AsObject(), config.Fields["gameConfig"]!.AsObject());
        features.Each(feature => feature.Configure(pairs, game));
        return config;

        string Help(string id, int article, string page) => $$"""{"id":"{{id}}","publishId":{{article}},"url":"{{pages()}}{{page}}.html?{{PageWords.FOR_GAMES}}"}""";
    }
}
