using Quillfern.Game.Chat;
using Quillfern.Game.Cups;
using Quillfern.Game.LuckyDice;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Tables;

public sealed class LeavingTests : GameTest
{
    private SpinAndPlaySpinnerPopup? Wheel => Stage.Root.Find<SpinAndPlaySpinnerPopup>().FirstOrDefault();

    /// <param name="answers">Whether the player answers the question. If not, the others leave, and the cup ends while it is open.</param>
    /// <param name="talks">Whether the table talk is open beside the table. It must cover neither the question nor the result.</param>
    /// <param name="next">The button with which the player goes on, in the lobby or below the result of the cup.</param>
    [Theory]
    [InlineData(TournamentType.CashGame, true, false, "PlayButton")]
    [InlineData(TournamentType.Blackjack, true, false, "PlayButton")]
    [InlineData(TournamentType.Blackjack, true, true, "PlayButton")]
    [InlineData(TournamentType.SitNGo, true, false, "PlayAgainButton")]
    [InlineData(TournamentType.SpinAndPlay, true, false, "PlayAgainButton")]
    [InlineData(TournamentType.SpinAndPlay, false, false, "PlayAgainButton")]
    [InlineData(TournamentType.SpinAndPlay, false, true, "PlayAgainButton")]
    public void The_question_whether_to_leave_closes_when_the_game_has_ended_for_the_player(TournamentType kind, bool answers, bool talks, string next)
    {
        Server.Switch("""{"switch":"bots","perTable":8,"delay":0,"seed":7}""");
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.GetTournamentsByType(kind).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        if (kind == TournamentType.Blackjack) Click("Bet 100");
        Until(static () => GamesController.Instance.Active?.Table.IsUserToAct == true, "the player's turn", 60);
        var game = GamesController.Instance.Active!;
        if (talks) Click("ChatButton");
        Click("LeaveButton");
        if (answers) Click("YesButton");
        else
            foreach (var other in game.Table.Seats.Players.Where(static player => !player.IsClientUser).ToArray())
                Server.Switch($$"""{"switch":"leave","gameId":{{game.GameId}},"seatIndex":{{other.ServerSeatIndex}}}""");
        Until(() =>
        {
            Assert.False(table.IsKnockout && ShowsKey("LEAVE_SURE"), "The buy-in of a cup doesn't come back.");
            return Reachable(next) is not null;
        }, next, 20);
        Assert.DoesNotContain(Stage.Root.Find<DecisionPopup>(), static question => question.IsOpen);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChatPopup>());
    }

    [Fact]
    public void The_question_whether_to_leave_closes_with_its_table_when_another_one_stays_open()
    {
        SitAtTwoTables();
        var game = GamesController.Instance.Active!;
        Click("ChatButton");
        Click("LeaveButton");
        Until(() => Reachable("YesButton") is not null, "the question", 5);
        Server.Switch($$"""{"switch":"leave","gameId":{{game.GameId}},"seatIndex":{{game.Table.Seats.UserSeat}}}""");
        Until(() => GamesController.Instance.Games.Count == 1, "the end of the table", 20);
        Assert.DoesNotContain(Stage.Root.Find<DecisionPopup>(), static question => question.IsOpen);
    }

    [Fact]
    public void A_villager_who_has_lost_everything_does_not_come_back_with_other_chips()
    {
        SitDownWithVillager();
        var seen = new HashSet<int>();
        for (var villager = 0; villager < 20; villager++)
        {
            Assert.True(seen.Add(Server.Ask(static server =>
            {
                var table = server.Floor.Tables.Single();
                var broke = table.Seats.Taken.Single(static seat => seat.IsBot);
                broke.Chips = 0;
                table.Wake();
                return broke.PlayerId;
            })));
            Wait(0.1f);
        }
    }

    [Fact]
    public void A_table_that_is_chosen_just_before_the_lobby_appears_can_be_played()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.Blackjack).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(() => Reachable("Bet 100") is not null, "the first table", 60);
        _ = GamesController.Instance.Active!.LeaveAtOnce();
        Until(static () => !GamesController.Instance.IsPlaying, "the end of the table", 20);
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(() => Reachable("Bet 100") is not null, "the next table", 60);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_can_leave_during_the_countdown_of_a_cup(bool byKey)
    {
        Server.Switch("""{"switch":"bots","perTable":8,"delay":0}""");
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(() => Shows("The game starts in"), "the countdown", 60);
        Wait(0.5f);
        if (byKey) Stage.Keyboard.Escape();
        else Click("LeaveButton");
        Click("YesButton");
        Until(static () => !GamesController.Instance.IsPlaying, "the end of the table", 2);
    }

    /// <summary>The rules open after Mr Halvestra's greeting, which disappears together with the dice.</summary>
    [Fact]
    public void The_rules_of_the_dice_do_not_cover_the_result_of_a_cup_that_ends_during_the_greeting()
    {
        Server.Switch("""{"switch":"bots","perTable":8,"delay":0}""");
        StartGame();
        SignIn(knowsPlaces: false);
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":2}""");
        StartGame();
        UntilLobby();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(static () => GamesController.Instance.Active?.Table.IsUserToAct == true, "the player's turn", 60);
        Click("FoldButton");
        PopupManager.Instance.Show<LuckyDicePopup>();
        Until(static () => PopupManager.Instance.IsPopupOpen<TipPopup>(), "the greeting", 5);
        Wait(1);
        GamesController.Instance.Active!.RequestLeave();
        Until(() => Reachable("PlayAgainButton") is not null, "the result", 10);
        Wait(1);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void The_wheel_disappears_when_a_player_leaves_while_it_turns()
    {
        Server.Switch("""{"switch":"bots","perTable":8,"delay":0}""");
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.SpinAndPlay).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(() => Wheel is { IsOpen: true }, "the wheel", 60);
        Stage.Keyboard.Escape();
        Click("YesButton");
        Until(() => Shows("Third place"), "the result", 10);
        Assert.False(Wheel!.IsOpen);
    }

    /// <summary>The villager has the small blind and folds. The player is asked whether to show their cards, and leaves instead.</summary>
    [Fact]
    public void A_player_who_leaves_when_all_others_have_folded_is_told_that_they_lose_nothing_and_takes_the_pot_home()
    {
        var table = SitDownWithVillager();
        Server.Switch($$"""{"switch":"hand","gameId":{{GamesController.Instance.Active!.GameId}},"button":1,"stacks":[5000,5000,0,0,0],"moves":[[1,5,0]]}""");
        Server.Switch("""{"switch":"bots","perTable":1,"break":false}""");
        Until(() => Reachable("SHOW_CARDS") is not null, "the question about the cards", 60);
        Click("LeaveButton");
        Until(() => Shows("Leave the table?"), "the question", 5);
        Assert.Equal((true, false), (ShowsKey("LEAVE_SURE"), ShowsKey("LEAVE_SURE_BET")));
        Click("YesButton");
        Until(() => !GamesController.Instance.IsPlaying, "the end of the table", 20);
        Assert.Equal(50_000 + table.SmallBlind, User.Chips);
    }

    /// <param name="isAsked">Whether the player leaves only when they are asked to buy in again, a few seconds after the hand.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_who_has_lost_all_chips_is_not_promised_any_when_they_leave(bool isAsked)
    {
        var table = SitDownWithVillager();
        // The player's last chips are the small blind, and the villager has the aces.
        var stacks = string.Join(',', Enumerable.Range(0, table.Template.SeatCount).Select(static seat => seat switch { 0 => 50, 1 => 5_000, _ => 0 }));
        Server.Switch($$"""
            {"switch":"hand","gameId":{{GamesController.Instance.Active!.GameId}},"button":0,"stacks":[{{stacks}}],"cards":"Ac 2d Ad 7h 3c 4s 9d Tc Kd"}
            """);
        Server.Switch("""{"switch":"bots","perTable":1,"break":false}""");
        if (isAsked) Until(() => Shows("Play on"), "the next buy-in", 60);
        else
            Until(
                static () => GamesController.Instance.Active!.UserChips == 0 && GamesController.Instance.Active.Table.UserBets == 0,
                "the end of the hand",
                60);
        Stage.Keyboard.Escape();
        Until(() => Shows("Leave the table?"), "the question", 5);
        Assert.True(ShowsKey("LEAVE_SURE_BROKE"));
    }

    private void SitAtTwoTables()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0}""");
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        for (var open = 1; open <= 2; open++)
        {
            TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
            Until(
                () => GamesController.Instance is { Games: var games, Active: { Table.Seats.User: not null } shown }
                    && games.Count == open && shown == games[^1],
                "the seat",
                60);
        }
    }
}
