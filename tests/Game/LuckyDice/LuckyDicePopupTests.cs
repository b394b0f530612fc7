using Quillfern.Engine.Ui;
using Quillfern.Game.Bailout;
using Quillfern.Game.FreeBonus;
using Quillfern.Game.LuckyDice;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.LuckyDice;

namespace Quillfern.Game.Tests.LuckyDice;

public sealed class LuckyDicePopupTests : GameTest
{
    [Fact, AlsoOtherServer]
    public void A_free_roll_then_a_paid_one_and_the_win_is_right_when_the_popup_is_closed_during_a_roll()
    {
        Come();
        var before = Wallet.Instance.Chips;
        Next("[1,1,0]");
        Click("SideGamesButton");
        Assert.True(Stage.Keyboard.Escape());
        Assert.Null(Reachable("SideGame_dice/cup"));
        Assert.False(PopupManager.Instance.IsAPopupOpen);
        Click("SideGamesButton");
        Click("SideGame_dice/cup");
        PutHostAway();
        Assert.Equal(200, LuckyDiceManager.Instance.GetRecommendedBet());
        for (var i = 0; i < 2; i++) Click("DiceArea1");
        Click("DicePlay");
        Assert.False(LuckyDiceManager.Instance.Game.IsBusy);
        Click("DiceArea1");
        Click("DicePlay");
        Until(() => Shows("2.4K"), "the win on its field", 60);
        Until(() => Wallet.Instance.ShownChips == before + 2_400, "the win of the free roll", 60);
        Until(() => Reachable("Stake1000") is not null, "the stakes", 20);
        Assert.Equal(1_000, LuckyDiceManager.Instance.GetRecommendedBet());

        // The new recommendation is chosen already.
        Next("[2,2,5]");
        Click("DiceArea2");
        Click("DicePlay");
        Until(() => Wallet.Instance.Chips == before + 2_400 - 1_000 + 4_000, "the answer", 30);
        Click("CloseSideGame");
        Until(() => Wallet.Instance.ShownChips == before + 5_400, "the win on the counter", 30);
        Click("SideGamesButton");
        Click("SideGame_dice/cup");
        Until(() => Shows("+4K"), "the win on its field at the next visit", 10);
    }

