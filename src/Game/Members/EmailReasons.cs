using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <summary>Why an e-mail account couldn't be opened or made, in the player's language.</summary>
public static class EmailReasons
{
    /// <summary>No answer at all.</summary>
    public const string NO_SERVER = "emaillogin_calling_auth_server_failed";

    /// <summary>Nothing has been written as password.</summary>
    public const string NO_PASSWORD = "emaillogin_password_missing";

    /// <summary>The refusal stands in a box of its own, and the book can only be written in again.</summary>
    public const string TOLD_ELSEWHERE = "";

    /// <summary>Why there is no result, when the server gives no reason for the book.</summary>
    public static string Of(ReplyKind kind) => kind == ReplyKind.Refused ? TOLD_ELSEWHERE : NO_SERVER;

    /// <param name="time">Server seconds, where they belong to the reason.</param>
    public static Text GetLoginErrorText(string reason, long time = 0) => reason switch
    {
        EmailRefusals.ALREADY_USED => Text.Key("EMAIL_ALREADY_USED"),
        EmailRefusals.NOT_VALID => Text.Key("EMAIL_NOT_VALID"),
        EmailRefusals.PASSWORD_TOO_SHORT => Text.Key("EMAIL_PASSWORD_TO_SHORT"),
        EmailRefusals.INCORRECT => Text.Key("EMAIL_INCORRECT_CREDENTIALS"),
        EmailRefusals.TOO_MANY_TRIES => Text.Key(
            "EMAIL_TOO_MANY_TRIES", ("TIME", Times.ShortFormatTimeMinutes(Math.Max(1, time - TimeManager.Instance.GetLongServerTimeSeconds())))),
        EmailRefusals.CHANGED => Text.Key("EMAIL_PASSWORD_CHANGED", ("DATE", DateOf(time))),
        EmailRefusals.DELETED => Text.Key("EMAIL_ACCOUNT_DELETED", ("DATE", DateOf(time))),
        NO_PASSWORD => Text.Key("EMAIL_PASSWORD_MISSING"),
        NO_SERVER => Text.Key("EMAIL_CALLING_AUTH_SERVER_FAILED"),
        _ => reason,
    };

    public static Text DateOf(long time) => Times.Date(DateTimeOffset.FromUnixTimeSeconds(time).LocalDateTime);

    /// <summary>Whether the reason is about the address; everything else stands under the password.</summary>
    public static bool IsOfAddress(string reason) => reason is EmailRefusals.ALREADY_USED or EmailRefusals.NOT_VALID;
}
