using System.Net;
using Quillfern.Protocol.Members;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Members;

/// <summary>
/// The page where players choose a new password: by entering the old password, or by letter. The server sends no mail, so the page itself
/// shows the letter, or says when it will open. Only browsers on this machine reach the page.
/// </summary>
internal sealed class PasswordPage(EmailAccounts emails, PasswordLetters letters) : IPage
{
    public string Path => "/password.html";

    public async Task<PageAnswer> Answer(GameLoop loop, PageCall call)
    {
        var words = call.Words;
        if (!call.IsPost) return call["letter"].Length > 0 ? AskForPassword(words, call["letter"]) : AskForAddress(words);
        if (call["old"].Length > 0) return await Exchange(loop, call);
        if (call["letter"].Length == 0)
            return EmailCredentials.IsValidEmail(call["email"])
                ? await loop.Run(() => ShowLetter(words, EmailAccounts.KeyOf(call["email"]))) : AskForAddress(words);
        if (call["password"].Length < EmailCredentials.SHORTEST_PASSWORD) return AskForPassword(words, call["letter"], "PAGE_PASSWORD_SHORT");
        var address = await loop.Run(() => letters.Open(call["letter"]));
        var hash = address is null ? "" : emails.HashOf(address, call["password"]);
        return address is not null && await loop.Run(() => emails.Reset(address, hash))
            ? SayItHolds(words, await loop.Run(() => TellOfOld(words, address)))
            : words.Page(
                "PAGE_LETTER_OLD", $"<p>{words["PAGE_LETTER_OLD_TEXT"]} <a href=\"/password.html?lang={words.Code}\">{words["PAGE_LETTER_ANOTHER"]}</a></p>");
    }

    /// <summary>
    /// Replaces the password of a player who knows it. If the player enters an old password that was replaced by letter, that password is
    /// made valid again first. Open letters for the address are withdrawn.
    /// </summary>
    private async Task<PageAnswer> Exchange(GameLoop loop, PageCall call)
    {
        var words = call.Words;
        if (call["password"].Length < EmailCredentials.SHORTEST_PASSWORD) return AskForAddress(words, call["email"], "PAGE_PASSWORD_SHORT");
        var proof = await emails.Prove(loop, new EmailCredentials(call["email"], call["old"]).Token, Path, isExchanged: true);
        if (proof.Refusal.Length > 0 && !proof.IsReplaced)
            return AskForAddress(words, call["email"], proof.Refusal == EmailRefusals.TOO_MANY_TRIES ? "PAGE_PASSWORD_TRIES" : "EMAIL_INCORRECT_CREDENTIALS");
        var hash = emails.HashOf(proof.Address, call["password"]);
        await loop.Run(() =>
        {
            emails.Exchange(proof, hash);
            letters.Withdraw(proof.Address);
        });
        return SayItHolds(words);
    }

    private static PageAnswer SayItHolds(PageWords words, string more = "") =>
        words.Page("PAGE_PASSWORD_HOLDS", $"<p>{words["PAGE_PASSWORD_HOLDS_TEXT"]}</p>{more}");

    /// <summary>
    /// Tells the player until when the password that was just replaced can be made valid again, and adds a form with which they can end
    /// this earlier.
    /// </summary>
    private string TellOfOld(PageWords words, string address) =>
        words.WithTime("PAGE_PASSWORD_RECLAIMS", emails.ReclaimableUntil(address)) + ExchangeForm(words, address);

    private static PageAnswer AskForAddress(PageWords words, string address = "", string? fault = null) => words.Page("PAGE_PASSWORD", $"""
        <h2>{words["FORGOT_PASSWORD"]}</h2>
        <form method="post"><label>{words["PAGE_PASSWORD_ADDRESS"]}<br><input name="email" type="email" required></label>
        <button>{words["PAGE_PASSWORD_SEND"]}</button></form>
        <h2>{words["PAGE_PASSWORD_KNOWN"]}</h2>
        <p>{(fault is null ? "" : words[fault])}</p>
        {ExchangeForm(words, address)}
        """);

    private static string ExchangeForm(PageWords words, string address) => $"""
        <form method="post" action="/password.html?lang={words.Code}">
        <label>{words["PAGE_PASSWORD_ADDRESS"]}<br><input name="email" type="email" value="{WebUtility.HtmlEncode(address)}" required></label>
        <label>{words["OLD_PASSWORD"]}<br><input name="old" type="password" required></label>
        <label>{words["PAGE_PASSWORD_NEW"]}<br><input name="password" type="password" minlength="{EmailCredentials.SHORTEST_PASSWORD}" required></label>
        <button>{words["PAGE_PASSWORD_TAKE"]}</button></form>
        """;

    private static PageAnswer AskForPassword(PageWords words, string letter, string? fault = null) => words.Page("PAGE_PASSWORD", $"""
        <p>{(fault is null ? "" : words[fault])}</p>
        <form method="post" action="/password.html?lang={words.Code}"><input type="hidden" name="letter" value="{WebUtility.HtmlEncode(letter)}">
        <label>{words["PAGE_PASSWORD_NEW"]}<br><input name="password" type="password" minlength="{EmailCredentials.SHORTEST_PASSWORD}" required></label>
        <button>{words["PAGE_PASSWORD_TAKE"]}</button></form>
        """);

    private PageAnswer ShowLetter(PageWords words, string address)
    {
        var letter = letters.Ask(address);
        if (letter.Key.Length == 0) return words.Page("PAGE_LETTER", words.WithTime("PAGE_LETTER_LATER", letter.OpensAt));
        var greeting = words["PAGE_LETTER_DEAR"].Replace("{[NAME]}", WebUtility.HtmlEncode(address), StringComparison.Ordinal);
        return words.Page("PAGE_LETTER", $"""
            <p>{words["PAGE_LETTER_TEXT"]}</p>
            <blockquote><p>{greeting}</p>
            <p><a href="/password.html?letter={letter.Key}&amp;lang={words.Code}">{words["PAGE_LETTER_CHOOSE"]}</a></p></blockquote>
            """);
    }
}
