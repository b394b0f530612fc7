using System.Numerics;
using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Tests.Boardwalk;

public sealed class ThrowTests : GameTest
{
    private static readonly string[] m_NightSounds =
    [
        SoundNames.PAID_ROLL_DICE_ROLLED_ABOVE_SIX, SoundNames.PAID_ROLL_CLAPPING, SoundNames.PAID_ROLL_YOU_WON_1, SoundNames.PAID_ROLL_COUNT_UP_1,
        SoundNames.PAID_ROLL_YOU_WON_2, SoundNames.PAID_ROLL_COUNT_UP_2, SoundNames.PAID_ROLL_CHIPS_FLY,
    ];

    private static BoardwalkManager Board => BoardwalkManager.Instance;

    [Fact, AlsoOtherServer]
    public void A_throw_past_the_start_is_walked_and_paid_also_when_the_game_is_killed_in_the_middle()
    {
        Begin();
        var before = Wallet.Instance.Chips;
        Throw();
        Until(() => Wallet.Instance.Chips == before + 6_250, "the answer", 5);
        Assert.Equal(before, Wallet.Instance.ShownChips);
        Key(Engine.Input.Key.Escape);
        Assert.IsType<BoardwalkPopup>(PopupManager.Instance.Top);
        Until(() => !Board.DoingDiceRoll, "the end of the walk", 60);
        AssertAgreed(7);
        Assert.Equal(before + 6_250, Wallet.Instance.ShownChips);

        Set("\"position\":32,\"nextDiceRoll\":0");
        StartGame();
        UntilLobby();
        Throw();
        Until(() => Board.DoingDiceRoll && Wallet.Instance.Chips == before + 12_500, "the second throw", 5);
        Wait(3);
        StartGame();
        UntilLobby();
        AssertAgreed(7);
        Assert.Equal(before + 12_500, Wallet.Instance.ShownChips);
    }

