using System.Net.Mail;

namespace Quillfern.Protocol.Members;

/// <summary>
/// An e-mail address with its password. Both are sent as one text, the <see cref="Token"/>. This text must never be logged.
/// </summary>
public sealed record EmailCredentials(string Email, string Password)
{
    /// <summary>The name of this provider, as it is sent to the server and stored on the device.</summary>
    public const string PROVIDER = "lumbra";

    public const int SHORTEST_PASSWORD = 8;
    public const int LONGEST_EMAIL = 254;

    public string Token => $"{Email}:{Password}";

    /// <summary>Splits a token into address and password. Both are empty if the text isn't a token.</summary>
    public static EmailCredentials Read(string token) => token.IndexOf(':') is var end and > 0 ? new(token[..end], token[(end + 1)..]) : new("", "");

    /// <summary>
    /// Whether the text is only an e-mail address, without a name or other text around it. Colons are forbidden, since a colon ends the
    /// address in the <see cref="Token"/>.
    /// </summary>
    public static bool IsValidEmail(string text) =>
        text.Length <= LONGEST_EMAIL && !text.Contains(':') && MailAddress.TryCreate(text, out var address) && address.Address == text;

    public override string ToString() => "an e-mail account";
}

/// <summary>Reasons why the server doesn't make an e-mail account, or refuses a log-in.</summary>
public static class EmailRefusals
{
    public const string ALREADY_USED = "emaillogin_email_already_used";
    public const string NOT_VALID = "emaillogin_email_not_valid";
    public const string PASSWORD_TOO_SHORT = "emaillogin_password_to_short";
    public const string INCORRECT = "emaillogin_incorrect_credentials";

    /// <summary>The sender has tried too many wrong passwords for this address.</summary>
    public const string TOO_MANY_TRIES = "emaillogin_too_many_tries";

    /// <summary>The password was replaced by a new one and is no longer valid.</summary>
    public const string CHANGED = "emaillogin_password_changed";

    /// <summary>The password belonged to an account that has been deleted.</summary>
    public const string DELETED = "emaillogin_account_deleted";

    /// <summary>
    /// The guest of this device has connected an e-mail address, so the player can only log in with address and password.
    /// </summary>
    public const string SIGNED = "emaillogin_guest_has_signed";
}
