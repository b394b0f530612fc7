namespace Quillfern.Game.Login;

public enum LoginType
{
    Email,
    Guest,
    Facebook,
    Apple,
    Steam,
    Web,
}

/// <summary>
/// A way to prove who one is. <paramref name="LastLogin"/> are the words by which the device remembers it; what needs a service that this
/// build doesn't have is not available, and no screen offers it.
/// </summary>
public sealed record LoginProvider(LoginType Type, bool IsAvailable, params string[] LastLogin)
{
    public static readonly LoginProvider Guest = new(LoginType.Guest, true, "guest");

    private static readonly LoginProvider[] m_All =
    [
        Guest,
        new(LoginType.Email, false, "lumbra"),
        new(LoginType.Facebook, false, "facebook"),
        new(LoginType.Apple, false, "apple", "apple_sign_in"),
        new(LoginType.Steam, false, "autoLoginSteam"),
        new(LoginType.Web, false, "autoLoginWebGL"),
    ];

    /// <summary>Null for a word that nobody knows.</summary>
    public static LoginProvider? Of(string lastLogin) => Array.Find(m_All, provider => provider.LastLogin.Contains(lastLogin));
}
