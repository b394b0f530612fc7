using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.Game.LuckyDice;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Shop;
using Quillfern.Game.Vault;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Poker;

/// <summary>Plays from the lobby to a table and back, by clicks and against the real server.</summary>
public sealed class SitDownTests : GameTest
{
    public SitDownTests()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0,"seed":7}""");
        StartGame();
        SignIn();
    }

    private static PokerGame? Table => GamesController.Instance.Active as PokerGame;

    [Fact]
    public void A_table_can_be_joined_even_if_its_server_sends_its_time_as_a_whole_number()
    {
        Server.Faults.EditMessage = static (command, message) =>
        {
            foreach (var name in (string[])["serverTime", "clientTime"])
                if (message.Contains(name)) message[name] = (long)message.Double(name);
            return message;
        };
        SitDown();
        Wait(15);
        Assert.Equal(ConnectionState.Online, Table!.Server.SFSConnectionState);
    }

    [Fact]
    public void The_player_sits_down_raises_and_takes_their_chips_home()
    {
        SitDown();
        Assert.Equal(45_000, User.Chips);
        Click("RaiseButton");
        Stage.Keyboard.Escape();
        Assert.Equal((false, null), (IsSeen("RaiseSlider"), PopupManager.Instance.TopInSight));
        Click("RaiseButton");
        Wait(0.3f);
        // The villagers don't answer before the player has left, so that nobody wins the hand.
        Server.Switch("""{"switch":"bots","perTable":2,"delay":60}""");
        var before = Table!.Table.Seats.User!.UserChips;
        Click("RaiseButton");
        Until(() => Table.Table.Seats.User.UserChips < before, "the raise", 10);
        Assert.Equal(Server.Ask(game => game.Accounts.Get((int)User.UserID).ChipsAtTables), GamesController.Instance.GetTotalUserChipsInGames());

        var left = Table.Table.Seats.User.UserChips;
        Click("LeaveButton");
        Click("YesButton");
        UntilBackInLobby();
        Assert.Equal(45_000 + left, User.Chips);
    }

    [Fact]
    public void A_player_who_wants_to_leave_is_told_that_their_bet_stays_until_they_have_folded()
    {
        // There are only two players, so that each has posted a blind. No other hand begins after this one.
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0}""");
        SitDown();
        Until(() => IsSeen("FoldButton"), "the player's turn", 30);
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0,"break":true}""");
        Click("LeaveButton");
        Assert.True(Shows("What you have bet stays in the pot"));
        Click("NoButton");
        Click("FoldButton");
        Until(() => Table!.Table.Seats.User!.UserHasFolded, "the fold", 10);
        Click("LeaveButton");
        Assert.True(Shows("Your chips go back to your purse"));
    }

    /// <summary>The player leaves while the table still shows who has won the hand.</summary>
    [Fact]
    public void Experience_from_a_hand_is_counted_even_if_the_player_leaves_right_after_it()
    {
        SitDown();
        Click("FoldButton");
        Until(() => Experience() > 0, "the end of the hand", 30);
        Table!.RequestLeave();
        UntilBackInLobby();
        Until(() => User.GetExperience() == Experience(), "what it has brought", 5);

        long Experience() => Server.Ask(server => server.Accounts.Get((int)User.UserID).Xp);
    }

    [Fact]
    public void The_garden_is_shown_while_the_server_looks_for_a_seat()
    {
        Server.Switch("""{"switch":"hold","path":"poker/play-game","times":1}""");
        ChooseSeat();
        Until(() => SceneName == SceneNames.POKER_SCENE, "the garden", 10);
        Wait(1);
        Assert.Null(Table);
        Assert.Single(Stage.Root.Find<TableBackdrop>());
        Server.Switch("""{"switch":"release","path":"poker/play-game"}""");
        Until(() =>
        {
            // The backdrop stays opaque while the table appears in front of it.
            Assert.Equal(1, Stage.Root.Find<TableBackdrop>().Max(Opacity));
            return Table?.Table.Seats.User is not null;
        }, "the seat", 10);
        Assert.Single(Stage.Root.Find<TableBackdrop>());

        static float Opacity(Node node) => node.Alpha * (node.Parent is { } parent ? Opacity(parent) : 1);
    }

    [Fact]
    public void Tables_come_into_sight_with_their_players()
    {
        // Four hundredths of a second are enough to see an empty table.
        Server.Switch("""{"switch":"delay","milliseconds":40}""");
        ChooseSeat();
        UntilSeated(tables: 1);
        GamesController.Instance.EnqueueGame(new TournamentRequest(Table!.Tournament, Table.Tournament.MinBuyin));
        UntilSeated(tables: 2);

        void UntilSeated(int tables) => Until(() =>
        {
            var isCovered = Stage.Root.Find<SceneCover>().Any(static cover => cover is { IsActiveInTree: true, Alpha: 1 });
            Assert.True(isCovered || SceneName != SceneNames.POKER_SCENE || Table is { Table.Seats.User: not null });
            return !SceneLoadManager.Instance.IsLoadingScene && GamesController.Instance.Games.Count == tables && Table == GamesController.Instance.Games[^1];
        }, $"table {tables}", 20);
    }

    [Fact]
    public void A_player_who_loses_the_line_in_their_turn_finds_seat_stack_and_answers_again()
    {
        SitDown();
        Until(() => IsSeen("FoldButton"), "the player's turn", 20);
        while (Table!.Table.TableCards.Count == 0)
        {
            Click("CallButton");
            Until(() => IsSeen("FoldButton"), "the next own turn", 40);
        }
        var (user, seat, hasLost) = (Table.Table.Seats.User!, Table.Table.Seats.UserSeat, false);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() =>
        {
            // The connection is back so soon that nobody could read the news.
            Assert.Null(PopupManager.Instance.TopInSight);
            hasLost |= !IsSeen("FoldButton");
            return hasLost && IsSeen("FoldButton");
        }, "the answers", 10);
        Assert.Equal((seat, user.UserChips), (Table.Table.Seats.UserSeat, Table.Table.Seats.User!.UserChips));
        Assert.Equal(user.UserCards, Table.Table.Seats.User.UserCards);
        // The bets of all rounds count as the player's chips until the hand is over.
        Assert.Equal(Server.Ask(game => game.Accounts.Get((int)User.UserID).ChipsAtTables), GamesController.Instance.GetTotalUserChipsInGames());
        Click("FoldButton");
        Until(() => Table.Table.Seats.User.UserHasFolded, "the fold", 10);
    }

    [Fact]
    public void After_a_lost_connection_the_seats_show_the_same_moves_and_no_mark_is_announced_again()
    {
        SitDown();
        Click("FoldButton");
        // Marks begin with the second hand.
        Until(() => Reachable("FoldButton") is not null && HasLeader() && !ShowsKey("CHIP_LEADER"), "the next own turn", 40);
        var (moves, bets) = (Moves(), Bets());
        Assert.All(moves, static move => Assert.NotNull(move));
        LoseConnection();
        Until(() => Reachable("FoldButton") is not null && HasLeader(), "the answers", 10);
        Assert.Equal(moves, Moves());
        Assert.Equal(bets, Bets());
        Wait(0.3f);
        Assert.False(ShowsKey("CHIP_LEADER"));

        bool HasLeader() => Table!.View!.Find<Image>().Any(static image => image is { Name: "ChipLeader", IsActiveInTree: true });
        string Bets() => string.Join(' ', Table!.View!.Find<PokerBetView>().Where(static bet => bet.Amount > 0).Select(static bet => bet.State).Order());
        GameState?[] Moves() => [.. Table!.View!.Seats.Where(static seat => !seat.Player.IsClientUser)
            .OrderBy(static seat => seat.Player.ServerSeatIndex).Select(static seat => seat.State.Current)];
    }

    [Fact]
    public void After_a_lost_connection_the_player_still_sees_the_cards_that_they_have_folded()
    {
        SitDown();
        Until(() => Reachable("FoldButton") is not null, "the player's turn", 20);
        // The hand goes on only when the player is back.
        Server.Switch("""{"switch":"bots","perTable":2,"delay":60}""");
        Click("FoldButton");
        Until(() => Table!.Table.Seats.User!.UserHasFolded, "the fold", 10);
        LoseConnection();
        Assert.Contains(Table!.View!.Find<HoleCards>(), static cards =>
            cards.Find<PokerCardView>().All(static card => card is { IsFaceUp: true, IsActiveInTree: true }));
        Assert.False(ShowsKey("WAIT_FOR_NEXT_HAND"));
    }

    [Fact]
    public void An_answer_chosen_ahead_is_given_without_asking()
    {
        // The villager's delay gives the player time to pre-select an answer.
        Server.Switch("""{"switch":"bots","perTable":2,"delay":3}""");
        SitDown();
        PokerPlayer.Action? done = null;
        var isAsked = false;
        Table!.Events.OnMove.Add((_, move, player) => done = player.IsClientUser && move.type > PokerPlayer.Action.BIGBLIND ? move.type : done);
        // If the player is first to act in this hand, their turn comes before they can pre-select.
        Until(() => IsSeen("CallAny") || IsSeen("CallButton"), "cards", 60);
        if (IsSeen("CallButton")) Click("CallButton");
        Until(() => IsSeen("CallAny"), "a moment to choose", 60);
        Click("CallAny");
        done = null;
        Until(() => done is not null || (isAsked |= IsSeen("FoldButton")), "the answer", 100);
        Assert.Equal((PokerPlayer.Action.CALL, false), (done, isAsked));
    }

    /// <summary>The player holds two sevens, and the first card on the board is the third one.</summary>
    [Fact]
    public void The_ranking_marks_the_own_hand_and_follows_the_board()
    {
        Server.Switch("""{"switch":"bots","perTable":1,"delay":5}""");
        SitDown();
        Until(() => Table!.Table.Seats.Players.Count > 1, "somebody to play with", 20);
        var (seat, other) = (Table!.Table.Seats.UserSeat, Table.Table.Seats.Players.First(static player => !player.IsClientUser).ServerSeatIndex);
        Server.Switch($$"""{"switch":"hand","gameId":{{Table.GameId}},"button":{{seat}},"cards":"Kh 7c Qd 7d 7s 2h 9c Jd 3s","moves":[[{{other}},3,0]]}""");
        while (true)
        {
            Until(() => IsSeen("FoldButton"), "the player's turn", 40);
            if (Table.Table.Seats.User!.UserCards.TrueForAll(static card => card.Value == CardValue.Seven)) break;
            Click("FoldButton");
        }
        Click("CallButton");
        Click("MenuButton");
        Click("hand_ranking");
        Until(() => Marked().Contains("Pair"), "the own hand in the ranking", 5);
        Until(() => Marked().Contains("Three of a kind"), "the next card", 20);
        // Lessons have to wait until the player has left the table.
        Click("PlayTutorialButton");
        Until(() => Stage.Root.Find<Label>().Any(static label => label is { IsActiveInTree: true, Shown: "You're playing" }), "the message", 5);

        IEnumerable<string> Marked() =>
            Stage.Root.Find<Label>().SingleOrDefault(static label => label.Shown == LanguageManager.GetTranslation("YOU_HOLD_THIS").ToUpperInvariant())
                ?.Parent!.Parent!.Find<Label>().Select(static label => label.Shown) ?? [];
    }

    [Fact]
    public void The_last_hand_can_be_read_during_the_next_one_and_makes_way_for_the_answers()
    {
        SitDown();
        Until(() => Reachable("FoldButton") is not null, "the player's turn", 40);
        Click("FoldButton");
        Until(() => Table!.Table.LastHand is not null && Reachable("FoldButton") is not null, "the player's turn in the next hand", 60);
        Click("MenuButton");
        Click("clock");
        Until(PopupManager.Instance.IsPopupOpen<LastHandResultPopup>, "the last hand", 5);
        Click("Table " + Table!.GameId);
        Until(() => Reachable("FoldButton") is not null, "the answers", 10);
    }

    [Fact]
    public void A_press_on_the_own_chips_leads_to_the_merchant_from_a_table_too()
    {
        SitDown();
        Until(static () => ShopManager.Instance.IsShopReady, "the shelves", 20);
        Until(() =>
        {
            if (PopupManager.Instance.IsPopupOpen<ShopPopup>()) return true;
            // The table may still be covered.
            var counter = Stage.Root.Find("ChipCounter")!;
            ClickAt(Stage.Screen.ToPixels(counter.ToWorld(counter.Box.Centre)));
            return false;
        }, "the cart", 20);
    }

    [Fact]
    public void Windows_opened_at_a_table_are_explained_only_outside_the_players_turn()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0.5}""");
        SitDown();
        SaveAndLoadProxy.Instance.SaveInt($"TIP_{TipId.VaultIntro}", 0);
        Until(() => Reachable("FoldButton") is not null, "the player's turn", 40);
        PopupManager.Instance.Show<VaultPopup>();
        Assert.False(PopupManager.Instance.IsPopupOpen<TipPopup>());
        PopupManager.Instance.Hide<VaultPopup>();
        Until(() => Reachable("CallButton") is not null, "the answers", 10);
        Click("CallButton");
        Until(() => PopupManager.Instance.TableOnScreen is { WaitsForPlayer: false }, "the turns of the others", 10);
        PopupManager.Instance.Show<VaultPopup>();
        Assert.True(PopupManager.Instance.IsPopupOpen<TipPopup>());
    }

    /// <param name="isChosen">Whether the player has opened one of the small games; otherwise they are still choosing one.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Small_games_close_when_the_players_turn_begins(bool isChosen)
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0.5}""");
        SitDown();
        Until(() => Reachable("FoldButton") is not null, "the player's turn", 40);
        Click("CallButton");
        Until(() => PopupManager.Instance.TableOnScreen is { WaitsForPlayer: false }, "the turns of the others", 10);
        if (isChosen) PopupManager.Instance.Show<LuckyDicePopup>();
        // The button is pressed directly, since a window that is opened during the player's turn would stay.
        else ((Pressable)Stage.Root.Find("SideGamesButton")!).Press();
        Assert.True(IsOpen());
        Until(() => Reachable("FoldButton") is not null, "the next own turn", 60);
        Assert.False(IsOpen());

        bool IsOpen() => isChosen ? PopupManager.Instance.IsPopupOpen<LuckyDicePopup>() : IsSeen("SideGame_dice/cup");
    }

    /// <summary>
    /// The player's level is too low to play at several tables, so they usually see no tiles of tables. The tile that calls them must
    /// appear all the same.
    /// </summary>
    [Fact]
    public void During_the_players_turn_one_press_leads_from_open_windows_back_to_the_table()
    {
        Server.Switch("""{"switch":"answer","path":"config/get-config","times":1,"set":{"/dataPairList/MIN_LEVEL_FOR_MULTITABLE":"5"}}""");
        StartGame();
        UntilLobby();
        SitDown();
        Until(() => Reachable("FoldButton") is not null, "the player's turn", 40);
        Assert.Null(Reachable("Table " + Table!.GameId));
        Table.Popups.Show(new DecisionPopupParams());
        foreach (var message in (string[])["one", "two"]) PopupManager.Instance.Show(new MessagePopupParams { Message = message });
        Click("Table " + Table.GameId);
        Until(() => Reachable("FoldButton") is not null, "the answers", 10);
        Assert.Null(PopupManager.Instance.TopInSight);
        Until(() => Reachable("Table " + Table.GameId) is null, "the end of the call", 10);
    }

    private bool IsSeen(string name) => Stage.Root.Find(name) is { IsActiveInTree: true };

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(8)]
    [InlineData(9)]
    public void At_a_table_of_any_size_the_player_has_cards_and_answers(int seats)
    {
        Server.Switch($$"""{"switch":"table","saloonId":1001,"seatCount":{{seats}}}""");
        StartGame();
        UntilLobby();
        SitDown();
        Until(() => Reachable("FoldButton") is not null, "the player's turn", 40);
        Assert.Equal(seats, Table!.Table.Seats.Size);
        Assert.Equal(2, Table.Table.Seats.User!.UserCards.Count);
        Assert.True(Table.Find<PokerView>().Single().UserSeat!.Ring.Active);
    }

    /// <summary>Each further try shows that the refusal before it hasn't blocked anything.</summary>
    [Fact]
    public void A_player_who_is_refused_reads_why_stands_in_the_lobby_and_can_try_again()
    {
        (int Code, string Key)[] refusals =
        [
            (801, ""), (803, ""), (804, ""), (805, "sorry_game_table_is_full"), (805, "kicked_for_inactive"), (808, ""), (810, ""), (829, ""), (830, ""),
        ];
        foreach (var (code, key) in refusals)
        {
            Server.Switch($$"""{"switch":"error","path":"poker/play-game","times":1,"messageCode":{{code}},"languageKey":"{{key}}"}""");
            ChooseSeat();
            Click("OkButton");
            UntilBackInLobby();
        }
        Server.Switch("""{"switch":"maintenance","on":true,"saloonId":1001}""");
        ChooseSeat();
        Click("OkButton");
        UntilBackInLobby();
        Server.Switch("""{"switch":"maintenance","on":false,"saloonId":1001}""");
        SitDown();
        Assert.Equal(45_000, User.Chips);
    }

    [Fact]
    public void A_player_whose_table_is_closed_for_maintenance_reaches_the_lobby_even_if_the_server_lists_no_states()
    {
        SitDown();
        Server.Switch("""{"switch":"answer","path":"poker/play-game","set":{"/cmd":"OnSaloonMaintenance"},"remove":["/id","/serverIp"]}""");
        StartGame();
        Until(() => Shows("Back to the village"), "the explanation", 30);
        PopupManager.Instance.TopInSight!.Dismiss();
        UntilBackInLobby();
    }

    [Fact]
    public void Players_can_go_on_playing_while_they_join_another_table()
    {
        SitDown();
        Server.Switch("""{"switch":"hold","path":"poker/play-game"}""");
        TableStarter.Instance.StartTournament(new TournamentRequest(Table!.Tournament, 5_000));
        Wait(1);
        Click("FoldButton");
        Assert.Null(Reachable("AddTable"));
        Server.Switch("""{"switch":"release","path":"poker/play-game"}""");
        Until(() => GamesController.Instance.Games.Count == 2 && Reachable("AddTable") is not null, "the second table", 30);
        Assert.Equal(["Copse Corner 1", "Copse Corner 2"], MessagingManager.Instance.GetChatsByChannel(Channel.Table)
            .Select(static talk => TableTalk.NameOf(talk).ToString()).Order());
    }

    [Fact]
    public void A_table_that_has_closed_for_a_while_is_offered_to_nobody()
    {
        SitDown();
        var table = Table!.Tournament;
        Server.Switch("""{"switch":"maintenance","on":true,"saloonId":1001}""");
        Until(() => Shows("closes for a while after this hand"), "the notice", 60);
        UntilBackInLobby();
        Assert.Equal(TournamentState.Maintenance, table.State);

        ApplicationManager.Instance.RestartGame();
        UntilLobby();
        Assert.False(Shows("closes for a while after this hand"));
        Assert.Equal(TournamentState.Maintenance, TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001).State);
    }

    [Fact]
    public void A_player_who_looks_for_one_more_table_sees_at_once_that_one_closes()
    {
        SitDown();
        var name = $"Play {Table!.Tournament.Uid} {Table.Tournament.MinBuyin}";
        PopupManager.Instance.Show(new MultiTableChoice(5_000));
        Until(() => Written() == "Play", "the open table", 5);
        Server.Switch("""{"switch":"maintenance","on":true,"saloonId":1001}""");
        Until(() => Written() == "Back soon", "the table that closes", 5);
        // The table must still be closed when it comes onto the screen again.
        GamesControllerEvents.OnGameActivated.Raise(Table);
        Assert.Equal(TournamentState.Maintenance, Table.Tournament.State);

        // When the player looks again, the choice shows which tables have closed meanwhile.
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Server.Switch("""{"switch":"maintenance","on":true,"saloonId":1002}""");
        var other = TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1002);
        name = $"Play {other.Uid} {other.MinBuyin}";
        ((Pressable)Stage.Root.Find("AddTable")!).Press();
        Until(() => Written() == "Back soon", "the other table", 5);

        string? Written() => (Stage.Root.Find(name) as Button)?.Text.ToString();
    }

    [Fact]
    public void A_player_who_enters_a_table_over_a_slow_line_sees_a_spinner_and_no_talk_of_a_lost_seat()
    {
        Server.Switch($$"""{"switch":"silent","where":"socket","command":"{{TableCommands.INIT_ROOM}}"}""");
        ChooseSeat();
        Until(() => Stage.Root.Find("TableLoader") is { IsActiveInTree: true }, "the spinner", 10);
        Assert.Null(PopupManager.Instance.TopInSight);
        Server.Switch("""{"switch":"reset"}""");
        Until(() => Table?.Table.Seats.User is not null, "the seat", 10);
        Assert.False(Stage.Root.Find("TableLoader") is { IsActiveInTree: true });
    }

    [Fact]
    public void A_table_that_turns_a_player_away_says_so_and_stops_trying()
    {
        Server.Switch("""{"switch":"refuse","where":"socket","times":1}""");
        ChooseSeat();
        Until(() => ShowsKey("CONNECTION_FAILED"), "the news", 10);
        var player = (int)User.UserID;
        Until(() => !Server.Ask(server => server.Floor.Tables.Any(table => table.Seats.Knows(player))), "his chair to be free", 5);
        Wait(3);
        Assert.False(PopupManager.Instance.IsPopupOpen<ReconnectingPopup>());
        Click("OkButton");
        UntilBackInLobby();
    }

    [Fact]
    public void A_server_that_does_not_answer_holds_nobody_who_wants_to_go()
    {
        SitDown();
        Server.Switch("""{"switch":"silent","where":"socket","seconds":12}""");
        Click("LeaveButton");
        Click("YesButton");
        var asked = Stage.Time.Real;
        UntilBackInLobby();
        Assert.InRange(Stage.Time.Real - asked, 4, 7);
        Wait(15);
        Assert.Equal(SceneNames.MAIN_SCENE, SceneName);
    }

    [Fact, AlsoOtherServer]
    public void A_player_who_has_lost_everything_gets_chips_from_the_house_and_sits_down_again()
    {
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":700}""");
        StartGame();
        UntilLobby();
        Click("ClaimButton");
        Until(() => User.Chips == 5_700, "chips from the house", 10);
        // The small table is proposed, but the player wants to go to another one.
        Until(() => PopupManager.Instance.IsPopupOpen<StartCashGamePopup>(), "the small table", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        SitDown();
        Until(() => User.Chips == 700, "the price of the seat", 10);
    }

    /// <summary>The player's last chips are on the table, and the cards are prepared so that they lose them.</summary>
    /// <param name="spent">Chips that the game still shows in the purse, although they have been spent.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(5_000)]
    public void A_player_who_goes_broke_at_the_table_is_helped_there_and_buys_in_again(long spent)
    {
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":{{5_000 + spent}}}""");
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0}""");
        StartGame();
        UntilLobby();
        SitDown();
        var seat = Table!.Table.Seats.UserSeat;
        Until(() => Table.Table.Seats.Players.Count > 1, "somebody to play with", 20);
        var other = Table.Table.Seats.Players.First(player => !player.IsClientUser).ServerSeatIndex;
        Server.Switch($$"""
            {"switch":"hand","gameId":{{Table.GameId}},"button":{{seat}},"cards":"Ah 2c Ad 7d As Ac 9h 9d 3s","moves":[[{{other}},3,0]]}
            """);
        while (true)
        {
            Until(() => IsSeen("FoldButton"), "the player's turn", 30);
            if (Table.Table.Seats.User!.UserCards.Contains(new PokerCardData(0, 0))) break;
            Click("FoldButton");
        }
        Click("RaiseButton");
        Click("ALL_IN");
        Wait(0.3f);
        Click("RaiseButton");
        // The question appears above whatever the player is reading.
        PopupManager.Instance.Show(new MessagePopupParams());
        Until(() => Reachable("PlayButton") is not null, "the question", 30);
        Assert.True(Shows("You play on with"));
        // To players who return to the table, the server repeats this.
        var button = Reachable("PlayButton");
        Table.Events.OnRebuyOffered.Raise(new());
        Wait(0.5f);
        Assert.Same(button, Reachable("PlayButton"));
        Assert.Equal(spent, User.Chips);
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":0}""");
        Click("PlayButton");
        Click("ClaimButton");
        Until(() => User.Chips == 5_000, "the help", 20);
        Click("PlayButton");
        Until(() => Table?.Table.Seats.User?.UserChips == 5_000, "new chips on the table", 20);
        Assert.Equal(0, User.Chips);
    }

    [Fact]
    public void Two_tables_are_played_side_by_side_and_left_one_after_the_other()
    {
        var (first, second) = SitDownTwice();
        Assert.Equal(40_000, User.Chips);
        Stage.Keyboard.Escape();
        Click("Table " + first.GameId);
        Assert.Same(first, Table);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
        Click("Table " + second.GameId);
        Click("NoButton");
        Click("Table " + first.GameId);
        for (var left = 2; left > 0; left--)
        {
            Click("LeaveButton");
            Click("YesButton");
            Until(() =>
            {
                // No frame may show a table without its dealer.
                Assert.True(Table is null || Table.Find<PokerView>().Single().Dealer.View.Active);
                return GamesController.Instance.Games.Count == left - 1;
            }, "a closed table", 10);
        }
        UntilBackInLobby();
        Assert.InRange(User.Chips, 49_000, 51_000);
    }

    [Fact]
    public void Opening_a_table_at_which_the_player_is_away_brings_them_back_there()
    {
        Server.Switch("""{"switch":"table","saloonId":1001,"userDecisionTime":1}""");
        var (first, second) = SitDownTwice();
        Until(() => first.Table.Seats.User!.IsAway && second.Table.Seats.User!.IsAway, "the end of his time", 60);
        Click("Table " + first.GameId);
        Until(() => !first.Table.Seats.User!.IsAway, "him", 10);
        Assert.Same(first, Table);
        // The other table comes onto the screen by itself.
        first.RequestLeave();
        Until(() => Table == second, "the other table", 20);
        Wait(1);
        Assert.True(second.Table.Seats.User!.IsAway);
    }

    [Fact]
    public void The_ticking_of_the_last_seconds_ends_when_the_player_goes_to_another_table()
    {
        var (first, second) = SitDownTwice();
        second.View!.UserSeat!.Ring.Start(2);
        Stage.Step();
        Assert.True(SoundManager.Instance.IsPlaying(SoundNames.DECISION_TIMER));
        GamesController.Instance.ActivateView(first);
        Wait(0.3f);
        Assert.False(SoundManager.Instance.IsPlaying(SoundNames.DECISION_TIMER));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_switch_for_filling_up_stacks_reaches_open_tables_at_once(bool isOn)
    {
        TournamentManager.Instance.AutoTopOff = !isOn;
        SitDown();
        var table = int.Parse(Table!.GameId);
        Assert.Equal(!isOn, TopsOff());
        TournamentManager.Instance.AutoTopOff = isOn;
        Until(() => TopsOff() == isOn, "the server", 5);

        bool TopsOff() => Server.Ask(server => server.Floor.Find(table)!.Seats.Of((int)User.UserID)!.TopsOff);
    }

    /// <summary>Beginners sit down without the switch. It is on when they first see it, which is when they buy in at another table.</summary>
    [Fact]
    public void A_player_who_first_sees_the_switch_for_filling_up_stacks_has_chosen_it_for_their_open_tables_too()
    {
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":5}""");
        StartGame();
        UntilLobby();
        var kind = TournamentManager.Instance.GetRecommendedCashGameTournament()!;
        TableStarter.Instance.StartTournament(new TournamentRequest(kind, kind.MinBuyin));
        Until(static () => Table?.Table.Seats.User is not null, "the seat", 20);
        var table = int.Parse(Table!.GameId);
        PopupManager.Instance.Show(new CashGameBuyIn(kind));
        Until(() => Reachable("AutoTopOffToggle") is not null, "the switch", 10);
        Wait(1);
        Assert.False(TopsOff());
        Click("PlayButton");
        Until(TopsOff, "the first table", 10);

        bool TopsOff() => Server.Ask(server => server.Floor.Find(table)!.Seats.Of((int)User.UserID)!.TopsOff);
    }

    /// <summary>The purse was in their place while the player chose the table.</summary>
    [Fact]
    public void In_a_tall_window_the_villages_buttons_are_beside_the_first_table()
    {
        Stage.Resize(800, 1100);
        SitDown();
        Until(() => Reachable("MissionsButton") is not null, "the missions", 20);
    }

    [Fact]
    public void A_player_whose_time_is_up_reads_what_that_means_until_they_are_back()
    {
        Server.Switch("""{"switch":"table","saloonId":1001,"userDecisionTime":1}""");
        SitDown();
        Assert.False(ShowsKey("AWAY_UNTIL_BACK"));
        Until(() => ShowsKey("AWAY_UNTIL_BACK"), "the end of their time", 60);
        Click("BackButton");
        Until(() => !ShowsKey("AWAY_UNTIL_BACK"), "the player", 10);
    }

    /// <summary>The player gets a letter, since a window would cover the cards of the table on the screen.</summary>
    [Fact]
    public void A_player_who_loses_their_seat_at_another_table_hears_of_it_by_a_letter()
    {
        var (first, second) = SitDownTwice();
        StayAwayFrom(first);
        Until(() => ShowsKey("AWAY_TOO_LONG"), "the letter", 60);
        Assert.Equal([second], GamesController.Instance.Games);
        Assert.Null(PopupManager.Instance.TopInSight);
    }

    [Fact]
    public void A_player_who_loses_both_seats_while_they_are_away_reads_about_both()
    {
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":5}""");
        foreach (var kind in (int[])[1001, 1002]) Server.Switch($$"""{"switch":"table","saloonId":{{kind}},"userDecisionTime":1}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        foreach (var kind in TournamentManager.Instance.GetCurrentActiveTournamentsByType(TournamentType.CashGame).Take(2).ToArray())
        {
            TableStarter.Instance.StartTournament(new TournamentRequest(kind, kind.MinBuyin));
            Until(() => Table?.Tournament == kind && Table.Table.Seats.User is not null, "a seat", 20);
        }
        Until(() => GamesController.Instance.Games.All(static game => game.Table.Seats.User is { IsAway: true }), "the end of their time", 120);
        var tables = GamesController.Instance.Games.Cast<PokerGame>().ToArray();
        foreach (var table in tables)
        {
            StayAwayFrom(table);
            Until(() => !GamesController.Instance.Games.Contains(table), "the lost seat", 60);
            Wait(10);
        }
        foreach (var table in tables)
        {
            Until(() => Shows($"You didn't play at {LanguageManager.GetTranslation(table.Tournament.LanguageKeyName)}"), "the news", 10);
            Click("OkButton");
        }
    }

    [Fact]
    public void A_level_pays_at_the_table_and_opens_others_in_the_lobby()
    {
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"xp":95}""");
        StartGame();
        UntilLobby();
        SitDown();
        Until(() => IsSeen("FoldButton"), "the player's turn", 30);
        // Another hand would cost the player more blinds.
        Server.Switch("""{"switch":"bots","break":true}""");
        Click("FoldButton");
        Until(() => User.Level == 2, "the next level", 20);
        Until(() => Wallet.Instance.ShownChips == User.Chips, "its chips", 10);
        Click("LeaveButton");
        Click("YesButton");
        Until(() => Shows("MILL BANK"), "the table that has opened", 20);
        Assert.InRange(User.Chips, 50_900, 51_000);
    }

    [Fact]
    public void Escape_leads_from_the_chips_back_to_the_choice_of_a_table()
    {
        Click("PlayButton");
        Click("SelectButton");
        Until(() => PopupManager.Instance.Top is StartCashGamePopup, "the buy-in", 5);
        Stage.Keyboard.Escape();
        Until(() => PopupManager.Instance.Top is SelectCashGamePopup, "the choice", 5);
        Assert.False(PopupManager.Instance.IsPopupOpen<StartCashGamePopup>());
        Stage.Keyboard.Escape();
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    private void ChooseSeat()
    {
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
    }

    private void SitDown()
    {
        ChooseSeat();
        Until(() => Table?.Table.Seats.User is not null, "a seat", 20);
    }

    /// <summary>Lets the player lose their seat at a table after the next hand, as if they had been away for some minutes.</summary>
    private void StayAwayFrom(PokerGame game) => Server.Ask(server =>
    {
        var seat = server.Floor.Find(int.Parse(game.GameId))!.Seats.Of((int)User.UserID)!;
        // The server's clock may start far below zero, since QUILLFERN_DAY can name an earlier time than now.
        return (seat.AwaySince, seat.HandsAway) = (TimeSpan.FromDays(-10_000), 9);
    });

    private (PokerGame First, PokerGame Second) SitDownTwice()
    {
        SitDown();
        var first = Table!;
        Click("AddTable");
        Click($"Play {first.Tournament.Uid} {first.Tournament.MinBuyin}");
        Click("PlayButton");
        Until(() => Table != first && Table?.Table.Seats.User is not null, "a second seat", 20);
        return (first, Table!);
    }

    private void UntilBackInLobby() => Until(() => SceneName == SceneNames.MAIN_SCENE && !GamesController.Instance.IsPlaying, "the lobby", 20);
}
