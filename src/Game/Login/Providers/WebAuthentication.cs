using Quillfern.Game.Core;
using Quillfern.Protocol.Accounts;

namespace Quillfern.Game.Login.Providers;

/// <summary>The page around a game in a browser knows who the player is, and tells it piece by piece.</summary>
public sealed class WebAuthentication : Singleton<WebAuthentication>
{
    private string m_ExtraData = "";
    private string m_ProviderToken = "";
    private string m_FriendIds = "";
    private string m_UserToken = "";
    private TaskCompletionSource<ProviderProof>? m_Running;

    /// <summary>Asks the page to tell what it knows.</summary>
    public Task<ProviderProof> Authenticate(Action sendSessionInfo)
    {
        var asked = m_Running = new();
        sendSessionInfo();
        return asked.Task;
    }

    public void SetExtraData(string text) => m_ExtraData = text;
    public void SetProviderToken(string token) => m_ProviderToken = token;

    /// <summary>With commas between them.</summary>
    public void SetFriendIds(string ids) => m_FriendIds = ids;

    /// <summary>The token of the social network, which then names the friends itself.</summary>
    public void SetFbUserToken(string token) => m_UserToken = token;

    /// <summary>The page has told everything.</summary>
    public async void StartLoginFromExternalJavascript()
    {
        if (m_Running is not { } asked) return;
        m_Running = null;
        IReadOnlyList<ProviderFriend>? friends = m_UserToken.Length > 0 ? await FacebookManager.Instance.GetFacebookFriendsList()
            : m_FriendIds.Length > 0 ? [.. m_FriendIds.Split(',').Select(static id => new ProviderFriend { Id = id })] : null;
        asked.TrySetResult(new(LoginProvider.Web, "standalone", m_ProviderToken, m_UserToken.Length > 0 ? "" : m_ExtraData, friends));
    }
}
