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
        if (!call.IsPost) return call["letter"].Length > 0 ? AskForPassword(call["letter"], "") : AskForAddress();
        if (call["letter"].Length == 0) return await loop.Run(() => WriteLetter(EmailAccounts.KeyOf(call["email"])));
        if (call["password"].Length < EmailCredentials.SHORTEST_PASSWORD) return AskForPassword(call["letter"], "Please take at least eight letters.");
        var address = await loop.Run(() => Open(call["letter"]));
        if (address is null) return PageAnswer.Page("Too late", "<p>This letter has been used already, or is too old. <a href=\"/password.html\">Ask for a new one.</a></p>");
        var hash = emails.HashOf(address, call["password"]);
        await loop.Run(() => emails.SetPassword(address, hash));
        return PageAnswer.Page("Your new password holds", "<p>Go back to the game and log in with it.</p>");
    }

    private static PageAnswer AskForAddress() => PageAnswer.Page("A new password", """
        <form method="post"><label>Your e-mail address<br><input name="email" type="email" required></label><button>Send me a letter</button></form>
        """);

    private static PageAnswer AskForPassword(string letter, string wrong) => PageAnswer.Page("A new password", $"""
        <p>{wrong}</p>
        <form method="post" action="/password.html"><input type="hidden" name="letter" value="{WebUtility.HtmlEncode(letter)}">
        <label>Your new password<br><input name="password" type="password" minlength="{EmailCredentials.SHORTEST_PASSWORD}" required></label><button>Take it</button></form>
        """);

    private PageAnswer WriteLetter(string address)
    {
        var letter = Secret.Create();
        foreach (var (old, (_, writtenAt)) in m_Letters.ToArray())
            if (IsOver(writtenAt)) m_Letters.Remove(old);
        if (emails.IsKnown(address)) m_Letters[letter] = (address, services.Clock.Seconds);
        return PageAnswer.Page("Your letter", $"""
            <p>This game's server sends no mail. What would be in your letterbox is here:</p>
            <blockquote><p>Dear {WebUtility.HtmlEncode(address)},</p><p>you can <a href="/password.html?letter={letter}">choose a new password</a> within an hour.</p></blockquote>
            """);
    }

    /// <summary>Whose letter it is; null when it doesn't open any more.</summary>
    private string? Open(string letter) => m_Letters.Remove(letter, out var found) && !IsOver(found.WrittenAt) ? found.Address : null;

    private bool IsOver(long writtenAt) => services.Clock.Due(writtenAt, SECONDS_VALID) <= services.Clock.Seconds;
}
