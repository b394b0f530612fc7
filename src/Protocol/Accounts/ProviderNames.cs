namespace Quillfern.Protocol.Accounts;

/// <summary>The names of services by which players can log in. See also <see cref="Members.EmailCredentials.PROVIDER"/>.</summary>
public static class ProviderNames
{
    public const string FACEBOOK = "facebook";
    public const string APPLE = "apple_sign_in";
    public const string STEAM = "steam";

    /// <summary>The web page that contains the game.</summary>
    public const string WEB = "standalone";
}