    /// <summary>
    /// A double from position 32 ends on a tile that gives another roll, and so do 11 steps from position 34. The double has earned the roll
    /// already.
    /// </summary>
    [Theory]
    [InlineData("[[1,1],[1,2]]", "Roll again")]
    [InlineData("[[5,6],[1,2]]", "Second Wind! Roll again")]
    public void An_extra_roll_is_announced_with_its_reason(string rolls, string words)
    {
        Begin();
        if (words.StartsWith("Second", StringComparison.Ordinal))
        {
            Set("\"position\":34,\"nextDiceRoll\":0");
            StartGame();
            UntilLobby();
        }
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":{{rolls}}}""");
        Click("BoardButton");
        Click("RollButton");
        // The roll button later says "Roll again in", so only the band's exact words count.
        Until(() => Stage.Root.Find<Label>().Any(label => label.IsActiveInTree && label.Shown == words), "the words for the second roll", 60);
        Until(() => !Board.DoingDiceRoll, "the end of the walk", 60);
    }

    [Fact]
    public void A_card_that_leads_past_the_start_says_what_that_pays()
    {
        Begin();
        Set("\"position\":29,\"nextDiceRoll\":0");
        StartGame();
        UntilLobby();
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[1,2]],"cards":[["move",8]]}""");
        Click("BoardButton");
        Click("RollButton");
        Until(() => Shows("on the way."), "the card", 60);
        Until(() =>
        {
            if (Stage.Root.Find("TileCard") is not null) ClickAt(Stage.Screen.ToPixels(Vector2.Zero));
            return !Board.DoingDiceRoll;
        }, "the end of the walk", 60);
    }

    [Fact]
    public void Chips_from_a_roll_are_seen_flying_to_their_counter()
    {
        Begin();
        Throw();
        RewardFlight? chips = null;
        Until(() => (chips = Stage.Root.Find<RewardFlight>().FirstOrDefault()) is not null, "the chips", 60);
        for (Node? node = chips; node is not null; node = node.Parent) Assert.True(node.IsInSight, $"{node.Name} is out of sight.");
    }

    [Fact]
    public void A_click_during_a_roll_shortens_it_and_changes_nothing_else()
    {
        Begin();
        var before = Wallet.Instance.Chips;
        Throw();
        Until(() => Wallet.Instance.Chips == before + 6_250, "the answer", 5);
        // Without the player's clicks, the roll would take fifteen seconds.
        for (var second = 0; second < 9 && Board.DoingDiceRoll; second++)
        {
            ClickAt(Stage.Screen.ToPixels(new Vector2(0, -300)));
            Wait(1);
        }
        Assert.False(Board.DoingDiceRoll);
        AssertAgreed(7);
        Assert.Equal(before + 6_250, Wallet.Instance.ShownChips);
    }

    [Fact]
    public void Wins_wait_while_another_popup_covers_the_board()
    {
        Begin();
        var before = Wallet.Instance.ShownChips;
        Throw();
        PopupManager.Instance.Show<MessagesPopup>();
        Wait(20);
        Assert.IsType<MessagesPopup>(PopupManager.Instance.Top);
        Assert.Equal(before, Wallet.Instance.ShownChips);
        PopupManager.Instance.Hide<MessagesPopup>();
        Until(() => !Board.DoingDiceRoll, "the end of the walk", 60);
        Assert.Equal(before + 6_250, Wallet.Instance.ShownChips);
    }

    /// <param name="factor">By how much the rank raises the chips, as the game hears it. The roll always pays a tenth more.</param>
    [Theory]
    [InlineData("1.1", "adds 10%: 2,500 2,750", "+2,500")]
    [InlineData("1.125", "adds 12%: 2,444 2,750", "+2,444")]
    public void The_chips_of_a_roll_show_what_the_league_rank_has_added(string factor, string note, string without)
    {
        Server.Switch($$"""
            {"set":{"/data/5/general/boardwalkRollChipsMultiplier":{{factor}}},"switch":"answer","path":"LeagueOverride/get-league-overrides"}
            """);
        Begin();
        // The player has the sixth league rank.
        Server.Switch($$"""{"switch":"league","userId":{{User.UserID}},"leagueIndex":1,"rankIndex":2,"points":5}""");
        StartGame();
        UntilLobby();
        // The window for the new rank opens first.
        Click("OnwardButton");
        var before = Wallet.Instance.Chips;
        Throw();
        Until(() => Wallet.Instance.Chips == before + 6_875, "the answer", 5);
        Until(() => Shows($"Bronze III {note}") && Shows(without), "the rank", 40);
        Until(() => Shows("+2,750"), "all of it", 3);
    }

    [Fact, AlsoOtherServer]
    public void The_chest_of_the_seventh_roll_waits_until_the_player_opens_it()
    {
        Begin(place: 6);
        Throw();
        Until(() => Reachable("OpenChestButton") is not null, "the chest", 60);
        Key(Engine.Input.Key.Escape);
        Until(() => Reachable("RollButton") is not null, "the board", 10);
        // The chest also waits if the player has quit the game meanwhile.
        StartGame();
        UntilLobby();
        Click("BoardButton");
        Click("RollButton");
        Until(() => Reachable("KeepButton") is not null, "the same chest", 10);
        var chest = Stage.Root.Find("WonChest")!;
        ClickAt(Stage.Screen.ToPixels(chest.ToWorld(chest.Box.Centre)));
        Until(PopupManager.Instance.IsPopupOpen<ChestRewardPopup>, "what is in it", 10);
        PopupManager.Instance.Hide<ChestRewardPopup>();
        Click("RollButton");
        Until(() => Shows("You've claimed this chest."), "the next row", 10);
    }

    [Fact]
    public void A_chest_that_still_waits_when_the_dice_are_ready_comes_before_the_next_roll()
    {
        Begin(place: 6);
        Throw();
        Until(() => Board.JackpotReward is not null, "the answer", 5);
        Server.Switch("""{"switch":"clock","forwardSeconds":900}""");
        StartGame();
        UntilLobby();
        Click("BoardButton");
        Assert.True(Board.CanRollDice);
        Click("RollButton");
        Click("KeepButton");
        Until(() => Reachable("RollButton") is not null, "the board", 10);
        Click("RollButton");
        Until(() => Board.BoardwalkData!.BoardwalkRollNumber == 1, "the next row", 5);
    }

    [Fact]
    public void The_board_can_be_used_again_however_a_request_ends()
    {
        Begin();
        Server.Switch("""{"switch":"error","path":"boardwalk/throw-dice","messageCode":402,"times":1}""");
        Throw();
        Until(() => PopupManager.Instance.IsPopupOpen<ErrorMessagePopup>(), "the refusal", 5);
        Click("OkButton");

        // The server has rolled, but the player leaves the board before the answer arrives.
        Server.Switch("""{"switch":"hold","path":"boardwalk/throw-dice","times":1}""");
        Click("RollButton");
        Wait(1);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Wait(1);
        Server.Switch("""{"switch":"release","path":"boardwalk/throw-dice"}""");
        Until(() => !Board.DoingDiceRoll, "the late answer", 5);
        AssertAgreed(7);
        Assert.Equal(Wallet.Instance.Chips, Wallet.Instance.ShownChips);
        Click("BoardButton");
        Wait(1);
        Click("CloseBoard");
    }

    [Fact]
    public void A_series_of_five_deluxe_dice_that_is_stopped_after_two_leaves_three()
    {
        Begin();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.JADE_DICE}},"amount":5}""");
        Click("BoardButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE) == 5, "the dice", 5);
        Wait(1);
        Click("Deluxe_jade");
        Until(() => Reachable("DeluxeRollButton") is not null, "the night", 10);
        var before = Wallet.Instance.Chips;
        Hold("DeluxeRollButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE) == 3, "the second throw", 90);
        Key(Engine.Input.Key.Escape);
        Assert.IsType<BoardwalkPopup>(PopupManager.Instance.Top);
        Click("StopButton");
        Until(() => !Board.DoingDiceRoll, "its end", 60);
        Wait(2);
        Assert.Equal(3, InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE));
        Assert.True(Wallet.Instance.Chips > before);
        Assert.Equal(Wallet.Instance.Chips, Wallet.Instance.ShownChips);
        Assert.Equal(Server.Ask(game => game.Purse.Of((int)User.UserID).Chips), Wallet.Instance.Chips);
        Assert.Equal(32, Board.BoardwalkData!.CurrentIndex);
        Click("LeaveDeluxe");
        Until(() => Reachable("RollButton") is not null, "the evening", 5);
    }

    [Fact]
    public void Deluxe_dice_lead_from_Belongings_to_the_night_board_and_cards_do_not_stop_a_series_of_rolls()
    {
        Begin();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.JADE_DICE}},"amount":2}""");
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[1,5],[1,2]],"cards":[["chips",2000]]}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE) == 2, "the dice", 5);
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(ItemIds.JADE_DICE)));
        Click("UseButton");
        Until(() => Reachable("DeluxeRollButton") is not null, "the night", 10);
        Hold("DeluxeRollButton");
        Until(() => Stage.Root.Find("TileCard") is not null, "the card", 10);
        Assert.NotNull(Reachable("StopButton"));
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE) == 0, "the next throw", 10);
        Wait(0.1f);
        Assert.Equal((true, null), (ShowsKey("ROLLING"), Reachable("StopButton")));
    }

    [Fact]
    public void Rolling_all_dice_can_be_stopped_while_a_card_is_open()
    {
        Begin();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.JADE_DICE}},"amount":3}""");
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[1,5],[1,2]],"cards":[["chips",2000]]}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE) == 3, "the dice", 5);
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(ItemIds.JADE_DICE)));
        Click("UseButton");
        Until(() => Reachable("DeluxeRollButton") is not null, "the night", 10);
        Hold("DeluxeRollButton");
        Until(() => Stage.Root.Find("TileCard") is not null, "the card", 10);
        Click("StopButton");
        Until(() => !Board.DoingDiceRoll, "the end of the roll", 30);
        Wait(2);
        Assert.Equal(2, InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE));
    }

    [Fact]
    public void A_deluxe_roll_that_ends_on_the_start_wins_the_jackpot_and_all_multiplied_prizes_on_the_way()
    {
        Begin();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.JADE_DICE}},"amount":1}""");
        // Three doubles lead once around the board: to a pink street, to a yellow one, and back to the start.
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[6,6],[6,6],[6,6]],"factors":{"0":6,"12":2,"24":3} }""");
        Click("BoardButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE) == 1, "the die", 30);
        Click("Deluxe_jade");
        Until(() => Reachable("DeluxeRollButton") is not null, "the night", 30);
        var before = Wallet.Instance.Chips;
        var (seen, heard) = (new HashSet<string>(), new HashSet<string>());
        Click("DeluxeRollButton");
        Until(() => Board.DoingDiceRoll, "the throw", 30);
        Until(() =>
        {
            foreach (var won in Stage.Root.Find<Label>().Where(static label => label.Name == "DeluxeWin")) seen.Add(won.Shown);
            foreach (var sound in m_NightSounds.Where(SoundManager.Instance.IsPlaying)) heard.Add(sound);
            return !Board.DoingDiceRoll;
        }, "its end", 120);
        Assert.Superset(new HashSet<string> { "1,000", "2,000", "6,000", "42,000" }, seen);
        Assert.Equal(m_NightSounds.ToHashSet(), heard);
        Assert.True(Stage.Root.Find<BoardView>().Single().Factors!.IsJackpot(0));
        Assert.Equal(before + 2_000 + 6_000 + 42_000, Wallet.Instance.Chips);
        Until(() => Wallet.Instance.ShownChips == Wallet.Instance.Chips, "the last chips", 30);
        Assert.Equal(Server.Ask(game => game.Purse.Of((int)User.UserID).Chips), Wallet.Instance.Chips);
        Until(() => ((DigitWindows)Stage.Root.Find("Jackpot")!).Shown == "50,000", "the sum", 30);
    }

    [Fact]
    public void A_deluxe_roll_names_the_tile_where_a_card_leads_and_the_start_that_the_piece_has_passed()
    {
        Begin();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.JADE_DICE}},"amount":1}""");
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[1,5]],"cards":[["move",31]],"factors":{"0":4} }""");
        Click("BoardButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE) == 1, "the die", 30);
        Click("Deluxe_jade");
        Until(() => Reachable("DeluxeRollButton") is not null, "the night", 30);
        Click("DeluxeRollButton");
        Until(() => Stage.Root.Find("TileCard") is not null, "the card", 30);
        Assert.Contains("Herring Row", Stage.Root.Find("TileCard")!.Parent!.Find<Label>().Select(static label => label.Shown));
        var windows = Stage.Root.Find<BoardView>().Single().Factors!;
        Assert.True(windows.IsJackpot(0));
        Assert.Equal(0, windows.FlashOf(0));
        Wait(1);
        ClickAt(Stage.Screen.ToPixels(Vector2.Zero));
        Until(() => Stage.Root.Find("WinReason") is Label { Shown: "Passed Lighthouse" }, "the last win", 60);
        Assert.False(windows.IsJackpot(0));
        Assert.Equal("x4", windows.WordOf(0));
    }

    [Fact]
    public void A_hunt_reports_the_chips_of_a_roll_only_when_the_roll_has_been_shown()
    {
        Server.Switch("""{"switch":"event","kind":"blitzEvent","startsIn":0,"seconds":3600,"game":"BOARDWALK"}""");
        Begin();
        var wasRolling = new List<bool>();
        MissionEvents.OnMissionProgressUpdated.Add(Record);
        Throw();
        Until(() => wasRolling.Count > 0, "the progress", 60);
        MissionEvents.OnMissionProgressUpdated.Remove(Record);
        Assert.DoesNotContain(true, wasRolling);

        void Record(Mission mission, long before)
        {
            if (mission.Keyword == MissionKeywords.WIN_CHIPS_BOARD) wasRolling.Add(Board.DoingDiceRoll);
        }
    }

    [Fact]
    public void The_late_answer_to_a_roll_is_played_once()
    {
        Begin();
        var before = Wallet.Instance.Chips;
        Server.Switch("""{"switch":"hold","path":"boardwalk/throw-dice","times":1}""");
        Throw();
        Wait(15);
        Assert.True(Board.DoingDiceRoll);
        Server.Switch("""{"switch":"release","path":"boardwalk/throw-dice"}""");
        Until(() => Wallet.Instance.Chips > before, "the answer", 30);
        Until(() => !Board.DoingDiceRoll, "the end of the walk", 60);
        Assert.Equal(before + 6_250, Wallet.Instance.ShownChips);
        AssertAgreed(7);
        Click("CloseButton");
        Until(() => Reachable("RollButton") is not null, "the board", 30);
    }

    [Fact]
    public void A_board_that_is_opened_again_before_the_answer_to_a_roll_is_locked_until_the_roll_has_been_shown()
    {
        Begin();
        Server.Switch("""{"switch":"hold","path":"boardwalk/throw-dice","times":1}""");
        Throw();
        // The board closes by itself when the player has to act at a table.
        PopupManager.Instance.Hide<BoardwalkPopup>();
        Click("BoardButton");
        Wait(1);
        var street = Stage.Root.Find<BoardView>().Single();
        Assert.False(street.IsFree);
        Server.Switch("""{"switch":"release","path":"boardwalk/throw-dice"}""");
        Until(() => !Board.DoingDiceRoll, "the end of the walk", 60);
        Assert.True(street.IsFree);
        AssertAgreed(7);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_board_stays_open_if_the_players_table_ends_while_they_roll_dice(bool isDeluxe)
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        Begin();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.JADE_DICE}},"amount":2}""");
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[4,4],[1,2]]}""");
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        SitDownAt(new(table, table.MinBuyin));
        if (isDeluxe) BoardwalkPopup.Open(ItemIds.JADE_DICE);
        else BoardwalkPopup.Open();
        Until(() => Reachable(isDeluxe ? "DeluxeRollButton" : "RollButton") is not null, "the board", 10);
        if (!isDeluxe) Click("RollButton");
        GamesController.Instance.Active!.RequestLeave();
        Until(() => SceneName == SceneNames.MAIN_SCENE && !SceneLoadManager.Instance.IsLoadingScene, "the lobby", 20);
        Wait(2);
        Assert.True(PopupManager.Instance.IsPopupOpen<BoardwalkPopup>());
        // Deluxe dice have their own music.
        Assert.Equal(!isDeluxe, SoundManager.Instance.IsPlaying(SoundNames.THEME));
        if (isDeluxe) Click("LeaveDeluxe");
        else Until(() => !Board.DoingDiceRoll, "the end of the walk", 60);
        Until(() => Reachable("RollButton") is not null && SoundManager.Instance.IsPlaying(SoundNames.THEME), "the usual board", 10);
    }

    [Fact]
    public void A_board_that_is_opened_again_is_locked_until_a_deluxe_roll_has_been_answered()
    {
        Begin();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.JADE_DICE}},"amount":2}""");
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[1,2]]}""");
        Server.Switch("""{"switch":"hold","path":"boardwalk/throw-paid-dice","times":1}""");
        Click("BoardButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE) == 2, "the dice", 30);
        Click("Deluxe_jade");
        Click("DeluxeRollButton");
        PopupManager.Instance.Hide<BoardwalkPopup>();
        Click("BoardButton");
        Wait(1);
        var street = Stage.Root.Find<BoardView>().Single();
        Assert.False(street.IsFree);
        Server.Switch("""{"switch":"release","path":"boardwalk/throw-paid-dice"}""");
        Until(() => street.IsFree, "the answer", 10);
        Assert.Equal((3, ItemIds.JADE_DICE), street.Markers.Select(static marker => (marker.Tile, marker.Item)).Single());
    }

    private void Begin(int place = 0)
    {
        StartGame();
        SignIn();
        Set($"\"position\":32,\"nextDiceRoll\":0,\"numRolls\":{place}");
        StartGame();
        UntilLobby();
    }

    private void Throw()
    {
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[4,4],[1,2]]}""");
        Click("BoardButton");
        Click("RollButton");
    }

    /// <summary>Sets the state of the player's board. No rolling party runs, whatever day it is.</summary>
    private void Set(string state)
    {
        Server.Switch("""{"switch":"event","kind":"boardwalkRollingParty","startsIn":0,"seconds":0}""");
        Server.Switch($$"""{"switch":"board","userId":{{User.UserID}},{{state}}}""");
    }

    private void AssertAgreed(int position)
    {
        var (chips, ledger) = Server.Ask(game =>
        {
            var ledger = new JsonObject();
            game.Features.Each(feature => feature.Audit((int)User.UserID, ledger));
            return (game.Purse.Of((int)User.UserID).Chips, ledger);
        });
        Assert.Equal(chips, Wallet.Instance.Chips);
        Assert.True((long?)ledger["items"]?[$"{ItemIds.CLASSIC_CARD_PACK}"] > 0);
        Assert.Equal((position, position), ((int?)ledger["board"]?["position"], Board.BoardwalkData!.CurrentIndex));
    }
}
