using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Poker;

/// <summary>A hand with a short all-in, two pots and an uncalled bet, seen by the player who loses most.</summary>
public sealed class WorkedHandTests : GameTest
{
    private const long ALL_CHIPS = 16_050;

    private readonly Queue<(PokerPlayer.Action Action, long Chips)> m_Answers =
        new([(PokerPlayer.Action.CALL, 0), (PokerPlayer.Action.CALL, 0), (PokerPlayer.Action.RAISE, 3_000)]);

    [Fact, AlsoOtherServer]
    public void After_each_message_the_screen_shows_every_chip()
    {
        var game = SitDown();
        var view = game.Find<PokerView>().Single();
        var (isRunning, isOver) = (false, false);
        game.Events.OnNewHandStarted.Add((_, _) =>
        {
            // No other hand begins, so everybody keeps their seat until the screen has shown the end of this hand.
            Server.Switch("""{"switch":"bots","break":true}""");
            isRunning = true;
        });
        game.Events.OnDevideWin.Add((_, _) => isOver = true);
        game.Events.OnTurnStart.Add((_, _, player) =>
        {
            if (player.IsClientUser && m_Answers.TryDequeue(out var answer)) game.Decisions.Answer(answer.Action, answer.Chips);
        });
        Server.Switch($$"""
            {"switch":"hand","gameId":{{game.GameId}},"button":4,"stacks":[5000,650,0,2400,8000],"cards":"7c 8s Kd Ah 2d 8d Qd Qh Kh 8h 3c 4d 9s",
             "moves":[[3,4,400],[0,5,0],[1,4,550],[3,3,0],[3,4,1000],[3,4,750]]}
            """);
        Server.Switch("""{"switch":"bots","perTable":3}""");

        Until(() =>
        {
            var isShown = game.Table.Queue.IsIdle && isRunning;
            var uncalled = view.Find<PokerBetView>().Where(static bet => bet.State == BetState.Back).Sum(static bet => bet.Amount);
            if (isShown) Assert.Equal(ALL_CHIPS, view.Seats.Sum(static seat => seat.ChipsShown) + view.Pot.Amount + uncalled);
            return isShown && isOver;
        }, "the end of the hand", 60);
        var stacks = view.Seats.OrderBy(static seat => seat.Player.ServerSeatIndex).Select(static seat => seat.ChipsShown);
        Assert.Equal([4_950, 2_000, 3_500, 5_600], stacks);
        Assert.Empty(m_Answers);
    }

    [Fact]
    public void The_button_to_call_in_advance_shows_the_full_big_blind_even_if_the_posted_one_was_smaller()
    {
        var game = SitDown();
        var offered = "";
        game.Events.OnTurnStart.Add((_, _, player) =>
        {
            if (!player.IsClientUser && offered.Length == 0) offered = game.Find(nameof(PreDecision.CallCurrent))!.Find<Label>().Single().Shown;
        });
        Server.Switch($$"""{"switch":"hand","gameId":{{game.GameId}},"button":4,"stacks":[5000,60,0,2400,8000],"moves":[[3,3,0]]}""");
        Server.Switch("""{"switch":"bots","perTable":3}""");
        Until(() => offered.Length > 0, "the first turn", 30);
        Assert.Equal("Call 100", offered);
    }

    /// <summary>The first raise comes from the big blind, who could also check.</summary>
    [Fact]
    public void A_raise_is_called_a_bet_if_there_is_nothing_to_call()
    {
        var game = SitDown();
        var view = game.Find<PokerView>().Single();
        List<GameState?> raises = [];
        game.Events.OnTurnStart.Add((_, _, player) =>
        {
            if (player.IsClientUser) game.Decisions.Answer(PokerPlayer.Action.CALL, 0);
        });
        game.Events.OnMove.Add((step, move, player) => step.WhenOver(() =>
        {
            if (move.type == PokerPlayer.Action.RAISE) raises.Add(view.Seats.Single(seat => seat.Player == player).State.Current);
        }));
        Server.Switch($$"""
            {"switch":"hand","gameId":{{game.GameId}},"button":4,"stacks":[5000,5000,0,5000,5000],
             "moves":[[3,3,0],[0,3,0],[1,4,200],[3,3,0],[0,3,0],[0,4,300],[1,4,900]]}
            """);
        Server.Switch("""{"switch":"bots","perTable":3}""");
        Until(() => raises.Count >= 3, "the raises", 60);
        Assert.Equal([GameState.Bet, GameState.Bet, GameState.Raise], raises.Take(3));
    }

    [Fact]
    public void After_an_all_in_there_is_time_to_look_at_each_of_the_last_cards()
    {
        var game = SitDown();
        List<double> seen = [];
        game.Events.OnNewRound.Add((step, _) => step.WhenOver(() => seen.Add(Stage.Time.Real)));
        game.Events.OnDevideWin.Add((_, _) => seen.Add(Stage.Time.Real));
        game.Events.OnTurnStart.Add((_, turn, player) =>
        {
            if (player.IsClientUser) game.Decisions.Answer(PokerPlayer.Action.RAISE, turn.ChipsAmount);
        });
        Server.Switch($$"""{"switch":"hand","gameId":{{game.GameId}},"button":4,"stacks":[5000,0,0,0,5000],"moves":[[0,3,0]]}""");
        Server.Switch("""{"switch":"bots","perTable":1}""");
        Until(() => seen.Count == 4, "the result", 60);
        Assert.All(seen.Zip(seen.Skip(1)), static pair => Assert.InRange(pair.Second - pair.First, 1.5, 3));
    }

    [Fact]
    public void A_player_who_is_away_is_marked_again_after_each_hand()
    {
        Server.Switch("""{"switch":"table","saloonId":1001,"userDecisionTime":2}""");
        var game = SitDown();
        var seat = game.Find<PokerView>().Single().UserSeat!;
        List<GameState?> states = [null];
        Server.Switch("""{"switch":"bots","perTable":3}""");
        Until(() =>
        {
            if (seat.State.Current is { } state && state != states[^1]) states.Add(state);
            return states.Count(static state => state == GameState.Away) == 2;
        }, "the second mark", 120);
    }

    [Fact]
    public void The_last_hand_is_only_offered_if_there_is_time_to_look_at_it()
    {
        var game = SitDown();
        var hands = 0;
        game.Events.OnDevideWin.Add((_, _) => hands++);
        game.Events.OnTurnStart.Add((_, _, player) =>
        {
            if (player.IsClientUser) game.Decisions.Answer(PokerPlayer.Action.FOLD, 0);
        });
        Server.Switch("""{"switch":"bots","perTable":1}""");
        double? came = null;
        Until(() =>
        {
            var isOffered = game.Find("LastHandButton") is { IsActiveInTree: true };
            if (!isOffered && came is { } moment) Assert.True(Stage.Time.Real - moment > 1.5);
            came = isOffered ? came ?? Stage.Time.Real : null;
            return hands == 4;
        }, "some hands", 120);

        Server.Switch("""{"switch":"bots","break":true}""");
        Until(() => game.Find("LastHandButton") is { IsActiveInTree: true }, "the last hand", 30);
    }

    /// <summary>Sits down at a table where nobody else sits yet.</summary>
    private PokerGame SitDown()
    {
        Server.Switch("""{"switch":"bots","perTable":0,"delay":0}""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"seat","userId":{{User.UserID}},"seatIndex":4}""");
        SitDownAt(new(TournamentManager.Instance.GetRecommendedCashGameTournament()!, 5_000));
        return (PokerGame)GamesController.Instance.Active!;
    }
}
