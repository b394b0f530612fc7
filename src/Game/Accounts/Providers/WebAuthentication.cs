using Quillfern.GameBase.Core;
using Quillfern.Protocol.Accounts;

namespace Quillfern.Game.Accounts.Providers;

/// <summary>
/// Logs in a player who is already logged in on the web page that contains the game. The page passes its data in separate calls.
/// </summary>
public sealed class WebAuthentication : Singleton<WebAuthentication>
{
    private string m_ExtraData = "";
    private string m_ProviderToken = "";
    private string m_FriendIds = "";
    private string m_UserToken = "";
    private TaskCompletionSource<ProviderProof>? m_Running;

    /// <summary>Asks the page for its data.</summary>
    public Task<ProviderProof> Authenticate(Action sendSessionInfo)
    {
        var asked = m_Running = new();
        sendSessionInfo();
        return asked.Task;
    }

    public void SetExtraData(string text) => m_ExtraData = text;
    public void SetProviderToken(string token) => m_ProviderToken = token;

    /// <summary>Sets the ids of friends, separated by commas.</summary>
    public void SetFriendIds(string ids) => m_FriendIds = ids;

    /// <summary>
    /// Sets the token of the social network. If there is one, the player's friends are requested from the network instead of the page.
    /// </summary>
    public void SetFbUserToken(string token) => m_UserToken = token;

    /// <summary>Called by the page when it has passed all data.</summary>
    public async void StartLoginFromExternalJavascript()
    {
        if (m_Running is not { } asked) return;
        m_Running = null;
        IReadOnlyList<ProviderFriend>? friends = m_UserToken.Length > 0 ? await FacebookManager.Instance.GetFacebookFriendsList()
            : m_FriendIds.Length > 0 ? [.. m_FriendIds.Split(',').Select(static id => new ProviderFriend { Id = id })] : null;
        asked.TrySetResult(new(LoginProvider.Web, ProviderNames.WEB, m_ProviderToken, m_UserToken.Length > 0 ? "" : m_ExtraData, friends));
    }
}
