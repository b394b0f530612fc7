namespace Quillfern.Game.Login;

/// <summary>The log-in as it goes from the buttons to the server and back, whichever way the player chooses.</summary>
public static class AuthenticationEvents
{
    public static Action? OnPlayAsGuestSelected;

    public static Action? OnFacebookLoginSelected;
    public static Action? OnAppleLoginSelected;

    /// <summary>He wants to be known by his address: at once when this device remembers him, else he is asked.</summary>
    public static Action? OnEmailLoginSelected;

    /// <summary>The address and the password that he has written.</summary>
    public static Action<string, string>? OnUserEmailLogin;

    /// <inheritdoc cref="OnUserEmailLogin"/>
    public static Action<string, string>? OnUserEmailRegister;

    /// <summary>What opens an e-mail account is ready, and nobody is signed in.</summary>
    public static Action<string>? OnUserEmailLoginProviderTokenResponse;

    public static Action? OnUserLoginSuccessful;

    /// <summary>With the reason: a word of the server, or a sentence.</summary>
    public static Action<string>? OnUserLoginFailed;

    /// <inheritdoc cref="OnUserLoginFailed"/>
    public static Action<string>? OnUserRegisterFailed;

    /// <inheritdoc cref="OnUserLoginFailed"/>
    public static Action<string>? OnCredentialValidationFailed;

    /// <summary>The player is in.</summary>
    public static Action? LogInComplete;
}
