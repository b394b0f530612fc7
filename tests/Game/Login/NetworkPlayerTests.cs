using Quillfern.Game.Login.Providers;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.Login;

/// <summary>Plays on a system with a social network. The server has no service that could check the network's tokens, so it refuses them.</summary>
public sealed class NetworkPlayerTests : GameTest
{
    [Fact]
    public void Log_in_buttons_return_when_the_network_or_the_server_does_not_let_the_player_in()
    {
        var network = new ProviderTests.Network { Permissions = { ProviderTests.GRANTED }, Cancels = true };
        FacebookManager.Instance.Network = network;
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        // The network has to start first. At the second try, it answers before the press has ended.
        for (var tries = 1; tries <= 2; tries++)
        {
            Click("FacebookLoginButton");
            Until(() => network.LogIns == tries && Reachable("FacebookLoginButton") is not null, "the buttons after the player has cancelled", 20);
        }
        network.Cancels = false;
        Click("FacebookLoginButton");
        Until(static () => PopupManager.Instance.Top is not null, "the server's refusal", 20);
        PopupManager.Instance.Top!.Dismiss();
        Click("PlayAsGuestButton");
        UntilLobby();
    }
}
