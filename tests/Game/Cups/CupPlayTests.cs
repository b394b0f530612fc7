using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Lobby;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.Cups;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Notices;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Cups;

/// <summary>Plays cups from the lobby to the result, by clicks and against the real server.</summary>
public sealed class CupPlayTests : GameTest
{
    public CupPlayTests()
    {
        Server.Switch("""{"switch":"bots","perTable":8,"delay":0,"seed":7,"break":true}""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"seat","userId":{{User.UserID}},"seatIndex":0}""");
    }

    private static PokerGame Table => (PokerGame)GamesController.Instance.Active!;

    private bool IsOpen<T>() where T : BasePopup => Stage.Root.Find<T>().Any(static popup => popup is { IsOpen: true, IsActiveInTree: true });

    [Fact]
    public void After_a_won_cup_each_button_leads_on_with_one_press()
    {
        SitDown();
        var first = Table;
        PlayOneHand(first, [35_500, 500, 500, 500, 500]);
        Until(IsOpen<TournamentResultPopup>, "the result", 40);
        Assert.True(Shows("First place"));
        Assert.Equal(Server.Ask(server => server.Accounts.Get((int)User.UserID).Chips), User.Chips);
        Assert.InRange(User.Chips, 72_000, 80_000);
        Assert.Equal(1, TournamentAchievementManager.Instance.GetProgressByTournament(first.Tournament)?.Progress);

        // The table has a "Play again" button, too. The player can press it until the result covers the table.
        Until(() => Reachable("PlayAgainButton") is not null, "the ways on", 10);
        Click("LastHandButton");
        Until(IsOpen<LastHandResultPopup>, "the last hand", 5);
        Click("CloseButton");
        // A table that is over doesn't count towards the maximum.
        DataPairManager.Instance.Init([new("MAX_TABLES_FOR_MULTITABLE", "1")]);
        Click("PlayAgainButton");
        Server.Switch("""{"switch":"hold","path":"poker/play-game","times":1}""");
        Click("PlayButton");
        Wait(2);
        // The answer is late, and the player still sees the last table. So Escape doesn't offer to quit the game.
        Stage.Keyboard.Escape();
        Wait(0.5f);
        Assert.False(IsOpen<QuitGamePopup>());
        Server.Switch("""{"switch":"release","path":"poker/play-game"}""");
        Until(() => GamesController.Instance.Active is PokerGame next && next != first && next.Table.Seats.User is not null, "the next table", 20);
        Assert.DoesNotContain(first, GamesController.Instance.Games);

        PlayOneHand(Table, [500, 32_500, 1_500, 1_500, 1_500]);
        Until(IsOpen<TournamentResultPopup>, "the next result", 120);
        // All others but the winner have lost their last chips in the same hand.
        Assert.True(Shows("1 of 5 left"));
        Click("LeaveButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE || !IsDark(), "the lobby", 20);
        // Until then, the table hasn't become bright again.
        Assert.Equal(SceneNames.MAIN_SCENE, SceneName);

        bool IsDark() => Stage.Root.Find<Blocker>().Any(static shade => shade is { Name: "Shade", IsActiveInTree: true, Dims: > 0.6f });
    }

    /// <summary>The result would cover the letter at once.</summary>
    [Fact]
    public void No_letter_comes_between_the_last_hand_of_a_won_cup_and_its_result()
    {
        SitDown();
        PlayOneHand(Table, [35_500, 500, 500, 500, 500]);
        Until(() => Table.Table.IsUserInHand, "the hand", 40);
        NotificationManager.Instance.EnqueueNotification(new() { ID = "mission", Title = "A mission is done", IsInBox = true });
        Until(() =>
        {
            // Suggestions for the chat may have kept the letter waiting until now. The player closes them.
            Attention.Latest = null;
            return IsOpen<TournamentResultPopup>() || NotificationManager.Instance.IsLetterOpen;
        }, "the result", 60);
        Assert.False(NotificationManager.Instance.IsLetterOpen);
    }

    [Fact]
    public void A_player_who_changes_their_mind_about_another_cup_leaves_the_table()
    {
        SitDown();
        PlayOneHand(Table, [500, 32_500, 1_500, 1_500, 1_500]);
        Until(() => Reachable("PlayAgainButton") is not null, "the result", 120);
        Click("PlayAgainButton");
        Until(() => IsOpen<SitNGoPopup>() && !IsOpen<TournamentResultPopup>(), "the next cup", 10);
        Click("CloseButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE && GamesController.Instance.Games.Count == 0, "the lobby", 20);
    }

    [Fact]
    public void Nothing_covers_the_result_of_a_cup_and_a_level_reached_by_it_is_celebrated_in_the_lobby()
    {
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"xp":45}""");
        SitDown();
        PlayOneHand(Table, [500, 32_500, 1_500, 1_500, 1_500]);
        Until(() => Reachable("PlayAgainButton") is not null, "the result", 60);
        for (var seconds = 0; seconds < 8; seconds++)
        {
            Wait(1);
            Assert.IsType<TournamentResultPopup>(PopupManager.Instance.TopInSight);
        }
        Click("LeaveButton");
        Until(() => IsOpen<LevelUpPopup>(), "the level", 20);
        Click("CollectButton");
        Until(() => Wallet.Instance.ShownChips == User.Chips, "its chips in the purse", 10);
    }

    /// <summary>The next table shows what the level has brought.</summary>
    [Fact]
    public void A_level_reached_by_a_place_is_celebrated_at_the_next_cup_whose_signs_make_room_for_the_purse()
    {
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"xp":45}""");
        SitDown();
        var first = Table;
        PlayOneHand(first, [500, 32_500, 1_500, 1_500, 1_500]);
        Until(() => Reachable("PlayAgainButton") is not null, "the result", 60);
        // Chips don't fly while it's the player's turn. Two villagers act first, and take longer than the celebration.
        Server.Switch("""{"switch":"bots","delay":20}""");
        Click("PlayAgainButton");
        Click("PlayButton");
        Until(() => Table != first && Shows("Level 2"), "the level", 60);
        Assert.Equal((2, User.Chips - 1_000), (User.Level, Wallet.Instance.ShownChips));
        Until(IsPurseSeen, "the purse", 10);
        Wait(0.5f);
        Assert.Equal((true, 0), (IsPurseSeen(), Signs().Alpha));
        Until(() => Signs().Alpha == 1, "the signs", 10);
        Assert.Equal((false, User.Chips), (IsPurseSeen(), Wallet.Instance.ShownChips));

        bool IsPurseSeen() => Stage.Root.Find("ChipCounter") is { IsActiveInTree: true };
        Node Signs() => Stage.Root.Find<Node>().Single(static node => node is { Name: "CupSigns", IsActiveInTree: true });
    }

