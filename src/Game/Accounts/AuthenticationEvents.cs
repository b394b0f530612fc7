using Quillfern.Engine;

namespace Quillfern.Game.Accounts;

/// <summary>Events of the log-in, from the player's choice to the server's answer.</summary>
public static class AuthenticationEvents
{
    public static readonly Event OnPlayAsGuestSelected = new();

    public static readonly Event OnFacebookLoginSelected = new();
    public static readonly Event OnAppleLoginSelected = new();

    /// <summary>
    /// Raised when the player wants to log in by e-mail. If this device remembers their e-mail account, the log-in starts immediately.
    /// Otherwise, a popup asks for it.
    /// </summary>
    public static readonly Event OnEmailLoginSelected = new();

    /// <summary>Raised with the e-mail address and the password that the player has entered.</summary>
    public static readonly Event<string, string> OnUserEmailLogin = new();

    /// <inheritdoc cref="OnUserEmailLogin"/>
    public static readonly Event<string, string> OnUserEmailRegister = new();

    /// <summary>
    /// Raised with the credentials of an e-mail account, before anybody is logged in. The value is true if the player has just entered
    /// them, and false if the device remembered them.
    /// </summary>
    public static readonly Event<string, bool> OnUserEmailLoginProviderTokenResponse = new();

    public static readonly Event OnUserLoginSuccessful = new();

    /// <summary>
    /// Raised with the reason, one of <see cref="Protocol.Members.EmailRefusals"/> or <see cref="Members.EmailReasons"/>. The number is the
    /// time that the text about the reason mentions, in server seconds; 0 if there is none.
    /// </summary>
    public static readonly Event<string, long> OnUserLoginFailed = new();

    /// <summary>
    /// Raised with the reason, one of <see cref="Protocol.Members.EmailRefusals"/> or <see cref="Members.EmailReasons"/>.
    /// </summary>
    public static readonly Event<string> OnUserRegisterFailed = new();

    /// <inheritdoc cref="OnUserRegisterFailed"/>
    public static readonly Event<string> OnCredentialValidationFailed = new();

    /// <summary>Raised when the player is logged in and the game begins to load.</summary>
    public static readonly Event LogInComplete = new();
}
