using System.Numerics;
using Quillfern.Engine;
using Quillfern.Game.LuckyDice;
using Quillfern.Game.Tower;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.LuckyDice;

namespace Quillfern.Game.Tests.Tower;

public sealed class TowerPopupTests : GameTest
{
    [Fact, AlsoOtherServer]
    public void A_climb_goes_on_after_a_new_start_and_its_win_is_paid_once()
    {
        Begin("[[0],[1],[0],[1],[0]]");
        var before = Wallet.Instance.Chips;
        Open();
        Click("Stake1000");
        Click("TowerMain");
        foreach (var card in (ReadOnlySpan<int>)[0, 1, 0])
        {
            var row = TowerManager.Instance.CurrentRound?.Row ?? 0;
            Click($"TowerCard{card}");
            Until(() => TowerManager.Instance.CurrentRound?.Row == row + 1, "the next floor", 30);
        }
        StartGame();
        UntilLobby();
        Assert.Equal(before - 1_000, Wallet.Instance.ShownChips);
        Open();
        Until(() => Shows("Cash out 2,250"), "the third floor's win", 20);
        Assert.True(Shows("3 of 4 cards are safe"));

        // A refused card leaves the player on the same floor. A cash-out whose answer is late still pays once.
        Server.Switch("""{"switch":"error","path":"tower/select-tile","messageCode":4711,"times":1}""");
        Click("TowerCard1");
        Click("OkButton");
        Server.Switch("""{"switch":"hold","path":"tower/cash-out","times":1}""");
        Click("TowerMain");
        Wait(1);
        Click("CloseSideGame");
        Assert.False(PopupManager.Instance.IsPopupOpen<TowerPopup>());
        Server.Switch("""{"switch":"release","path":"tower/cash-out"}""");
        Until(() => Wallet.Instance.ShownChips == before - 1_000 + 2_250, "the win on the counter", 30);
        Assert.Null(TowerManager.Instance.CurrentRound);
    }

    [Fact]
    public void All_cards_and_floors_of_another_servers_tower_can_be_seen()
    {
        Server.Switch("""
            {"switch":"answer","path":"tower/get-config","set":{
            "/config/difficulties":[{"towerGameDifficultyId":1,"difficultyIndex":0,"name":"TOWER_EASY","informationLanguageKey":"TOWER_SAFE_OF_TOTAL",
            "tilesPerRow":8,"safeTilesPerRow":7,"totalRows":14,"multipliers":[1.1,1.2,1.3,1.4,1.6,1.8,2,2.3,2.6,3,3.5,4,4.5,5]}],
            "/config/userState":{"hasActiveRound":true,"towerGameDifficultyId":1,"betAmount":200,"currentRowIndex":1,"previousRowTileIndexes":[3]}}}
            """);
        Begin("[[0]]");
        Open();
        Until(() => Stage.Root.Find("TowerCard7") is not null, "the eighth card", 5);
        Wait(1);
        var (card, map) = (Stage.Root.Find("TowerCard7")!, Stage.Root.Find("TowerMapJackpot")!.Parent!.Children[0]);
        Assert.True(End(card).X < Start(map).X, "The map covers the last card.");
        Assert.True(End(map).Y < Start(Stage.Root.Find("CloseSideGame")!).Y, "The map lies behind the closing button.");

        static Vector2 Start(Node node) => node.ToWorld(node.Box.Corner);
        static Vector2 End(Node node) => node.ToWorld(node.Box.Corner + node.Box.Size);
    }

