using System.Globalization;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Net;

/// <summary>Plays at a table through faults of the connection and the server.</summary>
public sealed class LostLineTests : GameTest
{
    private static PokerGame? Game => GamesController.Instance.Active as PokerGame;

    // Each case has a fault, and the seconds within which the player must be back. A broken message needs longer, since it must arrive first.
    [Theory]
    [InlineData("""{"switch":"cut","userId":USER,"afterBytes":20}""", 10)]
    [InlineData("""{"switch":"break","command":"Move","how":"length","times":1}""", 15)]
    [InlineData("""{"switch":"restart","gameId":GAME,"seconds":1}""", 11)]
    [InlineData("""{"switch":"silent","where":"socket","seconds":16}""", 32)]
    public void The_game_returns_to_the_players_seat_by_itself(string fault, int seconds)
    {
        SitDown();

        var (before, seat) = (Game!, Game!.Table.Seats.UserSeat);
        before.Events.OnTurnStart.Add((_, _, player) =>
        {
            if (player.IsClientUser) before.Decisions.Answer(PokerPlayer.Action.CALL, 0);
        });
        Server.Switch(fault.Replace("USER", $"{User.UserID}").Replace("GAME", before.Table.GameId));
        Until(() => before.IsInterrupted, "the fault", seconds);
        Until(() => !before.IsInterrupted, "the seat", seconds);
        Assert.Equal([before], GamesController.Instance.Games);
        Assert.Equal(seat, before.Table.Seats.UserSeat);
    }

