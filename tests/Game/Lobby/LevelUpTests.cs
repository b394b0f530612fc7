using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.LuckyDice;
using Quillfern.Game.Tower;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Server.Accounts;

namespace Quillfern.Game.Tests.Lobby;

public sealed class LevelUpTests : GameTest
{
    private const string OPEN = " unlocked!";

    /// <summary>The player goes from level 4 to 6. Level 5 pays chips, and level 6 a chest.</summary>
    [Fact]
    public void Two_levels_at_once_show_each_reward_once_and_take_nothing_off_the_counter()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":4}""");
        StartGame();
        UntilLobby();
        Wait(1);
        var (before, shown) = (Wallet.Instance.ShownChips, Wallet.Instance.ShownChips);
        Assert.Equal(4, User.Level);

        Wallet.Instance.Apply(Gain(XpBetween(4, 6)));
        Until(() =>
        {
            // Other windows that open at a start are closed first.
            if (PopupManager.Instance.Top is { } top and not LevelUpPopup) top.Dismiss();
            return Rises() && Reachable("CollectButton") is not null;
        }, "the new level", 30);
        var said = Stage.Root.Find<LevelUpPopup>().Single().Find<Label>().Select(static label => label.Shown).ToArray();
        Assert.Contains("6", said);
        Assert.Single(said, "+4,000");
        Assert.Single(said, "Lucky chest");
        Assert.Equal(before, Wallet.Instance.ShownChips);
        Click("CollectButton");
        Until(() => Rises() && Wallet.Instance.ShownChips == before + 4_000, "the chips", 30);
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.LUCKY_CHESTS) == 1, "the chest", 30);
        // If the player quit earlier, the next start would show once more what has opened.
        Until(() => ToldLevel == 6, "the end of the news", 30);
        Assert.False(PopupManager.Instance.IsPopupOpen<LevelUpPopup>());

        StartGame();
        UntilLobby();
        Assert.Equal((before + 4_000, 1), (Wallet.Instance.ShownChips, InventoryManager.Instance.GetInventoryAmount(ItemIds.LUCKY_CHESTS)));
        Assert.False(PopupManager.Instance.IsPopupOpen<LevelUpPopup>());

        bool Rises()
        {
            Assert.True(Wallet.Instance.ShownChips >= shown);
            shown = Wallet.Instance.ShownChips;
            return true;
        }
    }

    /// <summary>In the lobby, the board's button lies where the player has pressed "Collect".</summary>
    [Fact]
    public void Pressing_Collect_again_and_again_opens_nothing_and_delays_no_other_button()
    {
        StartGame();
        SignIn();
        // The next level unlocks nothing, and its chips bring no new look for the purse.
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":28,"chips":1000000}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Wallet.Instance.Apply(Gain(XpBetween(28, 29)));
        Until(() => Reachable("CollectButton") is not null, "the new level", 30);
        Wait(1);
        var place = PlaceOf("CollectButton");
        for (var i = 0; i < 5; i++)
        {
            ClickAt(place);
            Wait(0.35f);
            Assert.Null(PopupManager.Instance.Top);
        }
        Assert.True(Stage.Pointer.IsTooSoon(Stage.Screen.FromPixels(place)));
        ClickAt(PlaceOf("MenuButton"));
        Assert.IsType<HamburgerPopup>(PopupManager.Instance.Top);
    }

    /// <summary>
    /// In the first case, the hands until the next pause lead from level 4 to 7, which pays chips and a chest. In the second, the new level pays
    /// only a chest.
    /// </summary>
    [Theory]
    [InlineData(4, 155, 10_000)]
    [InlineData(5, 95, 0)]
    public void A_table_shows_what_new_levels_pay_and_the_lobby_does_not_repeat_it(int level, int experience, long chips)
    {
        SitDown(level, 0, experience);
        var before = Wallet.Instance.ShownChips;
        Click("FoldButton");
        Until(() =>
        {
            Assert.False(Shows("+0"));
            return IsChestShown() || Reachable("FoldButton") is not null;
        }, "the chest, or the next turn before it", 30);
        if (!IsChestShown())
        {
            Wait(2);
            Assert.False(IsChestShown());
            Click("FoldButton");
            Until(IsChestShown, "the chest", 30);
        }
        Assert.Equal(before + chips, Wallet.Instance.ShownChips);

        GoHome();
        Wait(2);
        Assert.False(Shows("Lucky chest"));
        Assert.Equal(1, InventoryManager.Instance.GetInventoryAmount(ItemIds.LUCKY_CHESTS));

        bool IsChestShown() =>
            Stage.Root.Find<RewardPopup>().Any(static popup => popup.Find<Image>().Any(static image => image.Picture?.Name == "items/chest_lucky_rare"));
    }

    [Fact]
    public void A_player_who_reaches_the_level_for_deluxe_dice_at_a_table_is_led_to_the_board()
    {
        SitDown(2, 239, 1);
        IsShownDeluxeDice = true;
        Click("FoldButton");
        Until(() => Shows("Level 3"), "the banner", 40);
        GoHome();
        Until(() => Reachable("TakeDiceButton") is not null, "the introduction", 30);
        Click("TakeDiceButton");
        Until(() => ShowsKey("BOARDWALK_PAID_ROLL_FREE_ITEM"), "the gift on the board", 30);
    }

    /// <summary>One hand leads from level 4 to 6, and the player leaves right after it.</summary>
    [Fact]
    public void The_lobby_celebrates_new_levels_that_the_table_has_not_shown()
    {
        SitDown(4, 0, 155);
        UserEvents.OnLevelChanged.Add(Leave);
        Until(() =>
        {
            if (Reachable("FoldButton") is not null) Click("FoldButton");
            return SceneName == SceneNames.MAIN_SCENE && Reachable("CollectButton") is not null;
        }, "the celebration", 60);
        UserEvents.OnLevelChanged.Remove(Leave);
        Assert.True(Shows("+4,000"));
        Assert.True(Shows("Lucky chest"));

        static void Leave(int level, int before) => GamesController.Instance.Active!.RequestLeave();
    }

    /// <summary>Level 4 opens a cup, a cash table and a blackjack table.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_table_shows_a_new_level_and_what_it_has_opened_and_nothing_repeats_it(bool restarts)
    {
        SitDown(3, Levels.XpNeeded(3) - 1, 1);
        List<string> opened = [];
        PopupEvents.OnPopupOpened.Add(Hear);
        Click("FoldButton");
        Until(() => PopupManager.Instance.IsPopupOpen<RewardPopup>() && Shows("Level 4"), "the banner", 30);
        // The banner comes when the experience has filled its bar, which then begins anew for the next level.
        var seat = Stage.Root.Find<PokerUserView>().Single();
        Assert.Equal(4, seat.LevelMark.Level);
        var bar = seat.Experience.Find<ProgressBar>().Single();
        Assert.InRange(bar.Find<Frame>().Last().Size.X, 0, bar.Size.X / 2);
        Until(() =>
        {
            // During the player's turn, nothing appears.
            if (Reachable("FoldButton") is not null) Click("FoldButton");
            return opened.Count == 3;
        }, "what has opened", 60);
        Assert.Equal(["COPPER ACORN", "FERNHILL GREEN", "PLUM PARLOUR"], opened.Order());
        if (restarts)
        {
            Until(() => !PopupManager.Instance.IsAPopupOpen, "the end of the last banner", 10);
            StartGame();
            Until(() => Reachable("LeaveButton") is not null, "the table", 30);
        }
        GoHome();
        Until(() => ToldLevel == 4, "the end of the news", 30);
        PopupEvents.OnPopupOpened.Remove(Hear);
        Assert.Equal(3, opened.Count);
        PutNewsAway();
        Until(() => Lies("Copper Acorn"), "the new cup's card on top", 10);

        void Hear(BasePopup popup)
        {
            if (popup is LevelUpPopup || TitleOf(popup) is not null) opened.Add(TitleOf(popup) ?? "");
        }
    }

    /// <summary>The level comes from something other than a hand, such as a mission that the player claims at the table.</summary>
    [Fact]
    public void A_level_reached_between_two_hands_is_celebrated_at_the_table_after_the_next_one()
    {
        SitDown(3, 0, 1);
        Wallet.Instance.Apply(Gain(Levels.XpNeeded(3)));
        Click("FoldButton");
        Until(() => Shows("Level 4"), "the banner", 30);
        Assert.Equal(4, Stage.Root.Find<PokerUserView>().Single().LevelMark.Level);
    }

    /// <summary>The player's last chips are the small blind, and the villager has the aces.</summary>
    [Fact]
    public void Players_who_lose_everything_buy_in_again_before_they_see_their_new_level()
    {
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0,"break":true}""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":12,"xp":{{Levels.XpNeeded(12) - 1}}}""");
        Server.Switch($$"""{"switch":"seat","userId":{{User.UserID}},"seatIndex":0}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        SitDownAt(new(table, table.MinBuyin));
        List<BasePopup?> opened = [];
        PopupEvents.OnPopupOpened.Add(opened.Add);
        var stacks = string.Join(',', Enumerable.Range(0, table.Template.SeatCount).Select(static seat => seat switch { 0 => 50, 1 => 5_000, _ => 0 }));
        Server.Switch($$"""
            {"switch":"hand","gameId":{{GamesController.Instance.Active!.GameId}},"button":0,"stacks":[{{stacks}}],"cards":"Ac 2d Ad 7h 3c 4s 9d Tc Kd"}
            """);
        Server.Switch("""{"switch":"bots","perTable":1,"break":false}""");
        Until(() => Shows("Play on"), "the next buy-in", 60);
        Assert.Equal(13, User.Level);
        Wait(1);
        Click("PlayButton");
        Until(() => Shows("Level 13"), "the banner", 30);
        PopupEvents.OnPopupOpened.Remove(opened.Add);
        Assert.Equal([typeof(StartCashGamePopup), typeof(RewardPopup)], opened.Select(static popup => popup!.GetType()));
    }

    /// <summary>Level 13 opens nothing.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_restart_at_the_table_the_level_is_celebrated_again_only_if_its_banner_was_cut_short(bool isOver)
    {
        SitDown(12, Levels.XpNeeded(12) - 1, 1);
        Click("FoldButton");
        Until(() => Shows("Level 13"), "the banner", 30);
        if (isOver) Until(() => !Shows("Level 13"), "its end", 10);
        StartGame();
        // The next pause at the table may come before the lobby.
        List<BasePopup> celebrated = [];
        PopupEvents.OnPopupOpened.Add(Hear);
        Until(() => Reachable("LeaveButton") is not null, "the table", 30);
        GoHome();
        Until(() => celebrated.Count > 0 || ToldLevel == 13, "the celebration, or its end", 30);
        PopupEvents.OnPopupOpened.Remove(Hear);
        Assert.Equal(isOver ? 0 : 1, celebrated.Count);

        void Hear(BasePopup popup)
        {
            if (popup is LevelUpPopup or RewardPopup) celebrated.Add(popup);
        }
    }

    [Fact]
    public void After_a_restart_at_the_table_the_loading_screen_is_gone_before_the_level_is_celebrated()
    {
        SitDown(12, Levels.XpNeeded(12) - 1, 1);
        // Without a running hand, the table is free for the banner as soon as it has loaded.
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0,"break":true}""");
        Click("FoldButton");
        Until(() => User.Level == 13, "the new level", 30);
        StartGame();
        Until(() => Shows("Level 13"), "the banner", 30);
        Assert.DoesNotContain(Stage.Root.Find<MainLoadingScreen>(), static screen => screen.IsActiveInTree);
    }

    [Fact]
    public void The_highest_level_is_celebrated_once_when_the_player_is_back_from_the_table_that_has_brought_it()
    {
        SitDown(29, Levels.XpNeeded(29) - 1, 100);
        Click("FoldButton");
        Until(() => Shows("Level 30"), "the banner", 30);
        GoHome();
        Until(() => Reachable("CollectButton") is not null, "the celebration", 30);
        Assert.True(Shows("Highest level"));
        // The table has shown already what the level pays.
        Assert.DoesNotContain(Stage.Root.Find<LevelUpPopup>().Single().Find<Label>(), static label => label.Shown.StartsWith('+'));
        Click("CollectButton");

        StartGame();
        UntilLobby();
        PutNewsAway();
        Assert.Empty(Stage.Root.Find<LevelUpPopup>());
    }

    /// <summary>The player restarts the game before they have seen the new level, and again before they have read what it has opened.</summary>
    [Fact]
    public void Announcements_of_what_new_levels_open_keep_their_order_and_come_until_they_are_read()
    {
        StartGame();
        SignIn();
        Gain(XpBetween(1, 4));
        StartGame();
        UntilLobby();
        Until(() => Reachable("CollectButton") is not null, "the new level", 30);
        Assert.True(Shows("+6,000"));
        Assert.Equal(Wallet.Instance.Chips - 6_000, Wallet.Instance.ShownChips);
        Click("CollectButton");
        Until(() => !PopupManager.Instance.IsPopupOpen<LevelUpPopup>(), "the end of the celebration", 5);

        // The rules of the dice game and the tower don't arrive, but the game still knows at which levels both open.
        Server.Switch("""{"switch":"answer","path":"tower/get-config","results":[]}""");
        Server.Switch("""{"switch":"hold","command":"luckyDiceInit"}""");
        // The event's table replaces Fernhill Green.
        Server.Switch("""{"switch":"event","kind":"royalPoker","startsIn":0,"seconds":3600}""");
        List<string> told = [];
        PopupEvents.OnPopupOpened.Add(Hear);
        StartGame();
        UntilLobby();
        Until(() =>
        {
            if (PopupManager.Instance.Top is { } top && TitleOf(top) is null) top.Dismiss();
            // The last announcement is over when the server has stored it.
            return ToldLevel == 4;
        }, "the end of the news", 60);
        PopupEvents.OnPopupOpened.Remove(Hear);
        // Mill Bank is left out, since the player can already play for more at the event's table.
        Assert.Equal(["DICE", "TOWER", "ROYAL POKER", "PLUM PARLOUR", "COPPER ACORN"], told);
        Assert.Null(LuckyDiceManager.Instance.Config);
        Assert.Null(TowerManager.Instance.Configuration);

        // After everything has been read, the lock on the new cup's card opens. The cup is too expensive for this player, so its card moves
        // away as soon as they have seen it.
        PutNewsAway();
        Wait(4);
        Assert.Equal((true, false), (Lies("Copper Acorn"), Lies("Brass Lantern")));
        Click("MenuButton");
        Until(() => Lies("Brass Lantern"), "the cup for his purse", 5);

        StartGame();
        UntilLobby();
        Wait(2);
        Assert.False(PopupManager.Instance.IsPopupOpen<LevelUpPopup>());

        void Hear(BasePopup? popup)
        {
            Assert.IsNotType<LevelUpPopup>(popup);
            if (popup is not null && TitleOf(popup) is { } title) told.Add(title);
        }
    }

    /// <summary>Brings the player to a table and waits for their turn there.</summary>
    /// <param name="level">The player's level when they sit down.</param>
    /// <param name="xp">The player's experience on that level.</param>
    /// <param name="experience">The factor for the experience that a hand brings.</param>
    private void SitDown(int level, long xp, int experience)
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0,"seed":7}""");
        foreach (var saloon in Enumerable.Range(1001, 5)) Server.Switch($$"""{"switch":"table","saloonId":{{saloon}},"xpMultiplier":{{experience}}}""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":1001,"level":{{level}},"xp":{{xp}}}""");
        StartGame();
        UntilLobby();
        // Other windows that open at a start are closed first.
        for (var quiet = 0; quiet < 3; quiet = PopupManager.Instance.Top?.Dismiss() is null ? quiet + 1 : 0) Wait(1);
        // The automatic top-off would replace the posted blind with chips from the purse.
        TournamentManager.Instance.AutoTopOff = false;
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(() => Reachable("FoldButton") is not null, "the player's turn", 20);
    }

    private void GoHome()
    {
        Click("LeaveButton");
        Click("YesButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE && !SceneLoadManager.Instance.IsLoadingScene, "the lobby", 20);
    }

    /// <summary>The level up to which the player has read what has opened, as the server has stored it.</summary>
    private int ToldLevel => Server.Ask(game => game.Accounts.ToldLevelOf((int)User.UserID));

    /// <summary>Whether this cup's card lies on top of its deck in the lobby.</summary>
    private bool Lies(string cup) => Stage.Root.Find<HubPanel>().Any(card => card.Find<Label>().Any(label => label.Shown == cup));

    /// <summary>Returns the name of what a banner says has opened. Null for all other popups.</summary>
    private static string? TitleOf(BasePopup popup) => popup.Find<Label>().Select(static label => label.Shown)
        .FirstOrDefault(static text => text.EndsWith(OPEN, StringComparison.Ordinal))?[..^OPEN.Length];

    private static long XpBetween(int level, int other) => Enumerable.Range(level, other - level).Sum(Levels.XpNeeded);

    private Protocol.Purse.Balance Gain(long experience) => Server.Ask(game =>
    {
        game.Purse.GainExperience((int)User.UserID, experience);
        return game.Purse.Of((int)User.UserID);
    });
}