    [Fact]
    public void A_wrong_card_ends_the_climb_and_the_next_one_starts_at_the_bottom()
    {
        Begin("[[0]]");
        var before = Wallet.Instance.Chips;
        Open();
        // A card that is pressed before the climb brings a hint.
        ClickAt(Stage.Screen.ToPixels(new(-900, 100)));
        Until(() => Shows("Choose a bet and press Play"), "the hint", 5);
        // The window closes and opens again, as it does for each turn at a table.
        Click("Stake200");
        Click("CloseSideGame");
        Open();
        Click("TowerMain");
        Click("TowerCard3");
        Until(() => Shows("Play again"), "the end", 20);
        // The tower travels up to its lantern until the player presses it.
        ClickAt(Stage.Screen.ToPixels(new(-900, 100)));
        var lantern = Stage.Root.Find("TowerJackpot")!;
        var height = lantern.WorldPosition;
        Wait(0.5f);
        Assert.Equal(height, lantern.WorldPosition);
        Click("TowerMain");
        Until(() => !Shows("Play again"), "the tower from its foot", 5);
        // "Play again" only leads back to the choice of a bet, so it costs nothing yet.
        Assert.Null(TowerManager.Instance.CurrentRound);
        Assert.Equal(before - 200, Wallet.Instance.Chips);
        Click("TowerDifficulty");
        // Escape only closes the list.
        Key(Engine.Input.Key.Escape);
        Until(() => Stage.Root.Find("TowerDifficulty2") is null, "the board without the list", 5);
        Click("TowerDifficulty");
        Click("TowerDifficulty2");
        Until(() => Shows("64×"), "the top of the hard tower", 10);
        // A press beside the open list does what it is for.
        Click("TowerDifficulty");
        Click("TowerMain");
        Click("TowerCard1");
        Assert.Null(Reachable("TowerCard2"));
        Until(() => TowerManager.Instance.CurrentRound?.Row == 1 || Shows("Play again"), "an answer", 20);
    }

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1024, 768)]
    [InlineData(800, 1200)]
    public void After_a_climb_the_lantern_comes_into_sight_and_stays_near_the_upper_edge(int width, int height)
    {
        Begin("[[0],[0],[0]]");
        Stage.Resize(width, height);
        Open();
        Click("Stake200");
        Click("TowerMain");
        Click("TowerCard0");
        Until(() => Shows("Cash out 250"), "the first floor", 10);
        Click("TowerMain");
        Until(() => Shows("Play again"), "the end", 20);
        Wait(5);
        var beam = Stage.Root.Find("TowerJackpot")!;
        Assert.InRange(Stage.Screen.ToPixels(beam.WorldPosition).Y / height, 0.1f, 0.5f);
    }

    [Fact]
    public void After_a_climb_whose_stake_is_no_longer_offered_the_next_one_has_another_stake()
    {
        Begin("[[0]]");
        Open();
        Click("Stake1000");
        Click("TowerMain");
        Until(static () => TowerManager.Instance.CurrentRound is not null, "the climb", 20);
        Server.Switch("""{"switch":"answer","path":"tower/get-config","set":{"/config/bettingOptions":[200,5000]}}""");
        StartGame();
        UntilLobby();
        Open();
        Click("TowerCard3");
        Until(() => Shows("Play again"), "the end", 20);
        Click("TowerMain");
        Click("TowerMain");
        Until(static () => TowerManager.Instance.CurrentRound is { Bet: 200 }, "the next climb", 20);
    }

    [Fact]
    public void A_climb_whose_first_answer_is_lost_begins_without_a_complaint()
    {
        Begin("[[0]]");
        Open();
        Server.Switch("""{"switch":"answer","path":"tower/start-round","times":1,"results":[]}""");
        Server.Switch("""{"switch":"hold","path":"tower/get-config","times":1}""");
        Click("TowerMain");
        Wait(1);
        Assert.False(ShowsKey("TOWER_OF_CHANCE_FAILED"));
        Server.Switch("""{"switch":"release","path":"tower/get-config"}""");
        Until(() => TowerManager.Instance.CurrentRound is not null, "the climb", 20);
        Assert.False(ShowsKey("TOWER_OF_CHANCE_FAILED"));
    }

    [Theory]
    [InlineData("TowerCard1", true)]
    [InlineData("TowerCard2", false)]
    public void A_card_whose_answer_is_lost_counts_and_nobody_says_that_nothing_is_lost(string card, bool isSafe)
    {
        Begin("[[1],[1]]");
        Open();
        Click("Stake200");
        Click("TowerMain");
        Server.Switch("""{"switch":"answer","path":"tower/select-tile","times":1,"results":[]}""");
        Click(card);
        Until(() => isSafe ? Shows("Cash out 250") : Reachable("Stake200") is not null, "what the card has brought", 20);
        Assert.Equal((false, !isSafe), (ShowsKey("TOWER_OF_CHANCE_FAILED"), ShowsKey("TOWER_CLIMB_OVER")));
    }

    /// <summary>At a table, the tower closes whenever the player's turn begins.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_wrong_card_is_shown_when_the_tower_opens_again(bool isOpenAgain)
    {
        Begin("[]");
        Open();
        Climb();
        Server.Switch("""{"switch":"hold","path":"tower/select-tile","times":1}""");
        Click("TowerCard1");
        Wait(1);
        Click("CloseSideGame");
        if (isOpenAgain) PopupManager.Instance.Show<TowerPopup>();
        Server.Switch("""{"switch":"release","path":"tower/select-tile"}""");
        Until(() => TowerManager.Instance.CurrentRound is null, "the end of the climb", 20);
        if (!isOpenAgain) Open();
        Until(() => Shows("Play again"), "the end of the climb in the tower", 5);
        Click("CloseSideGame");
        // The player has seen it now.
        Open();
        Assert.NotNull(Reachable("Stake200"));
    }

    [Fact]
    public void A_win_does_not_wait_for_its_banner_if_the_player_goes_on()
    {
        Begin("[]");
        Open();
        foreach (var goOn in (Action[])[() => Click("TowerMain"), static () => PopupManager.Instance.Show<TowerPopup>()])
        {
            Climb();
            Click("TowerMain");
            Until(() => Shows("Play again"), "the end of the climb", 20);
            Assert.NotEqual(Wallet.Instance.Chips, Wallet.Instance.ShownChips);
            goOn();
            Until(() => !Stage.Root.Find<WinBanner>().Any(), "the tower without the banner", 1);
            Until(() => Wallet.Instance.ShownChips == Wallet.Instance.Chips, "the win on the counter", 10);
        }
    }

    /// <summary>A table that is played while the tower is closed may bring the level that opens it.</summary>
    [Fact]
    public void The_tower_opens_as_soon_as_the_player_reaches_its_level()
    {
        StartGame();
        SignIn();
        Open();
        Until(() => Shows("Opens at level 3"), "the lock", 20);
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":3}""");
        User.Level = 3;
        Until(() => !Shows("Opens at level 3"), "the open tower", 20);
        Click("TowerMain");
        Until(() => TowerManager.Instance.CurrentRound is not null, "the climb", 30);
    }

    [Fact]
    public void A_tower_that_has_opened_is_marked_until_the_player_has_seen_it()
    {
        Begin("[[0]]");
        SaveAndLoadProxy.Instance.SaveInt($"TIP_{TipId.TowerIntro}", 0);
        PutNewsAway();
        Click("SideGamesButton");
        Assert.NotNull(Stage.Root.Find("NewMark"));
        Click("SideGame_tower/card_lit");
        Until(() => PopupManager.Instance.IsPopupOpen<TipPopup>(), "its introduction", 10);
        while (PopupManager.Instance.Top is TipPopup)
        {
            Key(Engine.Input.Key.Space);
            Wait(0.3f);
        }
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Click("SideGamesButton");
        Assert.Null(Stage.Root.Find("NewMark"));
    }

    [Fact]
    public void A_tower_without_rules_is_reported_as_closed_and_can_be_tried_again()
    {
        StartGame();
        Server.Switch("""{"switch":"error","path":"tower/get-config","messageCode":4711}""");
        SignIn();
        Open();
        Until(() => Shows("The tower is closed"), "the reason", 20);
        Assert.False(PopupManager.Instance.IsPopupOpen<ErrorMessagePopup>());
        Server.Switch("""{"switch":"reset"}""");
        Click("OkButton");
        Until(() => PopupManager.Instance.IsPopupOpen<TowerPopup>(), "the tower", 20);
    }

    [Fact]
    public void A_closed_tower_is_not_reported_any_more_after_a_restart()
    {
        StartGame();
        Server.Switch("""{"switch":"error","path":"tower/get-config","messageCode":4711,"times":1}""");
        SignIn();
        Server.Switch("""{"switch":"hold","path":"tower/get-config","times":1}""");
        Open();
        ApplicationManager.Instance.RestartGame();
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void The_recommended_bet_stays_the_same_when_asked_for_again()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":4,"chips":1000000}""");
        StartGame();
        UntilLobby();
        Until(static () => TowerManager.Instance.Configuration is not null, "the tower", 10);
        Assert.Equal(5_000, TowerManager.Instance.GetRecommendedBet());
        Assert.Equal(5_000, TowerManager.Instance.GetRecommendedBet());
    }

    [Fact]
    public void The_last_stake_of_tower_and_dice_is_proposed_after_a_restart_if_the_player_has_ten_times_as_much()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":4,"chips":300000}""");
        Return();
        Assert.True(ResultOf(TowerManager.Instance.StartRound(1_000)).Success);
        LuckyDiceBet bet = new() { index = 1, chips = [new() { value = 200, amount = 1 }, new() { value = 1_000, amount = 2 }] };
        Assert.True(ResultOf(LuckyDiceManager.Instance.Roll([bet], isFree: false))!.success);
        TowerManager.IsFirstSession = false;
        Return();
        Assert.Equal((1_000, 1_000), (TowerManager.Instance.GetRecommendedBet(), LuckyDiceManager.Instance.GetRecommendedBet()));
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":9000}""");
        Return();
        Assert.Equal((200, 200), (TowerManager.Instance.GetRecommendedBet(), LuckyDiceManager.Instance.GetRecommendedBet()));

        void Return()
        {
            StartGame();
            UntilLobby();
            Until(static () => TowerManager.Instance.Configuration is not null && LuckyDiceManager.Instance.Config is not null, "the rules", 20);
        }

        T ResultOf<T>(Task<T> answer)
        {
            Until(() => answer.IsCompleted, "the answer", 20);
            return answer.Result;
        }
    }

    /// <summary>Begins a climb with 200 chips and passes the first floor.</summary>
    private void Climb()
    {
        Choose("[[0],[0]]");
        Click("Stake200");
        Click("TowerMain");
        Click("TowerCard0");
        Until(() => Shows("Cash out 250"), "the first floor's win", 20);
    }

    private void Begin(string safe)
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":3}""");
        Choose(safe);
        StartGame();
        UntilLobby();
    }

    /// <summary>Chooses the safe cards of the next climb.</summary>
    private void Choose(string safe) => Server.Switch($$"""{"switch":"tower","userId":{{User.UserID}},"safe":{{safe}}}""");

    private void Open()
    {
        PutNewsAway();
        Click("SideGamesButton");
        Click("SideGame_tower/card_lit");
        // The window must have finished sliding in.
        Wait(1);
    }
}
