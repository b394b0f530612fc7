using Quillfern.Game.Members;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Members;

public sealed class SigningTests : GameTest
{
    [Fact]
    public void A_player_who_signs_on_the_first_screen_gets_the_gift_after_the_welcome()
    {
        StartGame();
        Server.Switch("""{"switch":"welcome","on":true}""");
        Click("GDPR_ACCEPT_ALL");
        Assert.True(Shows("+10,000"));
        SignUp("ada@example.org", "green lanterns");
        UntilLobby();
        Assert.Equal((60_000L, 50_000L, 0L), (Wallet.Instance.Chips, User.StartChips, Wallet.Instance.ShownChips));
        for (var i = 0; i < 200 && !PopupManager.Instance.IsPopupOpen<SignedPopup>(); i++)
        {
            Wait(0.5f);
            if (Reachable("SecondButton") is not null) Click("SecondButton");
            else if (PopupManager.Instance.Top is TipPopup) Key(Engine.Input.Key.Space);
            else if (PopupManager.Instance.Top is { } top and not SignedPopup) top.Dismiss();
        }
        Click("ThankYouButton");
        Until(() => Wallet.Instance.ShownChips == 60_000, "the chips", 20);
    }
}