    /// <summary>The chips of a free roll can only be bet.</summary>
    [Fact]
    public void A_free_roll_is_offered_to_players_without_chips_but_never_as_enough()
    {
        Come();
        Until(() => ShopManager.Instance.IsShopReady, "the shelves", 20);
        // The chips from the well would be offered first.
        _ = FreeBonusManager.Instance.CollectBonus(FreeBonusChannel.Chips);
        Until(() => !FreeBonusManager.Instance.CanClaimFreeBonus(FreeBonusChannel.Chips) && !IsAsking, "the empty well", 20);
        DeleteLetters();
        Assert.True(ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.Chips, User.Chips + 100)));
        Until(() => Reachable("FreeChipsElsewhere") is not null, "the way to the dice", 10);
        Assert.Equal((true, false), (ShowsKey("FREE_ROLL"), ((Button)Reachable("FreeChipsElsewhere")!).IsArmed));
    }

    [Fact]
    public void A_broke_player_who_bets_again_is_shown_when_the_house_helps_next()
    {
        Come();
        for (var i = 0; i < 2; i++)
        {
            Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":100}""");
            StartGame();
            UntilLobby();
            PutNewsAway();
            _ = FreeCurrencyManager.Instance.ClaimBailoutChips();
            Until(() => !IsAsking, "the gift, or the refusal of a second one", 20);
            PutNewsAway();
        }
        Assert.Equal(100, Wallet.Instance.Chips);
        Until(() => LuckyDiceManager.Instance.Config is not null, "the rules", 60);
        LuckyDiceManager.Instance.Config!.userFreeRollCooldown = long.MaxValue;
        PopupManager.Instance.Show<LuckyDicePopup>();
        PutHostAway();
        Click("DiceArea2");
        Click("DicePlay");
        Until(() => PopupManager.Instance.IsPopupOpen<BailoutPopup>(), "the help and its time", 20);
        Assert.Null(Reachable("ClaimButton"));
    }

    [Fact]
    public void A_line_that_is_cut_during_a_roll_costs_and_pays_once()
    {
        Come(hasFreeRoll: false);
        var (dice, before) = (LuckyDiceManager.Instance, Wallet.Instance.Chips);
        Next("[2,2,5]");
        Click("SideGamesButton");
        Click("SideGame_dice/cup");
        PutHostAway();
        Click("Stake1000");
        Click("DiceArea2");
        Server.Switch($$"""{"switch":"hold","command":"{{LuckyDiceCommands.ROLLED}}"}""");
        Click("DicePlay");
        Until(() => Server.Ask(game => game.Purse.Of((int)User.UserID).Chips) != before, "the throw", 20);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Server.Switch($$"""{"switch":"release","command":"{{LuckyDiceCommands.ROLLED}}"}""");
        Until(() => Wallet.Instance.Chips != before, "the bank over the next line", 60);
        Until(() => dice.Game.Rolls.Count > 0, "the throw itself", 60);
        Assert.Equal([2, 2, 5], Assert.Single(dice.Game.Rolls).rolls);
        Until(() => Wallet.Instance.ShownChips == before + 3_000, "its win", 60);
        Assert.False(PopupManager.Instance.IsPopupOpen<LuckyDicePopup>());
        Until(() => Shows("The line is down."), "why the dice have closed", 10);
        PutNewsAway();
        PopupManager.Instance.Show<LuckyDicePopup>();

        // The new connection has brought the rules again, and with them a free roll. The test removes the free roll, so that the player can
        // bet.
        dice.Config!.userFreeRollCooldown = long.MaxValue;
        Until(() => Reachable("Stake1000") is not null, "the stakes", 20);
        Next("[0,0,5]");
        Click("Stake1000");
        Click("DiceArea2");
        Click("DicePlay");
        Until(() => Wallet.Instance.ShownChips == before + 2_000, "the next throw", 60);
    }

    [Fact]
    public void Free_chips_whose_throw_is_not_answered_are_never_paid_for()
    {
        Come();
        var before = Wallet.Instance.Chips;
        PopupManager.Instance.Show<LuckyDicePopup>();
        PutHostAway();
        Server.Switch($$"""{"switch":"hold","command":"{{LuckyDiceCommands.ROLLED}}"}""");
        for (var i = 0; i < 3; i++) Click("DiceArea1");
        Click("DicePlay");
        Until(static () => !LuckyDiceManager.Instance.Game.IsBusy, "the end of the wait", 120);
        Until(static () => !LuckyDiceManager.Instance.FreeRollAvailable, "the news that the free throw is gone", 20);
        // Whatever the button offers now, pressing it takes no chips.
        Until(() => Reachable("Stake200") is not null, "the stakes", 20);
        Click("DicePlay");
        Wait(1);
        Assert.False(LuckyDiceManager.Instance.Game.IsBusy);
        Assert.True(Wallet.Instance.Chips >= before);
    }

    [Fact]
    public void A_repeated_bet_gets_the_late_answer_to_the_first_roll_and_is_paid_for_once()
    {
        Come(hasFreeRoll: false);
        var (dice, before) = (LuckyDiceManager.Instance, Wallet.Instance.Chips);
        LuckyDiceBet[] bets = [new() { index = 2, chips = [new() { value = 1_000, amount = 1 }] }];
        Server.Switch($$"""{"switch":"hold","command":"{{LuckyDiceCommands.ROLLED}}"}""");
        Next("[2,2,5]");
        var late = dice.Roll(bets, isFree: false);
        Until(() => late.IsCompleted, "the end of the wait", 60);
        Assert.Null(Neighbour.Finish(() => late));
        Next("[0,1,3]");
        var next = dice.Roll(bets, isFree: false);
        Wait(1);
        Server.Switch($$"""{"switch":"release","command":"{{LuckyDiceCommands.ROLLED}}"}""");
        Until(() => next.IsCompleted, "the answer", 8);
        Assert.Equal([2, 2, 5], Neighbour.Finish(() => next)!.rolls);
        Assert.Equal(before + 3_000, Wallet.Instance.Chips);
        // The first roll is settled, so the same request now asks for a new roll.
        next = dice.Roll(bets, isFree: false);
        Until(() => next.IsCompleted, "the next answer", 8);
        Assert.Equal([0, 1, 3], Neighbour.Finish(() => next)!.rolls);
    }

    [Fact]
    public void A_series_of_dice_rolls_goes_on_while_the_window_is_closed_and_can_be_stopped_later()
    {
        Come(hasFreeRoll: false);
        var (before, game) = (Wallet.Instance.Chips, LuckyDiceManager.Instance.Game);
        PopupManager.Instance.Show<LuckyDicePopup>();
        PutHostAway();
        Click("DiceArea2");
        Click("DiceAuto");
        // Escape only closes the list.
        Key(Engine.Input.Key.Escape);
        Until(() => Stage.Root.Find("Auto5") is null, "the board without the list", 5);
        Click("DiceAuto");
        Click("Auto5");
        Until(() => game.Rolls.Count == 1, "the first roll", 30);
        Click("CloseSideGame");
        Until(() => game.Rolls.Count == 3, "two more", 60);
        PopupManager.Instance.Show<LuckyDicePopup>();
        // The window must have finished sliding in.
        Wait(1);
        Assert.Equal("200", ((Label)Stage.Root.Find("DiceBet")!).Shown);
        Click("DicePlay");
        // During the last roll, there is nothing more to stop.
        var play = (Button)Stage.Root.Find("DicePlay")!;
        Assert.Equal(("Play", false), (play.Text.ToString(), play.Interactable));
        Until(() => !game.IsBusy, "the end", 60);
        Assert.InRange(game.Rolls.Count, 3, 4);
        var won = game.Rolls.Sum(static roll => roll.winnings.Sum(static one => one.winAmount));
        Until(() => Wallet.Instance.ShownChips == before + won - 200 * game.Rolls.Count, "all that was won and lost", 30);

        // When the window is opened again, the player can roll once more with the last bet.
        Click("CloseSideGame");
        LuckyDiceManager.Instance.Config!.userFreeRollCooldown = long.MaxValue;
        PopupManager.Instance.Show<LuckyDicePopup>();
        Wait(1);
        Click("DicePlay");
        Click("DicePlay");
        Until(() => game.IsBusy, "another throw", 5);
    }

    [Fact]
    public void A_series_that_ends_without_a_connection_is_reported_while_the_window_is_closed()
    {
        Come(hasFreeRoll: false);
        var game = LuckyDiceManager.Instance.Game;
        game.Play([new() { index = 2, chips = [new() { value = 200, amount = 1 }] }], isFree: false, 5);
        Until(() => game.Rolls.Count == 1, "the first roll", 30);
        Server.Switch($$"""{"switch":"hold","command":"{{LuckyDiceCommands.ROLLED}}"}""");
        Until(() => !game.IsBusy, "the end of the wait", 120);
        Until(() => Shows("The line is down. The dice stopped."), "the letter", 10);
    }

    [Theory]
    [InlineData(LuckyDiceErrors.INVALID_BET, "INVALID_BET_LUCKY_DICE")]
    [InlineData("not_initialized", "SOMETHING_WENT_WRONG_MESSAGE")]
    public void Only_a_wrong_bet_is_blamed_for_a_refused_roll(string reason, string key)
    {
        Come(hasFreeRoll: false);
        Click("SideGamesButton");
        Click("SideGame_dice/cup");
        PutHostAway();
        LuckyDiceManager.Instance.Game.Table!.End(isFailed: true, new LuckyDiceRoll { message = reason });
        Until(() => ShowsKey(key), "why the dice didn't roll", 5);
    }

    [Fact]
    public void A_refused_bet_is_not_offered_again()
    {
        Come(hasFreeRoll: false);
        var game = LuckyDiceManager.Instance.Game;
        foreach (var chips in (int[])[1, 1_000])
        {
            game.Play([new() { index = 2, chips = [new() { value = 1_000, amount = chips }] }], isFree: false);
            Until(() => !game.IsBusy, "the answer", 30);
        }
        Assert.Single(game.Rolls);
        Assert.Equal(1, Assert.Single(Assert.Single(game.LastBets).chips).amount);
    }

    [Fact]
    public void When_the_window_is_minimised_the_throw_is_over_at_once_and_paid_once()
    {
        Come(hasFreeRoll: false);
        var before = Wallet.Instance.Chips;
        PopupManager.Instance.Show<LuckyDicePopup>();
        PutHostAway();
        Next("[2,2,5]");
        Click("Stake1000");
        Click("DiceArea2");
        Click("DicePlay");
        Until(() => LuckyDiceManager.Instance.Game.Rolls.Count == 1, "the answer", 30);
        Assert.True(LuckyDiceManager.Instance.Game.IsBusy);
        Host.IsOutOfSight = true;
        Wait(0.1f);
        Assert.False(LuckyDiceManager.Instance.Game.IsBusy);
        Host.IsOutOfSight = false;
        Until(() => Wallet.Instance.ShownChips == before + 3_000, "the win on the counter", 10);
        Wait(5);
        Assert.Equal(before + 3_000, Wallet.Instance.ShownChips);
    }

    [Fact]
    public void A_bet_is_raised_only_to_the_limit_and_the_next_chip_is_refused_with_a_message()
    {
        Come(hasFreeRoll: false);
        LuckyDiceManager.Instance.Config!.betOptions = [200, 1_000];
        PopupManager.Instance.Show<LuckyDicePopup>();
        PutHostAway();
        foreach (var stake in (int[])[200, 1_000])
        {
            Click($"Stake{stake}");
            Click("DiceArea2");
        }
        Assert.False(Shows("You can't bet more than this"));
        Click("DiceArea2");
        Assert.True(Shows("You can't bet more than this"));
        Click("DicePlay");
        var chip = Assert.Single(Assert.Single(LuckyDiceManager.Instance.Game.Bets).chips);
        Assert.Equal((1_000, 1), (chip.value, chip.amount));
        Until(() => !Shows("You can't bet more than this"), "the dice without the message", 1);
    }

    [Fact]
    public void Chips_and_the_chosen_stake_are_still_there_when_the_table_is_opened_again()
    {
        Come(hasFreeRoll: false);
        PopupManager.Instance.Show<LuckyDicePopup>();
        PutHostAway();
        Click("Stake1000");
        Click("DiceArea2");
        Click("Stake200");
        Click("CloseSideGame");
        // A mission's button opens the table again even while it is open.
        for (var i = 0; i < 2; i++)
        {
            PopupManager.Instance.Show<LuckyDicePopup>();
            Wait(1);
        }
        Click("DiceArea4");
        Click("DicePlay");
        Assert.Equal(
            "2: 1000, 4: 200", string.Join(", ", LuckyDiceManager.Instance.Game.Bets.Select(static bet => $"{bet.index}: {bet.chips.Single().value}")));
        Until(() => !LuckyDiceManager.Instance.Game.IsBusy, "the end of the throw", 30);
        Click("CloseSideGame");
        PopupManager.Instance.Show<LuckyDicePopup>();
        Assert.Empty(LuckyDiceManager.Instance.Game.Bets);
    }

    [Fact]
    public void Stakes_can_be_chosen_only_after_the_dice_have_opened_to_the_player()
    {
        Come(hasFreeRoll: false);
        var opensAt = LuckyDiceManager.Instance.Config!.startingLevel;
        LuckyDiceManager.Instance.Config.startingLevel = User.Level + 1;
        PopupManager.Instance.Show<LuckyDicePopup>();
        PutHostAway();
        Until(() => ShowsKey("LEVEL_X_REQUIRED"), "the level", 5);
        Assert.Null(Reachable("HigherStakes"));
        LuckyDiceManager.Instance.Config.startingLevel = opensAt;
        Until(() => Reachable("HigherStakes") is not null, "the stakes", 5);
    }

    [Fact]
    public void The_program_can_end_while_the_dice_are_open()
    {
        Come();
        PopupManager.Instance.Show<LuckyDicePopup>();
        Wait(1);
        // Fails the test if anything is logged as an error.
        StartGame();
    }

    [Fact]
    public void A_table_that_opens_beside_the_dice_moves_aside()
    {
        Come(hasFreeRoll: false);
        Stage.Resize(3440, 1440);
        PopupManager.Instance.Show<LuckyDicePopup>();
        PutHostAway();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(() => Stage.Root.Find<TableView>().Any(static view => view.Dealer.View.WorldPosition.X > 300), "the table at the right", 20);
    }

    /// <summary>Starts a game in whose lobby the player can roll dice.</summary>
    /// <param name="hasFreeRoll">Whether a free roll is due. Until the player has used it, they can't bet.</param>
    private void Come(bool hasFreeRoll = true)
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":2}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Until(() => LuckyDiceManager.Instance.Config is not null, "the rules", 60);
        if (!hasFreeRoll) LuckyDiceManager.Instance.Config!.userFreeRollCooldown = long.MaxValue;
    }

    /// <summary>Closes the explanations that a first visit opens.</summary>
    private void PutHostAway()
    {
        Wait(1);
        while (PopupManager.Instance.Top is TipPopup)
        {
            Key(Engine.Input.Key.Space);
            Wait(0.3f);
        }
    }

    private void Next(string rolls) => Server.Switch($$"""{"switch":"luckyDice","userId":{{User.UserID}},"rolls":{{rolls}}}""");
}
