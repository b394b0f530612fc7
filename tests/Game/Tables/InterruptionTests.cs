/*
 * Breaks the connection of a table by a cut, a silence or refused attempts, and checks what the
 * player can see and press until the table is back or given up. The constructor signs in and
 * SitDown takes a seat. Interrupt cuts the line and holds the requests for joining, so the table
 * stays interrupted until GoOn releases them and waits for it. Tests in which the server has to
 * move on unheard use the silent switch instead, and question the server directly through Ask.
 */
using System.Globalization;
using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Lobby;
using Quillfern.Game.Cups;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Vault;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Tables;

/// <summary>Loses the connection of a table. The table stays in sight, and goes on with a new connection.</summary>
public sealed class InterruptionTests : GameTest
{
    /// <summary>
    /// Looked up anew at each use, so it may be a different table after a wait. Tests that follow
    /// one table keep it in a variable. It is null before SitDown and after the last table has
    /// closed.
    /// </summary>
    private static BaseGame Table => GamesController.Instance.Active!;

    public InterruptionTests()
    {
        StartGame();
        SignIn();
    }

    [Fact]
    public void No_other_table_comes_onto_the_screen_and_no_answer_can_be_pressed()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0}""");
        SitDown(TournamentType.CashGame);
        var other = Table;
        SitDown(TournamentType.CashGame);
        // The other table must be waiting for the player too. Without that, the game would have no
        // reason to bring it onto the screen, and the test would prove nothing.
        Until(() => other.Table.IsUserToAct && Table != other && Reachable("FoldButton") is not null, "the turns", 60);
        var table = Table;
        Interrupt();
        // Each frame is checked, because a table or button that showed up briefly would be missed
        // by one check at the end.
        for (var frame = 0; frame < 180; frame++)
        {
            Step();
            Assert.Same(table, Table);
            Assert.True(table.View is { IsInSight: true });
            Assert.Null(Reachable("FoldButton"));
            Assert.Null(Reachable("CheckFold"));
        }
        GoOn();
        Assert.Equal([other, table], GamesController.Instance.Games);
    }

    /// <summary>The server closes the table on the screen. A press that was meant for it must not meet the other one.</summary>
    [Fact]
    public void A_table_that_takes_the_place_of_a_closed_one_ignores_presses_at_first()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0}""");
        SitDown(TournamentType.CashGame);
        var other = Table;
        SitDown(TournamentType.CashGame);
        var table = Table;
        Until(() => other.Table.IsUserToAct, "the turn at the other table", 60);
        // The player's own seat is emptied on the server, which closes the table in sight and
        // brings up the other one, where it is already their turn.
        Server.Switch($$"""{"switch":"leave","gameId":{{table.GameId}},"seatIndex":{{table.Table.Seats.UserSeat}}}""");
        Until(() => Table == other, "the other table", 20);
        // The button has to stay out of reach for these 30 frames, and then come within reach in
        // no more than a second.
        for (var frame = 0; frame < 30; frame++)
        {
            Assert.Null(Reachable("FoldButton"));
            Step();
        }
        Until(() => Reachable("FoldButton") is not null, "the answers", 1);
    }

    [Fact]
    public void Answers_chosen_in_advance_and_the_raise_bar_stay_as_they_are()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":3}""");
        SitDown(TournamentType.CashGame);
        Until(() => Reachable("CallAny") is not null, "the choices", 60);
        Click("CallAny");
        var choices = Stage.Root.Find<PreDecisions>().Single();
        LoseConnection();
        Assert.Equal(PreDecision.CallAny, choices.Chosen);

        // The choice made in advance is used up or dropped first. Only then is there a turn with a
        // raise bar to test.
        Until(() => choices.Chosen == PreDecision.None && Reachable("RaiseButton") is not null, "the next hand", 120);
        Click("RaiseButton");
        // Two presses move the amount away from where it starts, so a bar that was reset by the
        // new connection would show a different number.
        Click("RaiseMore");
        Click("RaiseMore");
        var amount = Amount();
        Interrupt();
        // Escape doesn't close the raise bar, which is hidden now.
        Key(Engine.Input.Key.Escape);
        // Escape has brought up the question whether to leave instead, and this closes it again.
        Click("NoButton");
        GoOn();
        Assert.Equal(amount, Amount());
        // The amount is read from the tree of nodes whether or not it can be pressed, so the bar's
        // return needs a check of its own.
        Until(() => Reachable("RaiseMore") is not null, "the raise bar", 2);

        string Amount() => Stage.Root.Find<Label>().Single(static label => label.Name == "RaiseAmount").Shown;
    }

    [Fact]
    public void A_choice_ends_with_its_hand()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":1}""");
        SitDown(TournamentType.CashGame);
        Until(() => Reachable("CallAny") is not null, "the choices", 60);
        Click("CallAny");
        Interrupt();
        // The hand ends on the server while the client is cut off. The client can learn of it only
        // when it joins again, and must then drop the choice.
        Until(() => Server.Ask(static server => server.Floor.Tables.Single().Seats.Humans.Single().Hand is null), "the end of the hand", 60);
        GoOn();
        Assert.Equal(PreDecision.None, Stage.Root.Find<PreDecisions>().Single().Chosen);
    }

    [Theory]
    [InlineData(TournamentType.CashGame)]
    [InlineData(TournamentType.SitNGo)]
    public void An_open_question_whether_to_leave_stays_open(TournamentType kind)
    {
        // Without bots the cup can't fill up, so its waiting room stays open. The cash game gets
        // two, and passes the next wait at once.
        Server.Switch($$"""{"switch":"bots","perTable":{{(kind == TournamentType.SitNGo ? 0 : 2)}},"delay":0}""");
        SitDown(kind);
        Until(() => kind == TournamentType.CashGame || PopupManager.Instance.IsPopupOpen<WaitingForPlayersPopup>(), "the waiting room", 10);
        Click("LeaveButton");
        Until(() => Reachable("YesButton") is not null, "the question", 5);
        Interrupt();
        // The news that the connection is lost appears below the question.
        Wait(3);
        Assert.NotNull(Reachable("YesButton"));
        GoOn();
        Wait(1);
        Assert.NotNull(Reachable("YesButton"));
        if (kind == TournamentType.SitNGo)
        {
            // Nobody is asked any more whether they stop waiting when the cup has begun.
            Server.Switch("""{"switch":"bots","perTable":8,"delay":0}""");
            // The added bots fill the cup, and its beginning has to close the question without an
            // answer.
            Until(() => Table.Table.HasBegun, "the cup", 60);
            Assert.Null(Reachable("YesButton"));
            return;
        }
        Click("NoButton");
        Wait(1);
        Assert.Single(GamesController.Instance.Games);
    }

    /// <summary>The player agrees to stop waiting, which costs nothing. The cup may have begun since the connection was lost.</summary>
    /// <param name="isJoining">Whether the table is already being joined again when the player answers.</param>
    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void A_player_who_stops_waiting_for_a_cup_never_loses_the_buy_in(bool hasBegun, bool isJoining)
    {
        // Nobody else sits down, so the cup is still waiting when the question is opened.
        Server.Switch("""{"switch":"bots","perTable":0,"delay":0}""");
        SitDown(TournamentType.SitNGo);
        Until(PopupManager.Instance.IsPopupOpen<WaitingForPlayersPopup>, "the waiting room", 10);
        var (cup, chips) = (Table, User.Chips);
        Click("LeaveButton");
        Until(() => Reachable("YesButton") is not null, "the question", 5);
        // The silence has to come before the bots. Otherwise the client would hear that the cup
        // has begun, and the question would close before the player can answer it.
        Server.Switch("""{"switch":"silent","where":"socket","seconds":100}""");
        if (hasBegun)
        {
            Server.Switch("""{"switch":"bots","perTable":8,"delay":0}""");
            // The client hears nothing now, so only the server can tell whether the cup has begun.
            Until(() => Server.Ask(static server => server.Floor.Tables.Single().HasBegun), "the beginning", 60);
        }
        // Set by hand, this makes the table treat the connection as lost now, without waiting for
        // the silence to be noticed.
        cup.Server.SFSConnectionState = ConnectionState.Disconnected;
        if (isJoining)
        {
            // Three seconds let the table start to join again before the answer. In the other
            // branch, the player leaves in the very moment of the loss.
            Wait(3);
            Click("YesButton");
        }
        else _ = cup.LeaveAtOnce();
        Wait(1);
        Server.Switch("""{"switch":"reset"}""");
        if (hasBegun)
        {
            // Leaving a cup that has begun would cost the buy-in, so the player's consent no
            // longer counts: the table comes back, and the extra seconds would reveal a departure
            // that is merely late.
            Until(() => cup is { IsInterrupted: false, Table.HasBegun: true }, "the cup's table", 60);
            Wait(6);
            Assert.Same(cup, Table);
            Assert.False(cup.IsLeaving || cup.IsFinished);
            Assert.False(ShowsKey("LEAVE_QUEUE"));
            return;
        }
        // The cup is still waiting, so the consent holds: the seat is free on the server and the
        // chips are as many as before the question.
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 20);
        Assert.Empty(Server.Ask(server => server.Floor.SeatsOf((int)User.UserID)));
        Assert.Equal(chips, User.Chips);
    }

    /// <param name="answers">Whether the player agrees to stop waiting, or leaves the question open.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_question_whether_to_stop_waiting_closes_if_the_cup_can_not_be_reached(bool answers)
    {
        Server.Switch("""{"switch":"bots","perTable":0,"delay":0}""");
        SitDown(TournamentType.SitNGo);
        Until(PopupManager.Instance.IsPopupOpen<WaitingForPlayersPopup>, "the waiting room", 10);
        var cup = Table;
        Click("LeaveButton");
        Until(() => Reachable("YesButton") is not null, "the question", 5);
        // The 1000 seconds outlast the wait of up to 120 for the news, so no attempt to join can
        // succeed before it.
        Server.Switch("""{"switch":"silent","where":"socket","seconds":1000}""");
        Server.Switch("""{"switch":"bots","perTable":8,"delay":0}""");
        Until(() => Server.Ask(static server => server.Floor.Tables.Single().HasBegun), "the beginning", 60);
        cup.Server.SFSConnectionState = ConnectionState.Disconnected;
        if (answers) Click("YesButton");
        Until(() => ShowsKey("CONNECTION_FAILED"), "the news", 120);
        Wait(1);
        // An agreement given earlier must not linger, or the player would leave the cup as soon as
        // it can be reached again.
        Assert.False(cup.IsLeaving || ShowsKey("LEAVE_QUEUE"));
        Server.Switch("""{"switch":"reset"}""");
        Click("OkButton");
        // Compared by number and not by object, since the cup may come back as a new game.
        Until(() => GamesController.Instance.Active is { Table: { IsEntered: true, HasBegun: true } } now && now.GameId == cup.GameId, "the cup", 60);
    }

    [Fact]
    public void Escape_asks_whether_to_stop_waiting_for_a_cup()
    {
        Server.Switch("""{"switch":"bots","perTable":0,"delay":0}""");
        SitDown(TournamentType.SitNGo);
        Until(PopupManager.Instance.IsPopupOpen<WaitingForPlayersPopup>, "the waiting room", 10);
        Interrupt();
        Wait(3);
        Key(Engine.Input.Key.Escape);
        // The key tells this question from the one about leaving a table, which has a key of its
        // own.
        Until(() => ShowsKey("LEAVE_QUEUE"), "the question", 5);
    }

    [Theory]
    [InlineData(TournamentType.CashGame, "What you have bet stays in the pot.")]
    [InlineData(TournamentType.Blackjack, "What you have bet stays with the house.")]
    public void Escape_asks_about_the_table_and_the_bet_there(TournamentType kind, string cost)
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0}""");
        SitDown(kind);
        Click(kind == TournamentType.Blackjack ? "Bet 100" : "CallButton");
        // The question can only mention a bet that has been made, so the cut waits until the bet
        // is in and the table's queue has nothing left to play.
        Until(static () => Table.Table is { HasUserBet: true, Queue.IsIdle: true }, "the bet", 60);
        Interrupt();
        Wait(3);
        Key(Engine.Input.Key.Escape);
        Until(() => Reachable("YesButton") is not null, "the question", 5);
        Assert.True(Shows(cost));
        Click("YesButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 20);
        // The requests were held until here, so the way to the lobby did not depend on a new
        // connection. The server frees the seat after that.
        Release();
        Until(() => Server.Ask(server => server.Floor.SeatsOf((int)User.UserID).Count) == 0, "the free seat", 20);
        Assert.False(GamesController.Instance.IsPlaying);
    }

    [Fact]
    public void A_table_that_is_silent_for_long_comes_back_by_itself()
    {
        SitDown(TournamentType.CashGame);
        var table = Table;
        // The loss has to be noticed within 20 seconds, while the server is still silent. The next
        // wait then reaches past the end of the silence.
        Server.Switch("""{"switch":"silent","where":"socket","seconds":30}""");
        Until(() => table.IsInterrupted, "the silence", 20);
        Until(() =>
        {
            // Checked at each poll, since the news must not appear even for a moment.
            Assert.False(ShowsKey("CONNECTION_FAILED"));
            return !table.IsInterrupted;
        }, "the new connection", 40);
        Assert.Same(table, Table);
    }

    /// <summary>The player presses the tile of another table that waits for them, which closes all popups without their answers.</summary>
    [Fact]
    public void A_table_that_can_not_be_reached_can_be_left_even_if_its_news_has_closed()
    {
        SitDown(TournamentType.CashGame);
        Click("VaultButton");
        // Enough refusals to use up the client's attempts, so that it ends with the news and not
        // with a new connection.
        Server.Switch("""{"switch":"refuse","where":"socket","times":1000}""");
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => ShowsKey("CONNECTION_FAILED"), "the news", 100);
        Wait(1);
        PopupManager.Instance.UncoverTable();
        Wait(1);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
        Click("LeaveButton");
        Click("YesButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 20);
    }

    /// <summary>The switch for filling up the stack is on when the player first sees it, but they buy nothing.</summary>
    [Fact]
    public void No_chips_are_moved_to_the_table_for_a_player_who_has_only_looked_at_the_switch_for_it()
    {
        SitDown(TournamentType.Blackjack);
        // The popup is only opened and closed again. The state of its switch must not reach the
        // server when the table is joined anew.
        PopupManager.Instance.Show(new BlackjackBuyIn(Table.Tournament, Table));
        Until(() => Reachable("AutoTopOffToggle") is not null, "the switch", 5);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        LoseConnection();
        // The client keeps the table's number as text, the server as an integer.
        var (game, player) = (int.Parse(Table.GameId, CultureInfo.InvariantCulture), (int)User.UserID);
        // A player without a seat gives null, which fails the check as well.
        Assert.False(Server.Ask(server => server.Floor.Tables.Single(table => table.Id == game).Seats.Of(player)?.TopsOff));
    }

    [Fact]
    public void The_vault_stays_open()
    {
        SitDown(TournamentType.Blackjack);
        Click("VaultButton");
        Until(PopupManager.Instance.IsPopupOpen<VaultPopup>, "the vault", 5);
        LoseConnection();
        Assert.True(PopupManager.Instance.IsPopupOpen<VaultPopup>());
    }

    [Fact]
    public void The_question_whether_to_quit_closes_when_a_table_comes()
    {
        // The held request keeps the scene without a table, so Escape asks about quitting the game
        // and not about leaving a table.
        Server.Switch("""{"switch":"hold","path":"poker/play-game"}""");
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        TableStarter.Instance.StartTournament(new(table, table.MinBuyin));
        Until(() => SceneName == SceneNames.POKER_SCENE && !SceneLoadManager.Instance.IsLoadingScene, "the scene", 20);
        Key(Engine.Input.Key.Escape);
        Until(PopupManager.Instance.IsPopupOpen<QuitGamePopup>, "the question", 5);
        Release();
        Until(static () => GamesController.Instance.Active?.Table.IsEntered == true, "the table", 20);
        Assert.False(PopupManager.Instance.IsPopupOpen<QuitGamePopup>());
    }

    [Fact]
    public void After_the_last_table_no_question_stays_in_sight_while_another_table_is_joined()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0}""");
        SitDown(TournamentType.CashGame);
        var table = Table;
        // Held only after the first table has been joined, so that just the queued one is kept
        // waiting.
        Server.Switch("""{"switch":"hold","path":"poker/play-game"}""");
        GamesController.Instance.EnqueueGame(new(table.Tournament, table.BuyIn));
        Click("LeaveButton");
        Click("YesButton");
        // This is the gap under test: the first table is gone and the second can't come yet. The
        // loader has to fill it, and no question about the old table may remain.
        Until(static () => GamesController.Instance.Games.Count == 0, "the end of the table", 20);
        Wait(1);
        Assert.False(ShowsKey("LEAVE_TABLE"));
        Assert.Contains(Stage.Root.Find<HUDLoader>(), static loader => loader.IsActiveInTree);
        Release();
        Until(() => GamesController.Instance.Active is { Table.IsEntered: true }, "the other table", 20);
        Assert.DoesNotContain(Stage.Root.Find<HUDLoader>(), static loader => loader.IsActiveInTree);
    }

    [Fact]
    public void The_wheel_turns_on_and_nothing_names_its_prize_before()
    {
        Server.Switch("""{"switch":"bots","perTable":8,"delay":0}""");
        SitDown(TournamentType.SpinAndPlay);
        Until(PopupManager.Instance.IsPopupOpen<SpinAndPlaySpinnerPopup>, "the wheel", 60);
        var cup = Table.GetComponent<Cup>()!;
        LoseConnection();
        Assert.True(PopupManager.Instance.IsPopupOpen<SpinAndPlaySpinnerPopup>());
        // The prize stays at 0 while the wheel turns. A value here would give the result away to
        // whatever shows it.
        Assert.Equal(0, cup.FirstPrize);
        Until(() => cup.FirstPrize > 0, "the prize", 10);
    }

    /// <summary>The server is silent when the wheel begins to turn, and soon deals the first cards.</summary>
    [Fact]
    public void A_wheel_that_turns_late_does_not_cover_the_players_first_turn()
    {
        Server.Switch("""{"switch":"bots","perTable":8,"delay":0}""");
        SitDown(TournamentType.SpinAndPlay);
        var table = (PokerTable)Table.Table;
        // Less than 0.3 seconds remain before the cup begins, so the silence of 7 seconds covers
        // the moment at which the wheel should start.
        Until(() => table.BeginsAt - Stage.Time.Real < 0.3, "the end of the countdown", 60);
        Server.Switch("""{"switch":"silent","where":"socket","seconds":7}""");
        Until(PopupManager.Instance.IsPopupOpen<SpinAndPlaySpinnerPopup>, "the wheel", 10);
        Until(() => table.IsUserToAct, "the player's turn", 20);
        // The short limit is the point of the test: a wheel still turning over the table would
        // keep the buttons out of reach for longer.
        Until(() => Reachable("FoldButton") is not null, "the answers", 1.5f);
        // The prize has to be known even though the wheel had less time to turn.
        Assert.True(Table.GetComponent<Cup>()!.FirstPrize > 0);
    }

    /// <summary>
    /// Takes the first tournament of the kind at its lowest buy-in, and returns when the player has
    /// a seat there.
    /// </summary>
    private void SitDown(TournamentType kind)
    {
        var table = TournamentManager.Instance.GetTournamentsByType(kind).First();
        var open = GamesController.Instance.Games.Count;
        TableStarter.Instance.StartTournament(new(table, table.MinBuyin));
        // A seat alone would not do, since a table that was already open has one too. With one
        // table open before, this waits for two, with the second in sight.
        Until(() => GamesController.Instance is { Games: var games, Active: { Table.Seats.User: not null } shown }
            && games.Count == open + 1 && shown == games[^1], "the seat", 60);
    }

    /// <summary>Cuts the connection. The table can't be joined again before <see cref="GoOn"/>.</summary>
    private void Interrupt()
    {
        // Held before the cut, as the client could otherwise be back at the table before the hold
        // takes effect.
        foreach (var path in m_Joins) Server.Switch($$"""{"switch":"hold","path":"{{path}}"}""");
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(static () => Table.IsInterrupted, "the lost connection", 10);
    }

    /// <summary>
    /// The requests that join a poker or a blackjack table. Both are held and released together, so
    /// the helpers needn't know which kind is in sight.
    /// </summary>
    private static readonly string[] m_Joins = ["poker/play-game", "blackjack/play-game-qf"];

    /// <summary>
    /// Tests that have held just one of the paths themselves use this too.
    /// </summary>
    private void Release()
    {
        foreach (var path in m_Joins) Server.Switch($$"""{"switch":"release","path":"{{path}}"}""");
    }

    private void GoOn()
    {
        // Kept before the release, so that the last check notices if another table has taken its
        // place.
        var table = Table;
        Release();
        Until(() => !table.IsInterrupted, "the new connection", 20);
        Assert.Same(table, Table);
    }
}