    /// <param name="isOneMore">Whether the player is only being asked for one more table, which makes no sense in the lobby.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_table_chosen_as_the_cup_ends_is_offered_again_after_the_result(bool isOneMore)
    {
        SitDown();
        Until(() => HasBegun(Table), "the cup", 40);
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.Blackjack).First();
        if (isOneMore) PopupManager.Instance.Show(new MultiTableChoice(10_000));
        else ByKey(() => PopupManager.Instance.Show(new BlackjackBuyIn(table)));
        Until(IsChoosing, "the choice", 10);
        // The player's last chips are the big blind.
        Server.Switch($$"""
            {"switch":"hand","gameId":{{Table.GameId}},"button":3,"stacks":[50,35000,500,500,1450],"cards":"Ac 2d 3c 4c 5c Ad 3h 8d 9d Td 7h 7s Jh Qs 6h",
             "moves":[[1,5,0],[2,5,0],[3,5,0],[4,3,0]]}
            """);
        Server.Switch("""{"switch":"bots","break":false}""");
        Until(IsOpen<TournamentResultPopup>, "the result", 60);
        Assert.False(IsChoosing());
        Click("LeaveButton");
        // A popup that waits in the queue appears before this is called.
        var isQueueEmpty = false;
        if (isOneMore) PopupManager.Instance.EnqueuePopup(() => isQueueEmpty = true);
        Until(() => SceneName == SceneNames.MAIN_SCENE && (isQueueEmpty || IsChoosing()), "the lobby", 20);
        Assert.Equal(!isOneMore, IsChoosing());

