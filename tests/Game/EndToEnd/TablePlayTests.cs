using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.EndToEnd;

public sealed class TablePlayTests : GameTest
{
    [Fact]
    public void The_message_about_a_refusal_names_the_lobby_only_until_another_table_opens()
    {
        StartGame();
        SignIn();
        ExternalCommunicationEvents.OnErrorReceived.Raise(new ErrorMessageObject { MessageCode = 810, MessageKey = "game_expired" });
        Until(() => Words() is "Back to lobby", "the message", 5);
        SitDownAt(new(TournamentManager.Instance.GetRecommendedCashGameTournament()!, 5_000));
        Until(() => Words() is "OK", "the other table", 5);

        string? Words() => (Reachable("OkButton") as Button)?.Label.Shown;
    }

    [Fact]
    public void After_each_hand_the_player_has_the_stack_that_the_next_hand_begins_with()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0,"seed":7}""");
        // The player sits down without the automatic top-off, which would change their stack between hands.
        var table = TournamentManager.Instance.GetRecommendedCashGameTournament()!;
        SitDownAt(new(table, table.MaxBuyin / 2));

        var game = (PokerGame)GamesController.Instance.Active!;
        var view = game.Find<PokerView>().Single();
        var (hands, shown) = (0, 0L);
        game.Events.OnDealerIndex.Add((_, _) => shown = view.UserSeat!.ChipsShown);
        game.Events.OnNewHandStarted.Add((_, hand) =>
        {
            if (hands++ > 0) Assert.Equal(shown, hand.playerData[game.Table.Seats.UserSeat].chips);
        });
        game.Events.OnTurnStart.Add((_, _, player) =>
        {
            if (player.IsClientUser) game.Decisions.Answer(PokerPlayer.Action.CALL, 0);
        });
        Until(() => hands > 5, "five hands", 200);
        Assert.Equal(SceneNames.POKER_SCENE, SceneName);
    }

    [Fact]
    public void A_player_who_comes_back_in_their_own_turn_can_play_it()
    {
        Server.Switch("""{"switch":"table","saloonId":1001,"userDecisionTime":3}""");
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0}""");
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.GetRecommendedCashGameTournament()!;
        SitDownAt(new(table, table.MaxBuyin / 2));

        var game = (PokerGame)GamesController.Instance.Active!;
        game.Events.OnTurnStart.Add((_, _, player) =>
        {
            if (player is { IsClientUser: true, IsAway: true }) game.Decisions.ImBack();
        });
        var wasAway = false;
        Until(() =>
        {
            wasAway |= game.Table.Seats.User!.IsAway;
            return wasAway && Reachable("FoldButton") is not null;
        }, "the answers", 60);
        Assert.True(game.Table.IsUserToAct);
        Reachable("FoldButton")!.Press();
        Until(() => game.Table.Seats.User is { UserHasFolded: true, IsAway: false }, "the fold", 5);
    }
}
