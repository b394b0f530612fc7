using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Storage;

namespace Quillfern.Game.Login.Providers;

public enum AppleCredentialState
{
    Authorized,
    Revoked,
    NotFound,
    Transferred,
}

/// <param name="IdentityToken">Comes with the first log-in only.</param>
public sealed record AppleCredential(string UserId, string? IdentityToken = null, string? FullName = null);

/// <summary>The system's own sign-in. A call that fails throws.</summary>
public interface IAppleSignIn
{
    /// <summary>Asks the player.</summary>
    Task<AppleCredential> SignIn();

    /// <summary>Without asking, when the system remembers the player. Null for a password that it offers instead.</summary>
    Task<AppleCredential?> QuickLogin();
    Task<AppleCredentialState> GetCredentialState(string userId);
}

/// <summary>Signs in by the system that the device belongs to.</summary>
public sealed class AppleAuthentication : Singleton<AppleAuthentication>
{
    private const string APPLE_USERID_SAVE_KEY = "AppleUserId";

    /// <summary>Null on every other system.</summary>
    public IAppleSignIn? System { get; set; }

    /// <summary>The server lets in whoever brings this id.</summary>
    private static ProtectedStorage Storage => new(Stage.Current.Host.DataFolder, APPLE_USERID_SAVE_KEY);

    /// <summary>The player has pressed the button. Null when nothing came of it.</summary>
    public Task<ProviderProof?> Register() => Try(async system => Prove(await system.SignIn()));

    /// <summary>At the start, for who has logged in this way before.</summary>
    public Task<ProviderProof?> Login() => Try(async system =>
    {
        var id = Storage.Load();
        if (id.Length == 0) return await system.QuickLogin() is { } credential ? Prove(credential) : null;
        if (await system.GetCredentialState(id) == AppleCredentialState.Authorized) return new(LoginProvider.Apple, "apple_sign_in", id);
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
        return new(LoginProvider.Apple, "apple_sign_in", credential.UserId, extra);
    }
}
