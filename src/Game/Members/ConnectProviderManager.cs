using Quillfern.Game.Core;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <summary>By which ways the signed-in player can log in.</summary>
public sealed class ConnectProviderManager : Singleton<ConnectProviderManager>
{
    private IReadOnlyList<ConnectedProvider> m_ConnectProviders = [];

    /// <summary>Takes the providers that the server names. A reply that names none keeps those that are known.</summary>
    public void InitConnectProviders(IReadOnlyList<ConnectedProvider>? providers) => m_ConnectProviders = providers ?? m_ConnectProviders;

    public bool IsProviderConnected(string provider) => m_ConnectProviders.Any(connected => connected.Name == provider);

    /// <summary>The address with which a guest has just signed the book, and what he got for it. He is told of it when the game has begun anew.</summary>
    public (string Email, long Chips)? JustSigned { get; set; }

    /// <summary>Only this device knows the player.</summary>
    public bool IsGuestAccount => !IsProviderConnected(EmailCredentials.PROVIDER) && !IsProviderConnected("facebook");
}