    /// <summary>The seat ends before anybody has noticed that the connection is dead. The neighbour keeps the table open.</summary>
    [Theory]
    [InlineData("r3a0l1001")]
    [InlineData("r3a0l4001")]
    public void A_player_whose_seat_ends_while_their_connection_is_dead_does_not_buy_another_one(string location)
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"bots","perTable":0}""");
        var kind = TournamentManager.Instance.GetTournamentByUid(location)!;
        SitDownAt(new(kind, kind.MinBuyin));
        var (game, player) = (GamesController.Instance.Active!, (int)User.UserID);
        var table = int.Parse(game.GameId, CultureInfo.InvariantCulture);
        foreach (var command in (string[])["UserLeft", BlackjackCommands.ON_PLAYER_LEAVES]) Server.Switch($$"""{"switch":"hold","command":"{{command}}"}""");
        Server.Ask(server =>
        {
            var here = server.Floor.Find(table)!;
            here.Seats.Hold(player + 1, kind.MinBuyin, isPaidFor: false);
            here.Reception.Leave(here.Seats.Of(player)!);
            return true;
        });
        game.Server.SFSConnectionState = ConnectionState.Disconnected;
        Until(() => ShowsKey("kicked_for_inactive"), "the message", 20);
        Assert.Empty(GamesController.Instance.Games);
        Assert.Equal(50_000, Server.Ask(server => server.Purse.Of(player).Chips));
    }

    /// <summary>If the server ignored the request, the table would close after five seconds without having heard of it.</summary>
    [Theory]
    [InlineData("r3a0l1001")]
    [InlineData("r3a0l4001")]
    public void A_request_to_leave_is_answered_even_if_the_game_still_connects_to_the_table(string location)
    {
        StartGame();
        SignIn();
        var kind = TournamentManager.Instance.GetTournamentByUid(location)!;
        TableStarter.Instance.StartTournament(new TournamentRequest(kind, kind.MinBuyin));
        Until(static () => GamesController.Instance.Games.Count == 1, "the table", 20);
        var (game, ended) = (GamesController.Instance.Games[0], (TableEnd?)null);
        Assert.False(game.Table.IsReady);
        game.Ended += (_, end, _) => ended = end;
        game.RequestLeave();
        Until(() => ended is not null, 10);
        Assert.Equal(TableEnd.Left, ended);
        Assert.Equal(50_000, Server.Ask(server => server.Purse.Of((int)User.UserID).Chips));
    }

    [Fact]
    public void A_player_who_leaves_while_the_game_asks_whether_it_can_move_them_does_not_come_back()
    {
        SitDown();
        var game = Game!;
        GamesController.Instance.Move(game, new TournamentRequest(game.Tournament, game.BuyIn));
        Server.Switch("""{"switch":"hold","path":"poker/leave-game"}""");
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => game.IsInterrupted, 10);
        game.RequestLeave();
        Server.Switch("""{"switch":"release","path":"poker/leave-game"}""");
        Until(() => !GamesController.Instance.IsPlaying && !GamesController.Instance.AwaitsChips, 20);
        Assert.Empty(Server.Ask(server => server.Floor.SeatsOf((int)User.UserID)));
    }

    [Fact]
    public void A_player_who_leaves_does_not_wait_for_their_chips_if_the_server_has_no_request_for_it()
    {
        SitDown();
        Server.Switch("""{"switch":"error","path":"poker/leave-game","status":404}""");
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Game!.RequestLeave();
        Until(() => !GamesController.Instance.IsPlaying && !GamesController.Instance.AwaitsChips, 20);
    }

    [Fact]
    public void Many_unimportant_messages_at_the_same_time_cost_no_seat()
    {
        SitDown();
        var (before, seat, hands) = (Game!, Game!.Table.Seats.UserSeat, 0);
        before.Events.OnNewHandStarted.Add((_, _) => hands++);
        before.Events.OnTurnStart.Add((_, _, player) =>
        {
            if (player.IsClientUser) before.Decisions.Answer(PokerPlayer.Action.FOLD, 0);
        });
        Server.Switch($$"""{"switch":"flood","gameId":{{before.GameId}},"messages":12}""");
        Until(() => hands > 0, "the next hand", 30);
        Assert.Equal((before, seat), (Game, Game.Table.Seats.UserSeat));
    }

    [Fact]
    public void After_a_crash_during_a_hand_the_stack_is_that_from_before_it()
    {
        SitDown();
        var (before, stack, isRaised) = (Game!, TournamentManager.Instance.GetRecommendedCashGameTournament()!.MaxBuyin / 2, false);
        before.Events.OnNewHandStarted.Add((_, hand) => stack = hand.playerData[before.Table.Seats.UserSeat].chips);
        before.Events.OnTurnStart.Add((_, turn, player) =>
        {
            if (!player.IsClientUser) return;
            before.Decisions.Answer(PokerPlayer.Action.RAISE, turn.MinRaise);
            isRaised = true;
        });
        Until(() => isRaised && before.UserChips < stack, "the raise", 30);
        Server.Switch($$"""{"switch":"restart","gameId":{{before.GameId}},"seconds":1}""");
        Until(() => before.IsInterrupted, "the crash", 11);
        Until(() => !before.IsInterrupted, "the seat", 11);
        Assert.Equal(stack, before.UserChips);
        Until(static () => Game!.Table.Seats.User is { HasCards: true }, 20);
    }

    [Fact]
    public void A_player_who_sits_at_a_table_that_no_list_names_is_in_the_lobby_and_finds_it_by_looking_again()
    {
        SitDown();
        Server.Switch("""{"switch":"answer","path":"world/get-region-data","times":1,"set":{"/regionList":[1.5]}}""");
        ApplicationManager.Instance.RestartGame();
        Click("LookAgainButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
    }

    [Fact]
    public void A_restart_while_the_game_is_reconnecting_leads_back_to_the_seat()
    {
        SitDown();
        var seat = Game!.Table.Seats.UserSeat;
        Server.Switch("""{"switch":"answer","path":"poker/play-game","times":1,"results":[]}""");
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(static () => Game!.IsInterrupted, "the lost connection", 10);
        Wait(1);
        ApplicationManager.Instance.RestartGame();
        Until(() => Game?.Table.Seats.User is not null, 20);
        Assert.Equal(seat, Game!.Table.Seats.UserSeat);
    }

    /// <summary>The player's game has stayed open while somebody else closed the server, which has played the hand to its end.</summary>
    [Theory]
    [InlineData(-100, "Lost: 100")]
    [InlineData(0, "bets returned")]
    public void The_result_of_a_hand_that_ended_without_the_player_is_shown_once(int gain, string told)
    {
        SitDown();
        var (table, player) = (int.Parse(Game!.GameId, CultureInfo.InvariantCulture), (int)User.UserID);
        Server.Ask(server =>
        {
            server.Floor.Store.AddPlayedOut(table, player, gain);
            return true;
        });
        Server.Stop();
        Server.Start();
        Until(() => Shows(told), 30);
        Assert.Null(Server.Ask(server => server.Floor.Store.PlayedOut(table, player)));
    }

    /// <summary>The next hand runs already when the player is back.</summary>
    [Fact]
    public void The_result_of_a_hand_that_ended_without_the_player_is_shown_during_the_next_one_and_not_after_it()
    {
        SitDown();
        DeleteLetters();
        var (hasPlayed, wasShown) = (false, false);
        Until(static () => Game!.Table.IsUserToAct, "the player's turn", 60);
        Server.Switch("""{"switch":"bots","perTable":2,"delay":3,"break":true}""");
        Server.Ask(static server => server.Floor.Tables.Single().Seats.Humans.Single().HandGain = 250L);
        LoseConnection();
        Game!.Events.OnUserPlayed.Add((_, _) => hasPlayed = true);
        Game.Events.OnTurnStart.Add((_, _, player) =>
        {
            if (player.IsClientUser) Game.Decisions.Answer(PokerPlayer.Action.CALL, 0);
        });
        Game.Decisions.Answer(PokerPlayer.Action.CALL, 0);
        Until(() =>
        {
            wasShown |= Shows("Won: 250");
            return hasPlayed;
        }, "the end of the hand", 60);
        Assert.True(wasShown);
        for (var left = 15f; left > 0; left -= 0.5f)
        {
            Assert.False(Shows("Won: 250"));
            Wait(0.5f);
        }
    }

    [Fact]
    public void A_player_who_logs_out_gets_up_and_leaves_no_chips_behind()
    {
        SitDown();
        var player = (int)User.UserID;
        Click("MenuButton");
        Click("gear");
        Click("LOGOUT");
        Click("YesButton");
        Until(() =>
        {
            // The purse can still be seen while the table fades out.
            Assert.DoesNotContain(Stage.Root.Find<PopupChipCounter>().SelectMany(static purse => purse.Find<Label>()), static label => label.Shown == "0");
            return Stage.Root.Find("PlayAsGuestButton") is not null;
        }, 20);
        Assert.Empty(Server.Ask(server => server.Floor.SeatsOf(player)));
        // The player has lost one blind at most.
        Assert.InRange(Server.Ask(server => server.Purse.Of(player).Chips), 49_800, 50_000);
        Assert.Empty(Server.Ask(server => server.Floor.Store.TakeLostSeats(player)));
    }

    [Fact]
    public void After_a_restart_at_a_table_the_wallet_holds_what_the_server_says()
    {
        SitDown();
        var before = Game;
        ApplicationManager.Instance.RestartGame();
        Until(() => Game is { } now && now != before && now.Table.Seats.User is not null, 20);
        var player = (int)UserManager.Instance.Information.UserID;
        Assert.Equal(Server.Ask(server => server.Purse.Of(player).Chips), Wallet.Instance.Chips);
    }

    /// <summary>
    /// The player comes back days later. Meanwhile the whole machine has slept, or only the player's game, or both game and server have
    /// ended during a hand.
    /// </summary>
    [Theory]
    [InlineData(Absence.AllSlept, "Welcome back")]
    [InlineData(Absence.ServerStartedAnew, "An unfinished hand was void")]
    [InlineData(Absence.GameSlept, "so you lost your seat")]
    public void A_player_who_comes_back_after_days_is_told_once_what_has_become_of_their_seat(Absence absence, string words)
    {
        SitDown();
        var before = Game;
        if (absence == Absence.GameSlept)
        {
            Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
            var table = int.Parse(before!.GameId, CultureInfo.InvariantCulture);
            Assert.True(SpinWait.SpinUntil(
                () => Server.Ask(server => server.Floor.Find(table)?.Seats.Humans.All(static seat => seat.Line is null)) != false, 10_000));
        }
        Server.Switch("""{"switch":"clock","forwardSeconds":432000}""");
        if (absence == Absence.ServerStartedAnew)
        {
            Server.Stop();
            Server.Start();
        }
        ApplicationManager.Instance.RestartGame();

        Until(() => Shows(words), 30);
        Assert.Equal(absence == Absence.GameSlept, Game is null);
        Assert.Equal(absence == Absence.GameSlept ? 0 : 1, Server.Ask(server => server.Floor.SeatsOf((int)User.UserID).Count));
        // Nothing is kept for the next log-in.
        Assert.Empty(Server.Ask(server => server.Floor.Store.TakeLostSeats((int)User.UserID)));
    }

    [Fact]
    public void A_player_who_is_led_back_to_their_table_is_greeted_before_any_other_letter()
    {
        SitDown();
        Server.Switch($$"""{"switch":"notice","userId":{{User.UserID}},"notification":{"type":"team_declined","userParams":{"team_name":"Hedge Club"} } }""");
        ApplicationManager.Instance.RestartGame();
        Until(() => SceneName != SceneNames.POKER_SCENE, "the restart", 5);
        Until(static () => NotificationManager.Instance.IsLetterOpen, "a letter", 30);
        Assert.True(Shows("Welcome back"));
    }

    public enum Absence
    {
        AllSlept,
        GameSlept,
        ServerStartedAnew,
    }

    /// <summary>Sits down and waits for the first cards.</summary>
    private void SitDown()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0.3,"seed":7}""");
        var kind = TournamentManager.Instance.GetRecommendedCashGameTournament()!;
        TableStarter.Instance.StartTournament(new TournamentRequest(kind, kind.MaxBuyin / 2));
        Until(static () => Game?.Table.Seats.User is { HasCards: true }, "cards", 30);
    }
}
