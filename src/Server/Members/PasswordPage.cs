using System.Net;
using Quillfern.Protocol.Members;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Members;

/// <summary>
/// Where a new password is chosen. There is no mail here: the letter that would be sent is shown on this page, or when it will open. Only
/// browsers of this machine reach it.
/// </summary>
internal sealed class PasswordPage(EmailAccounts emails, PasswordLetters letters) : IPage
{
    public string Path => "/password.html";

    public async Task<PageAnswer> Answer(GameLoop loop, PageCall call)
    {
        var words = call.Words;
        if (!call.IsPost) return call["letter"].Length > 0 ? AskForPassword(words, call["letter"]) : AskForAddress(words);
        if (call["letter"].Length == 0)
            return EmailCredentials.IsValidEmail(call["email"]) ? await loop.Run(() => ShowLetter(words, EmailAccounts.KeyOf(call["email"]))) : AskForAddress(words);
        if (call["password"].Length < EmailCredentials.SHORTEST_PASSWORD) return AskForPassword(words, call["letter"], "PAGE_PASSWORD_SHORT");
        var letter = await loop.Run(() => letters.Open(call["letter"]));
        var hash = letter is { } opened ? emails.HashOf(opened.Address, call["password"]) : "";
        return letter is var (address, isOwners) && await loop.Run(() => emails.SetPassword(address, hash, isOwners))
            ? words.Page("PAGE_PASSWORD_HOLDS", $"<p>{words["PAGE_PASSWORD_HOLDS_TEXT"]}</p>")
            : words.Page("PAGE_LETTER_OLD", $"<p>{words["PAGE_LETTER_OLD_TEXT"]} <a href=\"/password.html?lang={words.Code}\">{words["PAGE_LETTER_ANOTHER"]}</a></p>");
    }

    private static PageAnswer AskForAddress(PageWords words) => words.Page("PAGE_PASSWORD", $"""
        <form method="post"><label>{words["PAGE_PASSWORD_ADDRESS"]}<br><input name="email" type="email" required></label><button>{words["PAGE_PASSWORD_SEND"]}</button></form>
        """);

    private static PageAnswer AskForPassword(PageWords words, string letter, string? fault = null) => words.Page("PAGE_PASSWORD", $"""
        <p>{(fault is null ? "" : words[fault])}</p>
        <form method="post" action="/password.html?lang={words.Code}"><input type="hidden" name="letter" value="{WebUtility.HtmlEncode(letter)}">
        <label>{words["PAGE_PASSWORD_NEW"]}<br><input name="password" type="password" minlength="{EmailCredentials.SHORTEST_PASSWORD}" required></label><button>{words["PAGE_PASSWORD_TAKE"]}</button></form>
        """);

    private PageAnswer ShowLetter(PageWords words, string address)
    {
        var letter = letters.Ask(address);
        if (letter.Key.Length == 0)
        {
            var opens = $"{DateTimeOffset.FromUnixTimeSeconds(letter.OpensAt).ToLocalTime():yyyy-MM-dd, HH:mm}";
            return words.Page("PAGE_LETTER", words["PAGE_LETTER_LATER"].Replace("{[TIME]}", opens, StringComparison.Ordinal));
        }
        var greeting = words["PAGE_LETTER_DEAR"].Replace("{[NAME]}", WebUtility.HtmlEncode(address), StringComparison.Ordinal);
        return words.Page("PAGE_LETTER", $"""
            <p>{words["PAGE_LETTER_TEXT"]}</p>
            <blockquote><p>{greeting}</p><p><a href="/password.html?letter={letter.Key}&amp;lang={words.Code}">{words["PAGE_LETTER_CHOOSE"]}</a></p></blockquote>
            """);
    }
}
