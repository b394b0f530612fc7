using System.Net;
using Quillfern.Protocol.Members;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Members;

/// <summary>
/// Where a new password is chosen. There is no mail here: the letter that would be sent is shown on this page. Only browsers of this machine
/// reach it, and each letter opens once, for an hour.
/// </summary>
internal sealed class PasswordPage(Services services, EmailAccounts emails) : IPage
{
    private const int SECONDS_VALID = 60 * 60;

    private readonly Dictionary<string, (string Address, long WrittenAt)> m_Letters = [];

    public string Path => "/password.html";

    public async Task<PageAnswer> Answer(GameLoop loop, PageCall call)
    {
        var words = call.Words;
        if (!call.IsPost) return call["letter"].Length > 0 ? AskForPassword(words, call["letter"]) : AskForAddress(words);
        if (call["letter"].Length == 0) return await loop.Run(() => WriteLetter(words, EmailAccounts.KeyOf(call["email"])));
        if (call["password"].Length < EmailCredentials.SHORTEST_PASSWORD) return AskForPassword(words, call["letter"], "PAGE_PASSWORD_SHORT");
        var address = await loop.Run(() => Open(call["letter"]));
        if (address is null)
            return words.Page(
                "PAGE_LETTER_OLD",
                $"<p>{words["PAGE_LETTER_OLD_TEXT"]} <a href=\"/password.html?lang={words.Code}\">{words["PAGE_LETTER_ANOTHER"]}</a></p>");
        var hash = emails.HashOf(address, call["password"]);
        await loop.Run(() => emails.SetPassword(address, hash));
        return words.Page("PAGE_PASSWORD_HOLDS", $"<p>{words["PAGE_PASSWORD_HOLDS_TEXT"]}</p>");
    }

    private static PageAnswer AskForAddress(PageWords words) => words.Page("PAGE_PASSWORD", $"""
        <form method="post"><label>{words["PAGE_PASSWORD_ADDRESS"]}<br><input name="email" type="email" required></label><button>{words["PAGE_PASSWORD_SEND"]}</button></form>
        """);

    private static PageAnswer AskForPassword(PageWords words, string letter, string? fault = null) => words.Page("PAGE_PASSWORD", $"""
        <p>{(fault is null ? "" : words[fault])}</p>
        <form method="post" action="/password.html?lang={words.Code}"><input type="hidden" name="letter" value="{WebUtility.HtmlEncode(letter)}">
        <label>{words["PAGE_PASSWORD_NEW"]}<br><input name="password" type="password" minlength="{EmailCredentials.SHORTEST_PASSWORD}" required></label><button>{words["PAGE_PASSWORD_TAKE"]}</button></form>
        """);

    private PageAnswer WriteLetter(PageWords words, string address)
    {
        var letter = Secret.Create();
        foreach (var (old, (_, writtenAt)) in m_Letters.ToArray())
            if (IsOver(writtenAt)) m_Letters.Remove(old);
        if (emails.IsKnown(address)) m_Letters[letter] = (address, services.Clock.Seconds);
        var greeting = words["PAGE_LETTER_DEAR"].Replace("{[NAME]}", WebUtility.HtmlEncode(address), StringComparison.Ordinal);
        return words.Page("PAGE_LETTER", $"""
            <p>{words["PAGE_LETTER_TEXT"]}</p>
            <blockquote><p>{greeting}</p><p><a href="/password.html?letter={letter}&amp;lang={words.Code}">{words["PAGE_LETTER_CHOOSE"]}</a></p></blockquote>
            """);
    }

    /// <summary>Whose letter it is; null when it doesn't open any more.</summary>
    private string? Open(string letter) => m_Letters.Remove(letter, out var found) && !IsOver(found.WrittenAt) ? found.Address : null;

    private bool IsOver(long writtenAt) => services.Clock.Due(writtenAt, SECONDS_VALID) <= services.Clock.Seconds;
}
