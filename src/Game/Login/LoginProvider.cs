using Quillfern.Engine.Hosting;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Login.Providers;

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
public sealed record LoginProvider(LoginType Type, params string[] LastLogin)
{
    /// <summary>The key under which the device's last log-in is kept, whoever is signed in.</summary>
    private const string LAST_LOGIN = "userLastLoginSaveKey_-1";

    public static readonly LoginProvider Guest = new(LoginType.Guest, "guest");
    public static readonly LoginProvider Email = new(LoginType.Email, "lumbra");

    public static readonly LoginProvider Facebook = new(LoginType.Facebook, "facebook");
    public static readonly LoginProvider Apple = new(LoginType.Apple, "apple", "apple_sign_in");
    public static readonly LoginProvider Web = new(LoginType.Web, "autoLoginWebGL");

    private static readonly LoginProvider[] m_All =
    [
        Guest,
        Email,
        Facebook,
        Apple,
        new(LoginType.Steam, "autoLoginSteam"),
        Web,
    ];

    public bool IsAvailable => Type switch
    {
        LoginType.Guest or LoginType.Email => true,
        LoginType.Facebook => FacebookManager.Instance.Network is not null,
        LoginType.Apple => AppleAuthentication.Instance.System is not null,
        _ => false,
    };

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

    /// <summary>The next start asks who wants to play.</summary>
    public static void Clear() => SaveAndLoadProxy.Instance.Plain.Delete(LAST_LOGIN);

    /// <summary>The next start logs in the same way.</summary>
    public void Remember() => SaveAndLoadProxy.Instance.Plain.Set(LAST_LOGIN, LastLogin[0]);
}
