using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Storage;
using Quillfern.Protocol.Accounts;

namespace Quillfern.Game.Accounts.Providers;

public enum AppleCredentialState
{
    Authorized,
    Revoked,
    NotFound,
    Transferred,
}

/// <param name="IdentityToken">Only set at the first log-in.</param>
public sealed record AppleCredential(string UserId, string? IdentityToken = null, string? FullName = null);

/// <summary>The log-in of the operating system. A call that fails throws.</summary>
public interface IAppleSignIn
{
    /// <summary>Asks the player to log in.</summary>
    Task<AppleCredential> SignIn();

    /// <summary>
    /// Logs in without asking, if the system remembers the player. Returns null if the system only offers a stored password.
    /// </summary>
    Task<AppleCredential?> QuickLogin();
    Task<AppleCredentialState> GetCredentialState(string userId);
}

/// <summary>Logs in with the account of the operating system.</summary>
public sealed class AppleAuthentication : Singleton<AppleAuthentication>
{
    private const string APPLE_USERID_SAVE_KEY = "AppleUserId";

    /// <summary>The system's log-in; null on systems that have none.</summary>
    public IAppleSignIn? System { get; set; }

    /// <summary>Stored like a password, since this id is enough to log in.</summary>
    private static ProtectedStorage Storage => new(Stage.Current.Host.DataFolder, APPLE_USERID_SAVE_KEY);

    /// <summary>Logs in after a press on the button. Null if that fails.</summary>
    public Task<ProviderProof?> Register() => Try(async system => Prove(await system.SignIn()));

    /// <summary>Logs in at the start, if the player has used this provider before. Null if that fails.</summary>
    public Task<ProviderProof?> Login() => Try(async system =>
    {
        var id = Storage.Load();
        if (id.Length == 0) return await system.QuickLogin() is { } credential ? Prove(credential) : null;
        if (await system.GetCredentialState(id) == AppleCredentialState.Authorized) return new(LoginProvider.Apple, ProviderNames.APPLE, id);
        Storage.Delete();
        return null;
    });

    private async Task<ProviderProof?> Try(Func<IAppleSignIn, Task<ProviderProof?>> work)
    {
        if (System is null) return null;
        try
        {
            return await work(System);
        }
        catch (Exception fault)
        {
            Log.Warning($"The system's sign-in has failed: {fault.Message}");
            return null;
        }
    }

    private static ProviderProof? Prove(AppleCredential credential)
    {
        Storage.Save(credential.UserId);
        var name = credential.FullName?.Replace(" ", "", StringComparison.Ordinal);
        var extra = string.IsNullOrEmpty(credential.IdentityToken)
            ? "" : string.IsNullOrEmpty(name) ? credential.IdentityToken : $"{credential.IdentityToken}|{name}";
        return new(LoginProvider.Apple, ProviderNames.APPLE, credential.UserId, extra);
    }
}
