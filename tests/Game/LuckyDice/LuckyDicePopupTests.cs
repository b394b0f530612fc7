using Quillfern.Game.Core.Player;
using Quillfern.Game.LuckyDice;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.LuckyDice;

public sealed class LuckyDicePopupTests : GameTest
{
    [Fact]
    public void A_free_roll_then_a_paid_one_and_the_win_is_right_when_the_popup_is_closed_in_mid_throw()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":2}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        var before = Wallet.Instance.Chips;
        Until(() => LuckyDiceManager.Instance.Config is not null, "the rules", 60);
        Next("[1,1,0]");
        Click("SideGamesButton");
        Assert.True(Stage.Keyboard.Escape());
        Assert.Null(Reachable("SideGame_dice/cup"));
        Assert.False(PopupManager.Instance.IsAPopupOpen);
        Click("SideGamesButton");
        Click("SideGame_dice/cup");
        // Until it has slid in.
        Wait(1);
        for (var i = 0; i < 3; i++) Click("DiceArea1");
        Click("DicePlay");
        Until(() => Wallet.Instance.ShownChips == before + 2_400, "the win of the free roll", 60);
        Until(() => Reachable("Stake1000") is not null, "the stakes", 20);

        Next("[2,2,5]");
        Click("Stake1000");
        Click("DiceArea2");
        Click("DicePlay");
        Until(() => Wallet.Instance.Chips == before + 2_400 - 1_000 + 4_000, "the answer", 30);
        Click("CloseSideGame");
        Until(() => Wallet.Instance.ShownChips == before + 5_400, "the win on the counter", 30);
    }

    private void Next(string rolls) => Server.Switch($$"""{"switch":"luckyDice","userId":{{User.UserID}},"rolls":{{rolls}}}""");
}
