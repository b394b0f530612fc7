using System.Net.Mail;

namespace Quillfern.Protocol.Members;

/// <summary>An address and its password, in the one text by which an e-mail account is opened. Never part of a log.</summary>
public sealed record EmailCredentials(string Email, string Password)
{
    /// <summary>By which servers and devices know this way to log in.</summary>
    public const string PROVIDER = "lumbra";

    public const int SHORTEST_PASSWORD = 8;

    public string Token => $"{Email}:{Password}";

    /// <summary>Address and password are empty when the text is no such thing.</summary>
    public static EmailCredentials Read(string token) => token.IndexOf(':') is var end and > 0 ? new(token[..end], token[(end + 1)..]) : new("", "");

    /// <summary>One plain address: no name before it, nothing around it, and no colon, which ends it in the <see cref="Token"/>.</summary>
    public static bool IsValidEmail(string text) =>
        text.Length <= 254 && !text.Contains(':') && MailAddress.TryCreate(text, out var address) && address.Address == text;

    public override string ToString() => "an e-mail account";
}

/// <summary>Why an e-mail account can't be opened or made.</summary>
public static class EmailRefusals
{
    public const string ALREADY_USED = "emaillogin_email_already_used";
    public const string NOT_VALID = "emaillogin_email_not_valid";
    public const string PASSWORD_TOO_SHORT = "emaillogin_password_to_short";
    public const string INCORRECT = "emaillogin_incorrect_credentials";

    /// <summary>Somebody has tried passwords for this address from the same place.</summary>
    public const string TOO_MANY_TRIES = "emaillogin_too_many_tries";

    /// <summary>The password was right until another one was chosen.</summary>
    public const string CHANGED = "emaillogin_password_changed";

    /// <summary>The password was that of an account that has been deleted.</summary>
    public const string DELETED = "emaillogin_account_deleted";

    /// <summary>The guest of this device has signed the book: his purse opens by address and password only.</summary>
    public const string SIGNED = "emaillogin_guest_has_signed";
}
