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
        (HelpPages.ALL, 1, "help"),
        (HelpPages.WITHDRAWAL, 2, "withdraw"),
        (HelpPages.TRADEMARKS, 3, "trademarks"),
        (HelpPages.MANIAS, 4, "manias"),
        (HelpPages.HUNTS, 5, "hunts"),
        (HelpPages.LIMITED_DEALS, 6, "deals"),
        (HelpPages.BUY_ONE_OR_ALL, 6, "deals"),
        (HelpPages.LIMITED_DEAL_GOODS, 6, "deals"),
        (HelpPages.BUY_ONE_OR_ALL_GOODS, 6, "deals"),
        (HelpPages.GIFT_TRAIN_GOODS, 7, "train"),
        (HelpPages.GIFT_TRAIN, 7, "train"),
        (HelpPages.DAILY_WHEEL, 8, "games"),
        (HelpPages.TOKEN_WHEEL, 8, "games"),
        (HelpPages.SCRATCH_CARDS, 8, "games"),
        (HelpPages.TOWER, 8, "games"),
        (HelpPages.LUCKY_DICE, 8, "games"),
        (HelpPages.CLUBS, 9, "clubs"),
        (HelpPages.GIFT_CALENDAR, 10, "calendar"),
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
                new(HelpPages.CLUBS_ADDRESS, $"{pages()}clubs.html?{PageWords.FOR_GAMES}"),
                new(HelpPages.MANIAS_ADDRESS, $"{pages()}manias.html?{PageWords.FOR_GAMES}"),
                new(HelpPages.SCRATCH_CARDS_ADDRESS, $"{pages()}games.html?{PageWords.FOR_GAMES}"),
                new(HelpshiftPage.KEY, JsonText.Print(new JsonArray([.. m_Help.Select(TellHelp)]))),
            ],
        });
        var (pairs, game) = (config.Fields[GameConfiguration.PAIRS]!.AsObject(), config.Fields[GameConfiguration.GAME]!.AsObject());
        features.Each(feature => feature.Configure(pairs, game));
        return config;
    }

    private JsonObject TellHelp((string Id, int Article, string Page) help) =>
        new HelpshiftPage { Id = help.Id, PublishId = help.Article, Url = $"{pages()}{help.Page}.html?{PageWords.FOR_GAMES}" }.ToJson();
}
