using Quillfern.Game.Accounts.Providers;
using Quillfern.Game.Items;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Accounts;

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

    [Fact]
    public void Players_can_use_their_photo_from_the_network_as_portrait()
    {
        using var web = new FileServer();
        web.Files["me.png"] = [0x89, .. "PNG\r\n\x1a\n"u8, 0, 0, 0, 13, .. "IHDR"u8, 0, 0, 0, 90, 0, 0, 0, 90];
        var photo = web.Address + "me.png";
        Server.Switch($$"""
            {"switch":"answer","path":"config/get-game-data",
             "set":{"/availablePlatformAvatars":[{"platform":1,"platformName":"facebook","url":"{{photo}}","isEquipped":false}]} }
            """);
        Server.Switch("""{"switch":"answer","path":"user/select-avatar","set":{"/success":true,"/type":1,"/itemId":-1}}""");
        StartGame();
        SignIn();
        Assert.NotEqual(photo, User.Avatar);
        PopupManager.Instance.Show<AvatarSelectorPopup>();
        Click("facebook");
        Click("SelectButton");
        Until(() => Stage.Root.Find<Portrait>().Any(portrait => portrait.IsActiveInTree && portrait.Picture?.Name == photo), "the photo in the lobby", 20);
        Assert.Equal(photo, User.Avatar);
    }
}
