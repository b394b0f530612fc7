using System.Net;
using Quillfern.Protocol.Members;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Members;

/// <summary>
/// The page where players choose a new password: by entering the old password, or by letter. The server sends no mail, so the page itself
/// shows the letter, or says when it will open. Only browsers on this machine reach the page.
/// </summary>
internal sealed class PasswordPage(Database database, EmailAccounts emails, PasswordLetters letters) : IPage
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
        if (FaultOf(call) is { } fault) return AskForPassword(words, call["letter"], fault);
        var address = await loop.Run(() => letters.AddressOf(call["letter"]));
        var hash = address is null ? "" : emails.HashOf(address, call["password"]);
        // While the hash was calculated, the letter may have been used in another window or withdrawn.
        return address is not null && await loop.Run(() => database.Atomically(() => letters.Open(call["letter"]) && emails.Reset(address, hash)))
            ? await loop.Run(() => SayItHolds(words, address))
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
        if (FaultOf(call) is { } fault) return AskForAddress(words, call["email"], words[fault]);
        var proof = await emails.Prove(loop, new EmailCredentials(call["email"], call["old"]).Token, Path, isExchanged: true);
        if (proof.Refusal.Length > 0 && !proof.IsReplaced)
            return AskForAddress(words, call["email"], proof.Refusal switch
            {
                EmailRefusals.TOO_MANY_TRIES => words["PAGE_PASSWORD_TRIES"],
                EmailRefusals.DELETED => words.WithTime("EMAIL_ACCOUNT_DELETED", proof.Time),
                _ => words["EMAIL_INCORRECT_CREDENTIALS"],
            });
        var hash = emails.HashOf(proof.Address, call["password"]);
        return await loop.Run(() =>
        {
            database.Atomically(() =>
            {
                emails.Exchange(proof, hash);
                letters.Withdraw(proof.Address);
            });
            return SayItHolds(words, proof.Address);
        });
    }

    /// <summary>Returns the key of the text that explains why the new password can't be used; null if it can.</summary>
    private static string? FaultOf(PageCall call) =>
        call["password"].Length < EmailCredentials.SHORTEST_PASSWORD ? "PAGE_PASSWORD_SHORT"
        : call["password"] != call["again"] ? "PAGE_PASSWORD_DIFFERENT"
        : null;

    /// <summary>
    /// Confirms the new password. If an older password can still be made valid again, the page also says until when, and has a form with
    /// which the player can end this earlier.
    /// </summary>
    private PageAnswer SayItHolds(PageWords words, string address)
    {
        var until = emails.ReclaimableUntil(address);
        var more = until > 0 ? words.WithTime("PAGE_PASSWORD_RECLAIMS", until) + ExchangeForm(words, address) : "";
        return words.Page("PAGE_PASSWORD_HOLDS", $"<p>{words["PAGE_PASSWORD_HOLDS_TEXT"]}</p>{more}");
    }

    /// <param name="fault">Why the player can't exchange their password; empty if they haven't tried yet.</param>
    private static PageAnswer AskForAddress(PageWords words, string address = "", string fault = "") => words.Page("PAGE_PASSWORD", $"""
        <h2>{words["FORGOT_PASSWORD"]}</h2>
        <form method="post"><label>{words["PAGE_PASSWORD_ADDRESS"]}<br><input name="email" type="email" required></label>
        <button>{words["PAGE_PASSWORD_SEND"]}</button></form>
        <h2>{words["PAGE_PASSWORD_KNOWN"]}</h2>
        <p>{fault}</p>
        {ExchangeForm(words, address)}
        """);

    private static string ExchangeForm(PageWords words, string address) => $"""
        <form method="post" action="/password.html?lang={words.Code}">
        <label>{words["PAGE_PASSWORD_ADDRESS"]}<br><input name="email" type="email" value="{WebUtility.HtmlEncode(address)}" required></label>
        <label>{words["OLD_PASSWORD"]}<br><input name="old" type="password" required></label>
        {NewPassword(words)}
        <button>{words["PAGE_PASSWORD_TAKE"]}</button></form>
        """;

    /// <summary>Creates two fields for the new password, so that a typo in one of them is noticed.</summary>
    private static string NewPassword(PageWords words) => $"""
        <label>{words["PAGE_PASSWORD_NEW"]}<br><input name="password" type="password" minlength="{EmailCredentials.SHORTEST_PASSWORD}" required></label>
        <label>{words["PAGE_PASSWORD_AGAIN"]}<br><input name="again" type="password" minlength="{EmailCredentials.SHORTEST_PASSWORD}" required></label>
        """;

    private static PageAnswer AskForPassword(PageWords words, string letter, string? fault = null) => words.Page("PAGE_PASSWORD", $"""
        <p>{(fault is null ? "" : words[fault])}</p>
        <form method="post" action="/password.html?lang={words.Code}"><input type="hidden" name="letter" value="{WebUtility.HtmlEncode(letter)}">
        {NewPassword(words)}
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
