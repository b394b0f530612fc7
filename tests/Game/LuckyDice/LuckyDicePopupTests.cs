using Quillfern.Game.Core.Player;
using Quillfern.Game.LuckyDice;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;
using Quillfern.Protocol.LuckyDice;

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

    [Fact]
    public void A_line_that_is_cut_in_mid_throw_costs_and_pays_once()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":2}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        var dice = LuckyDiceManager.Instance;
        Until(() => dice.Config is not null, "the rules", 60);
        var before = Wallet.Instance.Chips;
        // Free chips would be laid first.
        dice.Config!.userFreeRollCooldown = long.MaxValue;
        Next("[2,2,5]");
        Click("SideGamesButton");
        Click("SideGame_dice/cup");
        Wait(1);
        Click("Stake1000");
        Click("DiceArea2");
        Server.Switch($$"""{"switch":"hold","command":"{{LuckyDiceCommands.ROLLED}}"}""");
        Click("DicePlay");
        Wait(0.5f);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Server.Switch($$"""{"switch":"release","command":"{{LuckyDiceCommands.ROLLED}}"}""");
        Until(() => Wallet.Instance.Chips != before, "the bank over the next line", 60);
        Wait(5);
        Assert.Equal((before + 3_000, before + 3_000), (Wallet.Instance.Chips, Wallet.Instance.ShownChips));

        // The game goes on as if nothing had been. With the rules came free chips again, and took the bet away.
        dice.Config!.userFreeRollCooldown = long.MaxValue;
        Until(() => Reachable("Stake1000") is not null, "the stakes", 20);
        Next("[0,0,5]");
        Click("Stake1000");
        Click("DiceArea2");
        Click("DicePlay");
        Until(() => Wallet.Instance.ShownChips == before + 2_000, "the next throw", 60);
    }

    private void Next(string rolls) => Server.Switch($$"""{"switch":"luckyDice","userId":{{User.UserID}},"rolls":{{rolls}}}""");
}
