using System.Net.Mail;

namespace Quillfern.Protocol.Members;

/// <summary>An e-mail address with its password. Both are sent as a single text, the <see cref="Token"/>. Never logged.</summary>
public sealed record EmailCredentials(string Email, string Password)
{
    /// <summary>The name of this way to log in, for servers and devices.</summary>
    public const string PROVIDER = "lumbra";

    public const int SHORTEST_PASSWORD = 8;

    public string Token => $"{Email}:{Password}";

    /// <summary>Splits a token. Address and password are empty if the text isn't one.</summary>
    public static EmailCredentials Read(string token) => token.IndexOf(':') is var end and > 0 ? new(token[..end], token[(end + 1)..]) : new("", "");

    /// <summary>
    /// Whether the text is a plain address: no name before it, nothing around it, and no colon, which would end it in the
    /// <see cref="Token"/>.
    /// </summary>
    public static bool IsValidEmail(string text) =>
        text.Length <= 254 && !text.Contains(':') && MailAddress.TryCreate(text, out var address) && address.Address == text;

    public override string ToString() => "an e-mail account";
}

/// <summary>Reasons why an e-mail account can't be opened or made.</summary>
public static class EmailRefusals
{
    public const string ALREADY_USED = "emaillogin_email_already_used";
    public const string NOT_VALID = "emaillogin_email_not_valid";
    public const string PASSWORD_TOO_SHORT = "emaillogin_password_to_short";
    public const string INCORRECT = "emaillogin_incorrect_credentials";

    /// <summary>Somebody has tried too many wrong passwords for this address from the same place.</summary>
    public const string TOO_MANY_TRIES = "emaillogin_too_many_tries";

    /// <summary>The password was valid until it was replaced by another one.</summary>
    public const string CHANGED = "emaillogin_password_changed";

    /// <summary>The password belonged to an account that has been deleted.</summary>
    public const string DELETED = "emaillogin_account_deleted";

    /// <summary>This device's guest has connected an e-mail address, so only address and password open their purse.</summary>
    public const string SIGNED = "emaillogin_guest_has_signed";
}
