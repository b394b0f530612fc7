using Quillfern.Engine.Hosting;
using Quillfern.Game.Accounts.Providers;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.Game.Accounts;

/// <summary>
/// A way to prove the player's identity. <paramref name="LastLogin"/> are the names under which this device may have saved it as the last
/// log-in; the first one is used now. If a provider's service is missing in this build, no screen offers it.
/// </summary>
public sealed record LoginProvider(LoginType Type, params string[] LastLogin)
{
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

    /// <summary>The provider of this device's last log-in. Null if there was none, or if it isn't available any more.</summary>
    public static LoginProvider? Last
    {
        get
        {
            var last = Session.LastLogin;
            var provider = Array.Find(m_All, provider => provider.LastLogin.Contains(last));
            if (last.Length > 0 && provider is not { IsAvailable: true }) Log.Warning($"The last log-in was by {last}, which isn't available here.");
            return provider is { IsAvailable: true } ? provider : null;
        }
    }

    /// <summary>Saves this provider, so that the next start uses it.</summary>
    public void Remember() => Session.LastLogin = LastLogin[0];
}
