using Quillfern.Game.Cups;
using Quillfern.Game.Lobby;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Tables;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.Tables;

public sealed class LeavingTests : GameTest
{
    private SpinAndPlaySpinnerPopup? Wheel => Stage.Root.Find<SpinAndPlaySpinnerPopup>().FirstOrDefault();

    /// <param name="answers">Whether the player answers the question. If not, the others leave, and the cup ends while it is open.</param>
    /// <param name="talks">Whether the table talk is open beside the table. The question then belongs to the same layer.</param>
    /// <param name="next">The button with which the player goes on, in the lobby or below the result of the cup.</param>
    [Theory]
    [InlineData(TournamentType.CashGame, true, false, "PlayButton")]
    [InlineData(TournamentType.Blackjack, true, false, "PlayButton")]
    [InlineData(TournamentType.SitNGo, true, false, "PlayAgainButton")]
    [InlineData(TournamentType.SpinAndPlay, true, false, "PlayAgainButton")]
    [InlineData(TournamentType.SpinAndPlay, false, false, "PlayAgainButton")]
    [InlineData(TournamentType.SpinAndPlay, false, true, "PlayAgainButton")]
    public void The_question_whether_to_leave_closes_when_the_game_has_ended_for_the_player(TournamentType kind, bool answers, bool talks, string next)
    {
        Server.Switch("""{"switch":"bots","perTable":8,"delay":0,"seed":7,"speed":5}""");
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
        Until(() => Reachable(next) is not null, next, 20);
        Assert.DoesNotContain(Stage.Root.Find<DecisionPopup>(), static question => question.IsOpen);
    }

    [Fact]
    public void The_wheel_disappears_when_a_player_leaves_while_it_turns()
    {
        Server.Switch("""{"switch":"bots","perTable":8,"delay":0,"speed":1}""");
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

    [Fact]
    public void A_player_who_has_lost_all_chips_is_not_promised_any_when_they_leave()
    {
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0,"speed":5,"break":true}""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"seat","userId":{{User.UserID}},"seatIndex":0}""");
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(static () => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 30);
        // The player's last chips are the small blind, and the villager has the aces.
        var stacks = string.Join(',', Enumerable.Range(0, table.Template.SeatCount).Select(static seat => seat switch { 0 => 50, 1 => 5_000, _ => 0 }));
        Server.Switch($$"""
            {"switch":"hand","gameId":{{GamesController.Instance.Active!.GameId}},"button":0,"stacks":[{{stacks}}],"cards":"Ac 2d Ad 7h 3c 4s 9d Tc Kd"}
            """);
        Server.Switch("""{"switch":"bots","perTable":1,"break":false}""");
        Until(() => Shows("Play on"), "the next buy-in", 60);
        Stage.Keyboard.Escape();
        Until(() => Shows("Leave the table?"), "the question", 5);
        Assert.True(ShowsKey("LEAVE_SURE_BROKE"));
    }
}