        bool IsChoosing() => isOneMore ? IsOpen<MultiTableTournamentSelectorPopup>() : IsOpen<StartBlackjackPopup>();
    }

    [Fact, AlsoOtherServer]
    public void A_cup_result_lost_with_the_connection_is_shown_and_counted_once()
    {
        SitDown();
        var first = Table;
        Server.Switch("""{"switch":"hold","command":"sit_n_go_results"}""");
        PlayOneHand(first, [35_500, 500, 500, 500, 500]);
        Until(() => Server.Ask(server => server.Database.Number($"SELECT COUNT(*) FROM entrant WHERE player = {User.UserID}")) == 0, "him to be told", 40);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Server.Switch("""{"switch":"release","command":"sit_n_go_results"}""");
        Until(IsOpen<TournamentResultPopup>, "the result", 40);
        Assert.True(Shows("First place"));
        Assert.Equal((first.GameId, 1L), (Table.GameId, TournamentAchievementManager.Instance.GetProgressByTournament(first.Tournament)?.Progress));
        Click("LeaveButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 20);
        Until(() => Server.Ask(server => server.Floor.SeatsOf((int)User.UserID).Count) == 0, "the end of the cup", 20);
    }

    [Fact]
    public void An_unclaimed_ring_is_shown_at_the_next_start()
    {
        Server.Switch($$"""{"switch":"cups","userId":{{User.UserID}},"ring":8001,"won":10}""");
        StartGame();
        UntilLobby();
        Until(IsOpen<RingEquipPopup>, "the ring", 20);
        Assert.Equal(1, InventoryManager.Instance.GetInventoryAmount(8001));
    }

    [Fact]
    public void An_unclaimed_ticket_is_shown_at_the_next_start()
    {
        Server.Switch($$"""{"switch":"cups","userId":{{User.UserID}},"ring":4103,"won":3}""");
        StartGame();
        UntilLobby();
        Until(() => Shows("Ticket won!"), "the ticket", 20);
        Assert.Equal(1, InventoryManager.Instance.GetInventoryAmount(4103));
    }

    [Fact]
    public void The_third_cup_at_the_little_acorn_brings_a_ticket_and_nothing_to_wear()
    {
        Server.Switch("""{"switch":"event","kind":"ticketCup","startsIn":0,"seconds":3600}""");
        Server.Switch($$"""{"switch":"cups","userId":{{User.UserID}},"ring":4103,"won":2}""");
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":6,"chips":100000}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("PlaySitNGoButton");
        Click("PlayButton");
        Until(() => GamesController.Instance.Active is PokerGame { Tournament.SaloonId: 2011, Table.Seats.User: not null }, "the seat", 30);
        PlayOneHand(Table, [35_500, 500, 500, 500, 500]);
        Until(() => Shows("Ticket won!"), "the ticket", 60);
        Assert.Equal((false, 1L), (IsOpen<RingEquipPopup>(), InventoryManager.Instance.GetInventoryAmount(4103)));
    }

    [Fact]
    public void The_party_is_explained_once_and_in_its_own_words()
    {
        Server.Switch("""{"switch":"event","kind":"pokerParty","startsIn":0,"seconds":3600}""");
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":10}""");
        SaveAndLoadProxy.Instance.SaveInt($"TIP_{TipId.SpecialSitNGoIntro}", 0);
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("PlaySitNGoButton");
        Until(() => ShowsKey("TIP_SPECIAL_SIT_N_GO_INTRO"), "the welcome", 10);
        HearTip();
        Click("HelpButton");
        Until(() => ShowsKey("TIP_SPECIAL_SIT_N_GO"), "the rules", 10);
        HearTip();

        PopupManager.Instance.Hide<SitNGoPopup>();
        Click("PlaySitNGoButton");
        Until(() => Reachable("PlayButton") is not null, "the seat without another word", 10);
    }

    [Fact]
    public void A_special_wheel_lies_on_top_for_players_who_can_pay_for_it()
    {
        Server.Switch("""{"switch":"event","kind":"starWheel","startsIn":0,"seconds":3600}""");
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":10,"chips":5000}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Until(() => Shows("Merry Wheel"), "the usual wheel", 10);
        Assert.False(Shows("Starlight Wheel"));
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":200000}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Until(() => Shows("Starlight Wheel"), "the new wheel", 10);
        Click("PlaySpinAndPlayButton");
        Until(() => Reachable("Ticket_5000") is not null && Reachable("PlayButton") is not null, "its only ticket", 10);
        PopupManager.Instance.Hide<SpinAndPlayPopup>();
        // This is how news lead to it.
        Destinations.To("show_current_sitngo_special_tournament")!.Go();
        Until(() => Reachable("Ticket_5000") is not null, "its ticket", 10);
    }

    [Fact]
    public void An_announced_cup_shows_when_it_opens_and_then_offers_a_seat()
    {
        Server.Switch("""{"switch":"event","kind":"ticketCup","startsIn":600,"seconds":3600}""");
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":6}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        while (!Shows("Little Acorn"))
        {
            Click("NextCard");
            Wait(0.5f);
        }
        Click("PlaySitNGoButton");
        Until(() => IsOpen<SitNGoPopup>() && ShowsKey("CUPS_EARN_TICKET"), "its prizes", 10);
        Assert.Null(Reachable("PlayButton"));
        Server.Switch("""{"switch":"clock","forwardSeconds":600}""");
        // Any answer carries the new time to the game.
        _ = GameEventsManager.Instance.GetGameEvents();
        Until(() => Reachable("PlayButton") is not null, "the seat", 60);
        Assert.True(IsOpen<SitNGoPopup>());
    }

    [Fact]
    public void The_tenth_cup_brings_its_ring_even_to_a_player_who_leaves_at_once()
    {
        Server.Switch($$"""{"switch":"cups","userId":{{User.UserID}},"ring":8001,"won":9}""");
        StartGame();
        UntilLobby();
        SitDown();
        PlayOneHand(Table, [35_500, 500, 500, 500, 500]);
        Until(IsOpen<TournamentResultPopup>, "the result", 40);
        // The answer to the claim is late. While the game waits for it, it receives the progress from before the claim.
        var before = new RingProgressResult { Rings = [TournamentAchievementManager.Instance.GetProgressByTournament(Table.Tournament)!] }.ToJson();
        before["cmd"] = new RingProgressResult().Name;
        Server.Switch("""{"switch":"hold","path":"achievement/claim-achievement","times":1}""");
        PopupManager.Instance.Hide<TournamentResultPopup>();
        Table.RequestLeave();
        Until(() => SceneName == SceneNames.MAIN_SCENE && !GamesController.Instance.IsPlaying, "the lobby", 20);
        var isTold = false;
        ExternalCommunicationManager.Instance.Listen<RingProgressResult>(told => isTold |= told.Rings.Count == 1);
        Server.Switch($$"""{"switch":"answer","path":"user/catch-up","times":1,"results":[{{before.ToJsonString()}}]}""");
        CatchUpManager.Instance.Ask();
        Until(() => isTold, "how he stands", 20);
        Server.Switch("""{"switch":"release","path":"achievement/claim-achievement"}""");
        Until(() =>
        {
            // A new level may be celebrated first.
            PopupManager.Instance.Hide<LevelUpPopup>();
            return IsOpen<RingEquipPopup>();
        }, "the ring", 40);
        Assert.Equal((SceneNames.MAIN_SCENE, 1L), (SceneName, InventoryManager.Instance.GetInventoryAmount(8001)));
    }

    [Fact]
    public void A_player_waiting_for_a_cup_is_moved_to_the_poker_party_and_back_even_at_the_maximum_of_tables()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown();
        var cup = Table;
        DataPairManager.Instance.Init([new("MAX_TABLES_FOR_MULTITABLE", "1")]);
        Server.Switch("""{"switch":"event","kind":"pokerParty","startsIn":2,"seconds":600}""");
        _ = GameEventsManager.Instance.GetGameEvents();
        Until(() => GamesController.Instance.Active is PokerGame { Tournament.SaloonId: 2101, Table.Seats.User: not null }, "the party's table", 20);
        Assert.DoesNotContain(cup, GamesController.Instance.Games);
        Until(() => ShowsKey("YOU_WAIT_HERE_NOW"), "the notice", 10);

        Server.Switch("""{"switch":"event","kind":"pokerParty","seconds":0}""");
        _ = GameEventsManager.Instance.GetGameEvents();
        Until(() => GamesController.Instance.Active is PokerGame { Table.Seats.User: not null } now && now.Tournament == cup.Tournament, "the usual table", 20);
    }

    [Fact]
    public void A_player_waiting_for_a_cup_leaves_and_is_offered_the_next_one_if_the_party_has_another_price()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        Server.Switch("""{"switch":"table","saloonId":2101,"minBuyInValue":20000,"maxBuyInValue":20000}""");
        StartGame();
        UntilLobby();
        SitDown();
        Server.Switch("""{"switch":"event","kind":"pokerParty","startsIn":2,"seconds":600}""");
        _ = GameEventsManager.Instance.GetGameEvents();
        Until(() => Shows("Brass Lantern closed while you were still waiting"), "what has become of the cup", 30);
        Assert.Empty(Server.Ask(server => server.Floor.SeatsOf((int)User.UserID)));
        Click("OkButton");
        Until(() => IsOpen<SitNGoPopup>() && Shows("20,000"), "the next cup", 10);
        Assert.False(GamesController.Instance.IsPlaying);
    }

    /// <param name="isHeard">Whether the request to leave the old cup reaches the server before the connection is lost.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_waiting_for_a_cup_is_moved_although_their_connection_is_lost_meanwhile(bool isHeard)
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown();
        var cup = Table;
        var other = TournamentManager.Instance.GetRecommendedCashGameTournament()!;
        GamesController.Instance.Move(cup, new TournamentRequest(other, 5_000));
        if (isHeard)
        {
            Server.Switch("""{"switch":"hold","command":"UserLeft"}""");
            Server.Switch("""{"switch":"hold","command":"OnRoomClosed"}""");
            cup.Server.RequestToLeaveUnlessBegun();
            Until(() => Server.Ask(server => server.Floor.SeatsOf((int)User.UserID).Count) == 0, "the free seat", 20);
        }
        cup.Server.SFSConnectionState = ConnectionState.Disconnected;
        Until(() => GamesController.Instance.Active is PokerGame { Table.Seats.User: not null } now && now.Tournament == other, "the other table", 30);
        Assert.Equal([Table], GamesController.Instance.Games);
        Assert.Single(Server.Ask(server => server.Floor.SeatsOf((int)User.UserID)));
    }

    [Fact]
    public void A_player_who_still_waits_when_the_server_starts_again_hears_that_they_have_paid_nothing()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown();
        var chips = User.Chips;
        Server.Stop();
        Server.Start();
        Until(() => Shows("Brass Lantern closed while you were still waiting"), "what has become of the cup", 60);
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 20);
        Assert.Equal(chips, User.Chips);
    }

    /// <summary>The player leaves while the table still shows who has won the hand.</summary>
    [Fact]
    public void Experience_from_a_hand_is_counted_even_if_the_player_leaves_right_after_it()
    {
        SitDown();
        var cup = Table;
        var before = Experience();
        PlayOneHand(cup, [7_500, 500, 10_000, 9_500, 10_000]);
        Until(() => Experience() > before, "the end of the hand", 30);
        cup.RequestLeave();
        Until(() => cup.IsFinished, "the result", 20);
        Until(() => User.GetExperience() == Experience(), "what it has brought", 5);

        long Experience() => Server.Ask(server => server.Accounts.Get((int)User.UserID).Xp);
    }

    [Fact]
    public void After_a_break_the_blinds_are_counted_down_as_before()
    {
        SitDown();
        var before = Table;
        Server.Switch("""{"switch":"bots","break":false}""");
        Until(() => before.GetComponent<Cup>()!.RisesAt is not null, "the first hand", 40);
        Assert.InRange(before.GetComponent<Cup>()!.RisesAt!.Value - Stage.Time.Real, 60, 180);
        LoseConnection();
        Assert.InRange(before.GetComponent<Cup>()!.RisesAt!.Value - Stage.Time.Real, 60, 180);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_question_whether_the_player_is_back_disappears_when_the_cup_ends(bool leaves)
    {
        SitDown();
        Server.Switch("""{"switch":"bots","break":false}""");
        Until(() => Shows("I'm back"), "the end of his time", 240);
        if (leaves) Table.RequestLeave();
        else PlayOneHand(Table, [50, 32_950, 1_500, 1_500, 1_500]);
        Until(IsOpen<TournamentResultPopup>, "the result", 60);
        Wait(1);
        Assert.False(Shows("I'm back"));
    }

    [Fact]
    public void The_result_of_a_table_out_of_sight_waits_for_its_turn()
    {
        SitDown();
        var cup = Table;
        TableStarter.Instance.StartTournament(new TournamentRequest(TournamentManager.Instance.GetRecommendedCashGameTournament()!, 5_000));
        Until(() => Table != cup && Table.Table.Seats.User is not null, "the second table", 20);
        var cash = Table;
        PlayOneHand(cup, [500, 32_500, 1_500, 1_500, 1_500]);
        Until(() => cup.IsFinished, "the end of the cup", 40);
        Wait(2);
        Assert.Same(cash, Table);
        Assert.Null(Reachable("PlayAgainButton"));
        Assert.True(Shows("ENDED"));
        var hands = 0;
        cash.Events.OnNewHandStarted.Add((_, _) => hands++);
        Until(() => hands > 0, "another hand in front", 200);

        GamesController.Instance.ActivateView(cup);
        Until(() => Reachable("PlayAgainButton") is not null, "the result", 5);
        Click("LeaveButton");
        Until(() => Table == cash, "the other table", 10);
    }

    [Fact]
    public void A_player_who_loses_their_seat_elsewhere_still_sees_the_result_of_their_cup()
    {
        SitDown();
        var cup = Table;
        TableStarter.Instance.StartTournament(new TournamentRequest(TournamentManager.Instance.GetRecommendedCashGameTournament()!, 5_000));
        Until(() => Table != cup && Table.Table.Seats.User is not null, "the second table", 20);
        var cash = int.Parse(Table.GameId);
        GamesController.Instance.ActivateView(cup);
        PlayOneHand(cup, [500, 32_500, 1_500, 1_500, 1_500]);
        Until(() => Reachable("PlayAgainButton") is not null, "the result", 60);
        Server.Ask(server =>
        {
            var seat = server.Floor.Find(cash)!.Seats.Of((int)User.UserID)!;
            return (seat.AwaySince, seat.HandsAway) = (TimeSpan.FromMinutes(-3), 9);
        });
        Until(static () => GamesController.Instance.Games.Count == 1, "the lost seat", 60);
        Wait(3);
        Assert.IsType<TournamentResultPopup>(PopupManager.Instance.TopInSight);
        Click("LeaveButton");
        Until(() => ShowsKey("AWAY_TOO_LONG"), "the letter", 30);
    }

    [Fact]
    public void The_countdown_of_a_cup_does_not_cover_the_choice_of_one_more_table()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown();
        Until(IsOpen<WaitingForPlayersPopup>, "the waiting room", 20);
        Click("AddTable");
        Until(IsOpen<MultiTableTournamentSelectorPopup>, "the choice", 10);
        Server.Switch("""{"switch":"bots","perTable":8,"delay":1,"break":false}""");
        Until(IsOpen<GameStartingNotificationPopup>, "the countdown", 30);
        Assert.IsType<MultiTableTournamentSelectorPopup>(PopupManager.Instance.TopInSight);
    }

    [Fact]
    public void A_prize_from_a_table_out_of_sight_is_counted_when_the_player_opens_the_table()
    {
        SitDown();
        var cup = Table;
        TableStarter.Instance.StartTournament(new TournamentRequest(TournamentManager.Instance.GetRecommendedCashGameTournament()!, 5_000));
        Until(() => Table != cup && Table.Table.Seats.User is not null, "the second table", 20);
        var (cash, shown) = (Table, 0L);
        PlayOneHand(cup, [35_500, 500, 500, 500, 500]);
        Until(() =>
        {
            shown = Math.Max(shown, Wallet.Instance.ShownChips);
            return cup.IsFinished;
        }, "the end of the cup", 40);
        Assert.InRange(shown, 0, 50_000);
        Wait(4);
        Assert.Same(cash, Table);
        Assert.InRange(Wallet.Instance.ShownChips, 0, 50_000);
        Assert.False(PopupManager.Instance.IsAPopupOpen);

        GamesController.Instance.ActivateView(cup);
        Until(() => Reachable("PlayAgainButton") is not null, "the result", 5);
        // The player goes back before the prize has been counted, so it must not fly over the other table.
        GamesController.Instance.ActivateView(cash);
        var flies = false;
        Until(() =>
        {
            flies |= Stage.Root.Find<RewardFlight>().Any();
            return Wallet.Instance.ShownChips > 60_000;
        }, "the prize", 10);
        Assert.False(flies);
    }

    /// <summary>When the player asks to leave the cup for another table, its first hand has already begun on the server.</summary>
    [Fact]
    public void A_cup_that_has_begun_keeps_its_player_and_comes_back_without_taking_the_screen()
    {
        SitDown();
        var cup = Table;
        Until(() => HasBegun(cup), "the first hand", 40);
        var other = TournamentManager.Instance.GetRecommendedCashGameTournament()!;
        GamesController.Instance.Move(cup, new TournamentRequest(other, 5_000));
        cup.Server.RequestToLeaveUnlessBegun();
        TableStarter.Instance.StartTournament(new TournamentRequest(other, 5_000));
        Until(() => Table != cup && Table.Table.Seats.User is not null, "the second table", 20);
        var cash = Table;
        Assert.Contains(cup, GamesController.Instance.Games);

        cup.Server.SFSConnectionState = ConnectionState.Disconnected;
        Assert.True(cup.IsInterrupted);
        Until(() => !cup.IsInterrupted, "the cup", 30);
        Assert.Same(cash, Table);
        Assert.Equal(2, GamesController.Instance.Games.Count);
        Assert.Contains(Stage.Root.Find<MultiTablePoker>(), tile => tile.Name == $"Table {cup.GameId}" && tile.IsActiveInTree);
    }

    [Fact]
    public void A_player_who_leaves_a_running_cup_is_not_taken_to_the_table_that_replaces_it()
    {
        SitDown();
        var cup = Table;
        Until(() => HasBegun(cup), "the first hand", 40);
        // An event has replaced the cup, but the player leaves before they know that it has begun.
        GamesController.Instance.Move(cup, new TournamentRequest(TournamentManager.Instance.GetRecommendedCashGameTournament()!, 5_000));
        cup.RequestLeave();
        Until(IsOpen<TournamentResultPopup>, "the result", 10);
        Until(() => Reachable("PlayAgainButton") is not null, "the ways on", 10);
        Click("LeaveButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 20);
        Assert.Empty(GamesController.Instance.Games);
    }

    /// <summary>The next start may lead back to the cup, where the player reads what they lose by leaving.</summary>
    [Fact]
    public void The_buy_in_of_a_cup_is_known_until_the_server_has_heard_that_the_player_has_left()
    {
        SitDown();
        var cup = Table;
        Until(() => HasBegun(cup), "the first hand", 40);
        Server.Stop();
        cup.RequestLeave();
        Until(() => GamesController.Instance.Games.Count == 0, "the end of the table", 20);
        Assert.Equal(cup.BuyIn, SavedBuyIn());
        Server.Start();
        Until(() => SavedBuyIn() == 0, "the server's answer", 60);

        long SavedBuyIn() => TournamentManager.Instance.LoadBuyInForTournament(cup.Tournament, cup.GameId);
    }

    [Fact]
    public void A_player_who_has_paid_reads_what_leaving_costs_even_before_the_first_hand()
    {
        SitDown();
        Until(() => HasBegun(Table) && !IsOpen<WaitingForPlayersPopup>(), "the beginning", 40);
        Click("LeaveButton");
        Until(() => Shows("buy-in isn't refunded"), "the question", 5);
    }

    [Fact]
    public void Countdown_closes_early_when_a_player_leaves()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown();
        Until(IsOpen<WaitingForPlayersPopup>, "the waiting room", 20);
        PopupManager.Instance.Show(new CallToTable(Table));
        Server.Switch("""{"switch":"bots","perTable":8,"delay":1,"break":false}""");
        Until(IsOpen<GameStartingNotificationPopup>, "the countdown", 30);
        Assert.False(IsOpen<FriendInviteToTablePopup>());
        Server.Switch($$"""{"switch":"leave","gameId":{{Table.GameId}},"seatIndex":1}""");
        var last = "";
        Until(() =>
        {
            if (Stage.Root.Find("Countdown") is Label { IsActiveInTree: true } number) last = number.Shown;
            return !IsOpen<GameStartingNotificationPopup>();
        }, "its end", 20);
        Assert.NotEqual("0", last);
    }

    /// <param name="isEndReported">Whether the server reports the end of the countdown, or just deals the first hand.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_cup_that_is_about_to_begin_out_of_sight_is_counted_down_on_its_tile(bool isEndReported)
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown();
        var cup = Table;
        if (!isEndReported) cup.Server.On(TournamentCommands.ON_WAIT_START_ENDED, static _ => { });
        TableStarter.Instance.StartTournament(new TournamentRequest(TournamentManager.Instance.GetRecommendedCashGameTournament()!, 5_000));
        Until(() => Table != cup && Table.Table.Seats.User is not null, "the second table", 20);
        Server.Switch("""{"switch":"bots","perTable":8,"delay":1,"break":false}""");
        var tile = Stage.Root.Find<MultiTablePoker>().Single(one => one.Name == $"Table {cup.GameId}");
        foreach (var left in (ReadOnlySpan<string>)["5", "4"]) Until(() => Counts(left), left, 20);
        Until(() => cup.Table.HandNumber > 0 && !Counts("0") && tile.Find<Image>().Any(static card => card.IsActiveInTree), "its cards", 40);

        bool Counts(string left) => tile.Find<Label>().Any(label => label.IsActiveInTree && label.Text.ToString() == left);
    }

    [Theory]
    [InlineData(100, 60)]
    [InlineData(30, 30)]
    public void A_lock_opens_in_the_lobby_for_money_that_the_player_really_has(int owned, int left)
    {
        // The game still believes that the player has 100 board money.
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"gold":{{owned}}}""");
        Click("NextCard");
        Click("PlaySitNGoButton");
        HearTip();
        Assert.True(Shows("50,000"));
        Click("BuyUnlockButton");
        Until(() => Stage.Root.Find<Label>()
            .Any(static label => label.Shown.Contains("A seat there costs 50,000 chips", StringComparison.Ordinal)), "what a seat costs", 5);
        Click("NoButton");
        Wait(1);
        Assert.Equal(100, User.HalvestraMoney);
        Click("BuyUnlockButton");
        Server.Switch("""{"switch":"hold","path":"user/buy-unlock","times":1}""");
        Click("YesButton");
        Wait(1);
        Server.Switch("""{"switch":"release","path":"user/buy-unlock"}""");
        Until(() => User.HalvestraMoney == left, "the price", 10);
        var isOpen = owned != left;
        Until(() => isOpen == (Reachable("BuyUnlockButton") is null), "the answer", 5);
        Assert.Equal(!isOpen, TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 2002).Locked);
        if (!isOpen) return;
        Assert.False(IsOpen<SitNGoPopup>());
        Until(() => Stage.Root.Find<HubPanel>().Any(static card => card.IsLocked), "the lock", 2);
        // The player presses once more where "Yes" was.
        Wait(0.35f);
        ClickAt(Stage.Screen.ToPixels(Stage.Pointer.Place));
        Assert.False(PopupManager.Instance.IsAPopupOpen);
        Until(() => !Stage.Root.Find<HubPanel>().Any(static card => card.IsLocked), "the open lock", 5);
        Click("PlaySitNGoButton");
        Until(() => Reachable("PlayButton") is not null && Shows("50,000"), "the seat", 5);
    }

    [Fact]
    public void A_cup_that_a_level_has_opened_makes_room_for_one_that_the_player_can_pay()
    {
        var dear = TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 2003);
        Assert.InRange(User.Chips, 10_000, dear.MinBuyin - 1);
        TournamentManager.Instance.UnlockedTournamentsDuringGameplay.Add(dear);
        Until(() => ShowsKey(dear.LanguageKeyName), "the new cup", 10);
        Until(() => !ShowsKey(dear.LanguageKeyName) && Reachable("PlaySitNGoButton") is not null, "the usual cup", 10);
        Click("PlaySitNGoButton");
        Until(() => Shows("Take a seat") && Shows("10,000"), "a seat for 10,000 chips", 5);
    }

    [Fact]
    public void A_locked_wheel_opens_for_board_money_together_with_whatever_else_the_server_unlocks()
    {
        const int WHEEL = 3001, CUP = 2002;
        var number = Server.Ask(static server => server.Floor.Catalogue.Describe().Locations.ToList().FindIndex(static one => one.SaloonId == WHEEL));
        var template = $"/regionList/0/areas/0/areaLocations/{number}/template";
        Server.Switch($$$"""{"switch":"answer","path":"world/get-region-data","set":{"{{{template}}}/level":9,"{{{template}}}/unlockPrice":30} }""");
        Server.Switch($$"""{"switch":"answer","path":"user/buy-unlock","set":{"/result":true,"/unlockedLocations":[{{CUP}},{{WHEEL}}]} }""");
        StartGame();
        UntilLobby();
        Click("PlaySpinAndPlayButton");
        HearTip();
        Click("BuyUnlockButton");
        Click("YesButton");
        Until(() => !IsOpen<SpinAndPlayPopup>(), "the open wheel", 5);
        Assert.All(TournamentManager.Instance.Tournaments.Where(static table => table.SaloonId is WHEEL or CUP), static table => Assert.False(table.Locked));
        Until(() => Stage.Root.Find<HubPanel>().Any(static card => card.IsLocked), "the lock", 10);
        Until(() => !Stage.Root.Find<HubPanel>().Any(static card => card.IsLocked), "the open locks", 20);
        Click("PlaySpinAndPlayButton");
        Until(() => Reachable("PlayButton") is not null, "the seat", 5);
    }

    [Fact]
    public void A_lock_goes_when_the_player_reaches_its_level_while_they_look_at_it()
    {
        Click("NextCard");
        Click("PlaySitNGoButton");
        HearTip();
        Click("BuyUnlockButton");
        User.Level = 4;
        Click("YesButton");
        Until(() => Reachable("PlayButton") is not null, "the seat", 5);
        Assert.Equal(100, User.HalvestraMoney);
    }

    [Fact]
    public void A_cup_can_be_joined_again_after_its_maintenance()
    {
        Server.Switch("""{"switch":"maintenance","on":true,"saloonId":2001}""");
        Click("PlaySitNGoButton");
        HearTip();
        Click("PlayButton");
        Until(() => Cup().State == TournamentState.Maintenance, "the refusal", 20);
        Until(() =>
        {
            PopupManager.Instance.Top?.Dismiss();
            return SceneName == SceneNames.MAIN_SCENE && Reachable("PlaySitNGoButton") is not null;
        }, "the lobby", 20);
        Server.Switch("""{"switch":"maintenance","on":false,"saloonId":2001}""");
        Click("PlaySitNGoButton");
        Click("PlayButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 30);
        TournamentManager.Instance.TakeStates([]);
        Assert.Equal(TournamentState.Open, Cup().State);
    }

    [Fact]
    public void The_lobby_finds_out_by_itself_that_a_maintenance_is_over()
    {
        Server.Switch("""{"switch":"maintenance","on":true,"saloonId":2001}""");
        TournamentManager.Instance.TakeStates([new() { LocationId = 2001, State = LocationState.MAINTENANCE }]);
        Wait(65);
        Assert.Equal(TournamentState.Maintenance, Cup().State);
        Server.Switch("""{"switch":"maintenance","on":false,"saloonId":2001}""");
        Until(static () => Cup().State == TournamentState.Open, "the open cup", 65);
    }

    private static Tournament Cup() => TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 2001);

    [Fact]
    public void A_player_who_used_a_ticket_may_play_again_at_a_table_above_their_level()
    {
        SitDown();
        Table.Tournament.State = TournamentState.Locked;
        Table.Popups.Show(new TournamentResult(Table, new SitNGoResultData { place = 3 }));
        Until(() => Reachable("LeaveButton") is not null, "the result", 10);
        Assert.NotNull(Reachable("PlayAgainButton"));
    }

    [Fact]
    public void A_player_who_waits_at_a_table_that_closes_is_told_so_and_has_their_chips_back()
    {
        var chips = WaitAtTableOfLimitedTime();
        Server.Switch("""{"switch":"clock","forwardSeconds":7200}""");
        Until(() => Shows("This game is over"), "word of its end", 60);
        Until(() => SceneName == SceneNames.MAIN_SCENE && User.Chips == chips, "the lobby", 20);
        Assert.DoesNotContain(TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo), static table => table.SaloonId == 2001);
    }

    [Fact]
    public void A_cup_that_is_being_counted_down_begins_although_its_table_closes()
    {
        WaitAtTableOfLimitedTime();
        var cup = Table;
        Server.Switch("""{"switch":"bots","perTable":8,"delay":1,"break":false}""");
        Until(IsOpen<GameStartingNotificationPopup>, "the countdown", 30);
        Server.Switch("""{"switch":"clock","forwardSeconds":7200}""");
        _ = GameEventsManager.Instance.GetGameEvents();
        Until(() => cup.Tournament.IsOver, "the end of its time", 3);
        Assert.False(HasBegun(cup));
        Until(() => HasBegun(cup), "the first hand", 40);
        Wait(1);
        Assert.Contains(cup, GamesController.Instance.Games);
        Assert.False(Shows("This game is over"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_at_another_table_is_told_that_an_offered_cup_has_closed(bool isAtTable)
    {
        OpenForLimitedTime();
        var cup = TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 2001);
        if (isAtTable)
        {
            var cash = TournamentManager.Instance.GetRecommendedCashGameTournament()!;
            SitDownAt(new(cash, cash.MinBuyin));
        }
        CupOffers.Join(cup, cup.MinBuyin);
        Until(IsOpen<SitNGoPopup>, "the offer", 10);
        Server.Switch("""{"switch":"clock","forwardSeconds":7200}""");
        TimeManager.Instance.ServerTime += 7_200_000;
        Until(() => !IsOpen<SitNGoPopup>(), "the end of the offer", 20);
        Wait(1);
        Assert.Equal(isAtTable, Shows("This game is over"));
    }

    /// <summary>Takes a seat at a table that closes in an hour. Nobody else comes. Returns the player's chips before that.</summary>
    private long WaitAtTableOfLimitedTime()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        OpenForLimitedTime();
        var chips = User.Chips;
        SitDown();
        Until(IsOpen<WaitingForPlayersPopup>, "the waiting room", 20);
        return chips;
    }

    [Fact]
    public void The_countdown_begins_once_even_if_the_server_reports_each_of_its_seconds()
    {
        SitDown();
        var begun = 0;
        Table.GetComponent<Cup>()!.Starting.Add(_ => begun++);
        Until(() => Table.Table.BeginsAt is not null, "the countdown", 20);
        for (var seconds = 4; seconds > 1; seconds--)
        {
            Wait(1);
            var report = new WaitStartStartedData { countdownTime = seconds }.ToSocketObject();
            report[TableCommands.SOURCE_ROOM] = Table.GameId;
            Table.Server.Receive(TournamentCommands.ON_WAIT_START_STARTED, report);
        }
        Assert.Equal(1, begun);
    }

    [Fact]
    public void A_cup_keeps_its_price_for_players_who_return_even_if_the_server_sends_no_highest_buy_in()
    {
        Server.Faults.EditResult = static result =>
        {
            if ($"{result["cmd"]}" != "GetRegionData") return;
            foreach (var location in result["regionList"]![0]!["areas"]![0]!["areaLocations"]!.AsArray())
                if ($"{location!["type"]}" == SaloonTypes.SIT_N_GO) location["template"]!.AsObject().Remove("maxBuyInValue");
        };
        StartGame();
        UntilLobby();
        SitDown();
        Until(() => Table.Table.HasBegun, "the cup", 30);
        StartGame();
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 30);
        Assert.Equal(10_000, Table.BuyIn);
    }

    /// <summary>Starts the game again with a cup whose table closes in an hour.</summary>
    private void OpenForLimitedTime()
    {
        var (place, now) =
            (Server.Ask(static game => game.Floor.Catalogue.Describe().Locations.ToList().FindIndex(static location => location.SaloonId == 2001)),
            TimeManager.Instance.GetLongServerTimeSeconds());
        var location = $"/regionList/0/areas/0/areaLocations/{place}";
        Server.Switch($$"""
            {"switch":"answer","path":"world/get-region-data","times":1,
             "set":{"{{location}}/limitedTime":true,"{{location}}/startTime":{{now - 3_600}},"{{location}}/endTime":{{now + 3_600}} } }
            """);
        StartGame();
        UntilLobby();
    }

    private void SitDown()
    {
        Click("PlaySitNGoButton");
        HearTip();
        Click("PlayButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 30);
    }

    /// <summary>Closes the explanation that appears at a first visit.</summary>
    private void HearTip()
    {
        Until(IsOpen<TipPopup>, "the tip", 10);
        while (IsOpen<TipPopup>())
        {
            Key(Engine.Input.Key.Space);
            Wait(0.2f);
        }
    }

    private bool HasBegun(PokerGame cup) => Server.Ask(server => server.Floor.Find(int.Parse(cup.GameId)) is Server.Cups.TournamentTable { HasBegun: true });

    /// <summary>Lets everybody go all in. The player has kings, and the next seat deuces or aces, depending on who should win.</summary>
    private void PlayOneHand(PokerGame game, long[] stacks)
    {
        var wins = stacks[0] > stacks[1];
        Until(() => HasBegun(game), "the first hand", 40);
        game.Events.OnTurnStart.Add((_, turn, player) =>
        {
            if (player.IsClientUser) game.Decisions.Answer(PokerPlayer.Action.RAISE, turn.ChipsAmount);
        });
        var moves = string.Join(',', stacks.Index().Skip(1).Select(static seat => $"[{seat.Index},4,{seat.Item - (seat.Index == 1 ? 100 : 0)}]"));
        var cards = $"Kc {(wins ? "2c" : "Ac")} 3c 4c 5c Kd {(wins ? "2d" : "Ad")} 8d 9d Td 7h 7s Jh Qs 6h";
        Server.Switch($$"""
            {"switch":"hand","gameId":{{game.GameId}},"button":4,"stacks":[{{string.Join(',', stacks)}}],"cards":"{{cards}}","moves":[{{moves}}]}
            """);
        Server.Switch("""{"switch":"bots","break":false}""");
    }
}
