using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <summary>Explains in the player's language why an e-mail account couldn't be opened or created.</summary>
public static class EmailReasons
{
    /// <summary>The server hasn't answered.</summary>
    public const string NO_SERVER = "emaillogin_calling_auth_server_failed";

    /// <summary>The player hasn't entered a password.</summary>
    public const string NO_PASSWORD = "emaillogin_password_missing";

    /// <summary>The player has already seen the reason in another popup, so this page shows none and only accepts input again.</summary>
    public const string TOLD_ELSEWHERE = "";

    /// <summary>Returns the reason for a reply without a result, if the server hasn't given a more precise one.</summary>
    public static string Of(ReplyKind kind) => kind == ReplyKind.Refused ? TOLD_ELSEWHERE : NO_SERVER;

    /// <param name="time">The time that the text mentions, in server seconds; 0 if there is none.</param>
    public static Text GetLoginErrorText(string reason, long time = 0) => reason switch
    {
        EmailRefusals.ALREADY_USED => Text.Key("EMAIL_ALREADY_USED"),
        EmailRefusals.NOT_VALID => Text.Key("EMAIL_NOT_VALID"),
        EmailRefusals.PASSWORD_TOO_SHORT => Text.Key("EMAIL_PASSWORD_TO_SHORT"),
        EmailRefusals.INCORRECT => Text.Key("EMAIL_INCORRECT_CREDENTIALS"),
        EmailRefusals.TOO_MANY_TRIES => Text.Key(
            "EMAIL_TOO_MANY_TRIES", ("TIME", Times.ShortFormatTimeMinutes(Math.Max(1, TimeManager.Instance.SecondsUntil(time))))),
        EmailRefusals.CHANGED => Text.Key("EMAIL_PASSWORD_CHANGED", ("DATE", DateOf(time))),
        EmailRefusals.DELETED => Text.Key("EMAIL_ACCOUNT_DELETED", ("DATE", DateOf(time))),
        NO_PASSWORD => Text.Key("EMAIL_PASSWORD_MISSING"),
        NO_SERVER => Text.Key("EMAIL_CALLING_AUTH_SERVER_FAILED"),
        _ => reason,
    };

    public static Text DateOf(long time) => Times.Date(DateTimeOffset.FromUnixTimeSeconds(time).LocalDateTime);

    /// <summary>Whether the reason concerns the address. All others are shown below the password.</summary>
    public static bool IsOfAddress(string reason) => reason is EmailRefusals.ALREADY_USED or EmailRefusals.NOT_VALID;
}
