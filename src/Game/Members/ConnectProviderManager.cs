using Quillfern.Game.Accounts;
using Quillfern.GameBase.Core;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <summary>The providers with which the current player can log in.</summary>
public sealed class ConnectProviderManager : Singleton<ConnectProviderManager>
{
    private IReadOnlyList<ConnectedProvider> m_ConnectProviders = [];

    /// <summary>Sets the providers with which the player can log in. If the server sends none, the known ones stay.</summary>
    public void InitConnectProviders(IReadOnlyList<ConnectedProvider>? providers) => m_ConnectProviders = providers ?? m_ConnectProviders;

    public bool IsProviderConnected(string provider) => m_ConnectProviders.Any(connected => connected.Name == provider);

    /// <summary>Whether the player can still connect the social network. False on systems without it.</summary>
    public bool CanConnectFacebook => LoginProvider.Facebook.IsAvailable && !IsProviderConnected(ProviderNames.FACEBOOK);

    /// <summary>
    /// The player who has just connected an account, its e-mail address, and the chips that they got for it. The address is empty for the
    /// social network. Shown in the lobby, after the game has restarted. Null if there is nothing to show.
    /// </summary>
    public (long Player, string Email, long Chips)? JustSigned { get; set; }

    /// <summary>
    /// Whether the player has neither an e-mail account nor one of the social network, so that they could lose their purse.
    /// </summary>
    public bool IsGuestAccount => !IsProviderConnected(EmailCredentials.PROVIDER) && !IsProviderConnected(ProviderNames.FACEBOOK);
}
