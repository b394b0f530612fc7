using Quillfern.Engine;

namespace Quillfern.Game.Login;

/// <summary>The log-in as it goes from the buttons to the server and back, whichever way the player chooses.</summary>
public static class AuthenticationEvents
{
    public static readonly Event OnPlayAsGuestSelected = new();

    public static readonly Event OnFacebookLoginSelected = new();
    public static readonly Event OnAppleLoginSelected = new();

    /// <summary>The player wants to be known by his address: at once when this device remembers him, else he is asked.</summary>
    public static readonly Event OnEmailLoginSelected = new();

    /// <summary>The address and the password that the player has written.</summary>
    public static readonly Event<string, string> OnUserEmailLogin = new();

    /// <inheritdoc cref="OnUserEmailLogin"/>
    public static readonly Event<string, string> OnUserEmailRegister = new();

    /// <summary>What opens an e-mail account is ready, and nobody is signed in. True: the player has written it, and his device hasn't remembered it.</summary>
    public static readonly Event<string, bool> OnUserEmailLoginProviderTokenResponse = new();

    public static readonly Event OnUserLoginSuccessful = new();

    /// <summary>With the reason, a word of the server or a sentence, and the server seconds that belong to it, or 0.</summary>
    public static readonly Event<string, long> OnUserLoginFailed = new();

    /// <summary>With the reason: a word of the server, or a sentence.</summary>
    public static readonly Event<string> OnUserRegisterFailed = new();

    /// <inheritdoc cref="OnUserRegisterFailed"/>
    public static readonly Event<string> OnCredentialValidationFailed = new();

    /// <summary>The player is in.</summary>
    public static readonly Event LogInComplete = new();
}
