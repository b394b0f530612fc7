using Quillfern.GameBase.Core;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Accounts.Providers;

/// <summary>Proves the player's identity to the server, for any provider.</summary>
public sealed record ProviderProof(
    LoginProvider Provider, string Name, string Token, string ExtraData = "", IReadOnlyList<ProviderFriend>? Friends = null, bool StartsOver = false)
{
    /// <inheritdoc cref="LogIn.IsWritten"/>
    public bool IsWritten { get; init; }

    /// <summary>The player's e-mail address; empty for other providers.</summary>
    public string Email => Provider == LoginProvider.Email ? EmailCredentials.Read(Token).Email : "";

    /// <summary>Keeps the token out of logs and messages.</summary>
    public override string ToString() => Name;
}

/// <summary>Starts the social network and logs the player in. Only one log-in runs at a time.</summary>
public sealed class FacebookAuthentication : Singleton<FacebookAuthentication>
{
    private TaskCompletionSource<ProviderProof?>? m_Running;

    /// <summary>
    /// Logs in with the social network. The task returns null if the player has cancelled the log-in, or if it has failed.
    /// </summary>
    public Task<ProviderProof?> Authenticate()
    {
        if (m_Running is not null) return m_Running.Task;
        m_Running = new();
        var asked = m_Running.Task;
        if (FacebookManager.Instance.IsReady) Login();
        else FacebookManager.Instance.Init();
        return asked;
    }

    protected override void OnCreate()
    {
        Hear(FacebookEvents.OnInitSuccessful, Login);
        Hear(FacebookEvents.OnLoginSuccessful, Finish);
        HearAny(FacebookEvents.OnLoginFailed, Fail);
    }

    protected override void OnDestroy() => End(null);

    private void Login()
    {
        if (m_Running is not null) FacebookManager.Instance.Login();
    }

    private async void Finish()
    {
        if (m_Running is null) return;
        var friends = await FacebookManager.Instance.GetFacebookFriendsList();
        End(new(LoginProvider.Facebook, ProviderNames.FACEBOOK, FacebookManager.Instance.Network?.AccessToken ?? "", Friends: friends));
    }

    private void Fail() => End(null);

    private void End(ProviderProof? proof)
    {
        var asked = m_Running;
        m_Running = null;
        asked?.TrySetResult(proof);
    }
}
