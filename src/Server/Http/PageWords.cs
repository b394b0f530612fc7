using Quillfern.Protocol.Http;
using Quillfern.Server.Core;

namespace Quillfern.Server.Http;

/// <summary>The texts of web pages in one language.</summary>
public sealed class PageWords
{
    /// <summary>The end of the web addresses that clients are given. Clients replace the placeholder by the player's language.</summary>
    public const string FOR_GAMES = "lang={[LANGUAGE]}";

    private static readonly LocalisationTable m_Texts = LocalisationTable.Read(TextTables.Join(typeof(PageWords).Assembly));
    private readonly Language m_Language;

    private PageWords(Language language) => m_Language = language;

    public string Code => m_Language.Code;

    public string this[string key] => m_Texts.Find(key, m_Language.Name) ?? throw new ArgumentException($"There is no text {key}.");

    public static PageWords In(string code) => new(Language.All.FirstOrDefault(language => language.Code == code) ?? Language.All[0]);

    /// <summary>
    /// Returns a text with the date and time of a moment, as this computer's clock shows it. The server has no cultures, so the names of the
    /// months are texts, too.
    /// </summary>
    /// <param name="time">In server seconds.</param>
    public string WithTime(string key, long time)
    {
        // .NET remembers the time zone, but the player may have travelled since the server's start.
        TimeZoneInfo.ClearCachedData();
        var local = DateTimeOffset.FromUnixTimeSeconds(time).ToLocalTime();
        var date = this["PAGE_DATE"]
            .Replace("{[DAY]}", local.Day == 1 ? this["PAGE_FIRST_DAY"] : $"{local.Day}", StringComparison.Ordinal)
            .Replace("{[MONTH]}", this["PAGE_MONTHS"].Split(' ')[local.Month - 1], StringComparison.Ordinal)
            .Replace("{[YEAR]}", $"{local.Year}", StringComparison.Ordinal);
        return this[key].Replace("{[DATE]}", date, StringComparison.Ordinal).Replace("{[TIME]}", $"{local:HH:mm}", StringComparison.Ordinal);
    }

    /// <summary>
    /// Creates a page in the style of all pages. <paramref name="content"/> is HTML, so text from players has to be encoded in it.
    /// </summary>
    public PageAnswer Page(string title, string content) => new($$"""
        <!DOCTYPE html>
        <html lang="{{Code}}">
        <meta charset="utf-8">
        <title>Quillfern – {{this[title]}}</title>
        <style>body { max-width: 40em; margin: 3em auto; padding: 0 1em; font: 1.1em/1.6 Georgia, serif; color: #33271c; background: #fdf7ec; }
        button, input { font: inherit; padding: .4em .8em; margin: .3em 0; } label { display: block; }</style>
        <h1>{{this[title]}}</h1>
        {{content}}
        </html>
        """);
}

/// <summary>
/// A page with a fixed text. <paramref name="title"/> and <paramref name="text"/> are keys of localised texts. The text is HTML.
/// </summary>
public sealed class PlainPage(string path, string title, string text) : IPage
{
    public static IReadOnlyList<PlainPage> All { get; } =
    [
        new("/terms.html", "PAGE_TERMS", "PAGE_TERMS_TEXT"),
        new("/privacy.html", "PAGE_PRIVACY", "PAGE_PRIVACY_TEXT"),
        new("/rules.html", "PAGE_RULES", "PAGE_RULES_TEXT"),
        new("/help.html", "PAGE_HELP", "PAGE_HELP_TEXT"),
        new("/withdraw.html", "PAGE_WITHDRAW", "PAGE_WITHDRAW_TEXT"),
        new("/trademarks.html", "PAGE_TRADEMARKS", "PAGE_TRADEMARKS_TEXT"),
        new("/manias.html", "PAGE_MANIAS", "PAGE_MANIAS_TEXT"),
        new("/hunts.html", "PAGE_HUNTS", "PAGE_HUNTS_TEXT"),
        new("/deals.html", "PAGE_DEALS", "PAGE_DEALS_TEXT"),
        new("/train.html", "GIFT_TRAIN", "PAGE_TRAIN_TEXT"),
        new("/games.html", "PAGE_GAMES", "PAGE_GAMES_TEXT"),
        new("/clubs.html", "CLUBS", "PAGE_CLUBS_TEXT"),
        new("/calendar.html", "GIFT_CALENDAR", "PAGE_CALENDAR_TEXT"),
    ];

    public string Path => path;

    public Task<PageAnswer> Answer(GameLoop loop, PageCall call) => Task.FromResult(call.Words.Page(title, call.Words[text]));
}
