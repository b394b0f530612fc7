using Quillfern.Game.Lobby;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Tables;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.Tables;

public sealed class LeavingTests : GameTest
{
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
}
