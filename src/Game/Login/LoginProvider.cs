using Quillfern.Engine.Hosting;
using Quillfern.Game.Core.Storage;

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
    /// <summary>That of the device, whoever is signed in.</summary>
    private const string LAST_LOGIN = "userLastLoginSaveKey_-1";

    public static readonly LoginProvider Guest = new(LoginType.Guest, true, "guest");
    public static readonly LoginProvider Email = new(LoginType.Email, true, "lumbra");

    private static readonly LoginProvider[] m_All =
    [
        Guest,
        Email,
        new(LoginType.Facebook, false, "facebook"),
        new(LoginType.Apple, false, "apple", "apple_sign_in"),
        new(LoginType.Steam, false, "autoLoginSteam"),
        new(LoginType.Web, false, "autoLoginWebGL"),
    ];

    /// <summary>How this device has logged in the last time. Null when it hasn't, or can't do so any more.</summary>
    public static LoginProvider? Last
    {
        get
        {
            var last = SaveAndLoadProxy.Instance.Plain.Get(LAST_LOGIN, "");
            var provider = Array.Find(m_All, provider => provider.LastLogin.Contains(last));
            if (last.Length > 0 && provider is not { IsAvailable: true }) Log.Warning($"The last log-in was by {last}, which isn't available here.");
            return provider is { IsAvailable: true } ? provider : null;
        }
    }

    /// <summary>The next start logs in the same way.</summary>
    public void Remember() => SaveAndLoadProxy.Instance.Plain.Set(LAST_LOGIN, LastLogin[0]);
}
