using System.Numerics;
using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Lobby;
using Quillfern.Game.Blackjack.Table;
using Quillfern.Game.Blackjack.View;
using Quillfern.Game.Notices;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Blackjack;

/// <summary>Plays rounds against the real server by clicks. The test prepares the cards and what the villagers do.</summary>
public sealed class BlackjackPlayTests : GameTest
{
    private const string WORKED_ROUND =
        """ "stacks":[0,0,10000,0,8000],"cards":"8d Tc 6s 8s 6h Qd 3c Kh Th 9s 2h","moves":[[4,"bet",500],[4,"hit",0]] """;

    /// <summary>The player has 18 points, the dealer 20.</summary>
    private const string LOST_ROUND = """ "cards":"Td Ts 8d Th" """;

    /// <summary>A round in which the dealer goes bust after five more cards, which takes her some seconds.</summary>
    private const string LONG_ROUND = """ "cards":"Td 2s 9s 2d 2h 2c 3s 3d Th" """;

    public BlackjackPlayTests()
    {
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0,"seed":7}""");
        StartGame();
        SignIn();
    }

    private static BlackjackGame? Game => GamesController.Instance.Games.OfType<BlackjackGame>().SingleOrDefault();

    private static BlackjackView View => Game!.Find<BlackjackView>().Single();

    [Theory]
    [InlineData(1366, 768, true)]
    [InlineData(1024, 768, false)]
    [InlineData(800, 1200, true)]
    public void A_player_who_is_led_back_is_greeted_only_if_the_greeting_can_stay_beside_the_bets(int width, int height, bool hasRoom)
    {
        SitDown(2, LOST_ROUND);
        StartGame();
        Stage.Resize(width, height);
        Until(() => Reachable("Bet 1000") is not null, "the bets", 30);
        Wait(2);
        Assert.Equal(hasRoom, Shows("Welcome back"));
        Assert.Equal(hasRoom, NotificationManager.Instance.GetNotifications().Any(static letter => letter.Title == Text.Key("WELCOME_BACK")));
    }

    [Fact, AlsoOtherServer]
    public void After_each_message_the_stacks_on_the_screen_are_those_of_the_server()
    {
        SitDown(2, WORKED_ROUND);
        List<string> stacks = [];
        var isNext = false;
        Game!.Events.OnEndRound.Add((_, _) => Game.Events.OnAskBet.Add((_, _) =>
        {
            // The next round may begin before the table has come to rest, so the last stacks are recorded here.
            if (!isNext) Record();
            isNext = true;
        }));
        var clicks = new Queue<string>(["Bet 1000", "SplitButton", "DoubleButton", "StandButton"]);
        Until(() =>
        {
            Assert.Equal(40_000, User.Chips);
            if (isNext || !Game.Table.Queue.IsIdle) return isNext;
            // The bets are still the player's.
            Assert.Equal(Game.Table.IsRoundOver ? 12_000 : 10_000, GamesController.Instance.GetTotalUserChipsInGames());
            // The villager bets first, so that the order is always the same.
            if (stacks.Count == 0 && !Shown().EndsWith(" 7500", StringComparison.Ordinal)) return false;
            Record();
            if (clicks.TryPeek(out var next) && Reachable(next) is not null) Click(clicks.Dequeue());
            return false;
        }, "the next round", 60);
        Assert.Equal(["10000 7500", "9000 7500", "8000 7500", "7000 7500", "12000 7500"], stacks);

        Click("LeaveButton");
        UntilBackInLobby();
        Assert.Equal(52_000, User.Chips);

        void Record()
        {
            if (stacks.LastOrDefault() != Shown()) stacks.Add(Shown());
        }

        static string Shown() => string.Join(' ', View.Seats.OrderBy(static seat => seat.Player.ServerSeatIndex).Select(static seat => seat.ChipsShown));
    }

    [Fact]
    public void A_player_can_leave_during_a_round_even_if_the_servers_question_comes_too_late()
    {
        SitDown(2, WORKED_ROUND);
        Click("Bet 1000");
        Until(() => Reachable("SplitButton") is not null, "the first decision", 30);
        var table = int.Parse(Game!.GameId, System.Globalization.CultureInfo.InvariantCulture);
        Server.Switch($$"""{"switch":"hold","command":"{{TableCommands.ON_EXIT_ROOM_REQUEST}}"}""");
        Click("LeaveButton");
        Click("YesButton");
        UntilBackInLobby();
        Until(() => Server.Ask(server => server.Floor.Find(table)?.Seats.Humans.Any()) != true, "his seat to be free", 5);
        Until(() => User.Chips == 49_000, "all but his stake", 5);
    }

    [Fact]
    public void A_player_who_leaves_while_the_dealer_draws_does_not_come_back_if_the_connection_breaks()
    {
        SitDown(2, WORKED_ROUND);
        Click("Bet 1000");
        Server.Switch($$"""{"switch":"hold","command":"{{BlackjackCommands.ON_END_ROUND}}"}""");
        Click("StandButton");
        Until(() => Game!.Table.AwaitsResult, "the dealer's cards", 30);
        Game!.RequestLeave();
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        UntilBackInLobby();
        Until(() => !GamesController.Instance.AwaitsChips, "the server's answer", 10);
        Assert.Empty(Server.Ask(server => server.Floor.SeatsOf((int)User.UserID)));
    }

    [Fact]
    public void Winners_are_paid_one_after_the_other_and_in_time_for_the_next_round()
    {
        Server.Switch("""{"switch":"bots","perTable":2}""");
        // Everybody has 20 points, and the dealer goes bust.
        SitDown(2, """
            "stacks":[0,10000,10000,10000,0],"cards":"Td Tc Th 6s Ts Qc Qh Qd Kh","moves":[[1,"bet",100],[3,"bet",100],[1,"stand",0],[3,"stand",0]]
            """);
        Click("Bet 100");
        Until(() => Reachable("StandButton") is not null, "the player's turn", 20);
        // No other round begins, since the table would hurry.
        Server.Switch("""{"switch":"bots","break":true}""");
        var (begun, over, paid) = (0.0, 0.0, new List<double>());
        Game!.Events.OnEndRound.Add((step, _) =>
        {
            begun = Stage.Time.Scaled;
            step.WhenOver(() => over = Stage.Time.Scaled);
        });
        Click("StandButton");
        Until(() =>
        {
            while (paid.Count < View.Find<PokerBetView>().Count(static stake => stake.Amount == 200)) paid.Add(Stage.Time.Scaled);
            return over > 0;
        }, "the end of the round", 60);
        Assert.Equal(3, paid.Count);
        Assert.All(paid.Zip(paid.Skip(1), static (one, next) => next - one), static wait => Assert.InRange(wait, 0.25, 0.45));
        // The server waits this long before the next round.
        Assert.InRange(over - begun, 0, 3.5 + 3 * 0.35);
    }

    [Fact]
    public void Phrases_offered_after_a_round_cover_no_portrait()
    {
        Server.Switch("""{"switch":"bots","perTable":4}""");
        SitDown(2, LOST_ROUND);
        Until(() =>
        {
            foreach (var answer in (ReadOnlySpan<string>)["Bet 100", "StandButton"])
                if (Reachable(answer) is { } button) ClickAt(Stage.Screen.ToPixels(button.ToWorld(button.Box.Centre)));
            return Word() is not null;
        }, "something to say", 60);
        // No other round begins, since it would remove the cards.
        Server.Switch("""{"switch":"bots","break":true}""");
        Wait(0.5f);
        var panel = Word()!.Parent!;
        while (panel is not Fit) panel = panel.Parent!;
        var edge = panel.ToWorld(panel.Box.Corner + panel.Box.Size);
        var faces = View.Find<Portrait>().Where(static face => face.IsActiveInTree).Select(static face => face.ToWorld(face.Box.Corner)).ToArray();
        Assert.Equal(5, faces.Length);
        Assert.DoesNotContain(faces, face => face.X < edge.X && face.Y < edge.Y);

        Pressable? Word() => Stage.Root.Find<Pressable>().FirstOrDefault(static item => item.Name.StartsWith("Say ", StringComparison.Ordinal));
    }

    [Fact]
    public void A_bet_larger_than_the_stack_leads_to_buying_chips()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(0, LOST_ROUND, () =>
        {
            Click("BlackjackHUDButton");
            Click("Play r3a0l4001");
            Click("AutoTopOffToggle");
            Click("PlayButton");
        });
        LoseTo(1_000, "Bet 1000");
        LoseTo(900, "Bet 100");

        var isLaid = false;
        Game!.Events.OnBetPlaced.Add((_, _, _) => isLaid = true);
        Click("Bet 1000");
        Until(() => Stage.Root.Find<StartBlackjackPopup>().Any(), "the buy-in", 5);
        Wait(1);
        Assert.Equal((false, 48_000), (isLaid, User.Chips));
        Assert.True(Shows("2,900"));
        Click("PlayButton");
        Until(() => Game.UserChips == 2_900, "the chips", 10);
        Assert.Equal(46_000, User.Chips);
        Click("Bet 1000");
        Until(() => isLaid, "the stake", 10);
        Assert.Equal((1_900, 46_000), (Game.UserChips, User.Chips));

        // The chips lie in their ring, but never exactly in its middle.
        var (ring, stake) = (Stage.Host.Pictures["table/stake"], View.Find<PokerBetView>().Single(static stake => stake.Amount > 0));
        Assert.InRange(View.Find<Image>().Where(image => image.Picture == ring).Min(image => Vector2.Distance(image.Position, stake.Position)), 2.9f, 7.1f);

        // The player has spent chips elsewhere. The game doesn't know that yet, and still shows enough chips for this buy-in.
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":1999}""");
        Game.Rebuy(2_000);
        Until(() => User.Chips == 1_999 && PopupManager.Instance.Top is not (null or StartBlackjackPopup), "what he can do", 10);
        PopupManager.Instance.Top!.Dismiss();

        // The player sat down without the automatic top-off, and now switches it on.
        Click("AutoTopOffToggle");
        Until(() => Shows("+100 from your purse"), "the top-off", 240);
        Assert.Equal((2_000, 1_899), (Game.UserChips, User.Chips));
    }

    [Fact]
    public void A_player_who_has_lost_all_chips_is_offered_new_ones_once()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        Server.Switch("""{"switch":"table","saloonId":4001,"userDecisionTime":5}""");
        SitDown(0, LOST_ROUND, SitDownWithLeast);
        LoseTo(1_000, "Bet 1000");
        Assert.False(IsOffered());
        LoseTo(0, "Bet 1000");
        Until(IsOffered, "the offer", 5);
        PopupManager.Instance.TopInSight!.Dismiss();
        LoseNext();
        var rounds = 0;
        Game!.Events.OnAskBet.Add((_, _) => rounds++);
        Until(() => rounds == 1, "the next round", 30);
        Wait(1);
        Assert.False(IsOffered());

        Game.Rebuy(2_000);
        Until(() => Game.UserChips == 2_000, "the chips", 10);
        LoseTo(1_000, "Bet 1000");
        LoseTo(0, "Bet 1000");
        Until(IsOffered, "the next offer", 5);

        static bool IsOffered() => PopupManager.Instance.TopInSight is StartBlackjackPopup;
    }

    [Fact]
    public void Chips_at_the_table_are_bought_once_even_if_the_answer_is_late()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(0, LOST_ROUND);
        string[] late = [TableCommands.ON_AUTO_TOPOFF, NumberedRequest.DONE];
        foreach (var command in late) Server.Switch($$"""{"switch":"hold","command":"{{command}}"}""");
        Game!.Rebuy(5_000);
        // The automatic top-off is off until the player has seen its switch, which is on at first.
        Assert.False(StartBlackjackPopup.AutoTopOff);
        Game.Popups.Show(new BlackjackBuyIn(Game.Tournament, Game));
        Assert.True(StartBlackjackPopup.AutoTopOff);
        Until(() => Stage.Root.Find<Button>()
            .SingleOrDefault(static button => button.Name == "PlayButton") is { IsWaiting: true }, "the button that waits", 20);
        Game.Rebuy(5_000);
        Wait(1);
        foreach (var command in late) Server.Switch($$"""{"switch":"release","command":"{{command}}"}""");
        Until(() => Game.UserChips == 15_000 && !Stage.Root.Find<StartBlackjackPopup>().Any(static popup => popup.IsActiveInTree), "the chips", 20);
        Wait(1);
        Assert.Equal((15_000, 35_000), (Game.UserChips, User.Chips));
    }

    [Fact]
    public void The_same_amount_can_be_bought_again_at_once_from_a_server_that_does_not_number_its_answers()
    {
        Server.Switch("""{"switch":"break","command":"Login","how":"missing","key":"knowsRequestIds"}""");
        Server.Switch("""{"switch":"break","how":"missing","key":"requestId"}""");
        SitDown(0, LOST_ROUND);
        for (var chips = 12_000; chips <= 14_000; chips += 2_000)
        {
            Game!.Rebuy(2_000);
            Until(() => Game.UserChips == chips, "the chips", 10);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Chips_bought_during_a_round_allow_the_player_to_double(bool isBeforeTurn)
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(0, LOST_ROUND, SitDownWithLeast);
        LoseTo(1_000, "Bet 1000");
        Click("Bet 1000");
        if (isBeforeTurn) Until(() => Game!.Table.HandsOf(0).Any(static hand => hand.cards.Count > 0), "the deal", 10);
        else Until(() => Reachable("StandButton") is not null, "the player's turn", 10);
        Assert.Null(Reachable("DoubleButton"));
        Game!.Rebuy(2_000);
        Click("DoubleButton");
        Until(() => Game.Table.HandsOf(0).Single().isDoubled, "the double", 10);
    }

    [Fact]
    public void A_player_who_sees_more_chips_than_they_have_is_corrected_by_their_first_press_on_a_stake()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(0, LOST_ROUND);
        Server.Ask(static server =>
        {
            var table = server.Floor.Tables.Single();
            table.SetStack(table.Seats.Humans.Single(), 400);
            return true;
        });
        Click("Bet 500");
        Until(() => Game!.UserChips == 400, "the true stack", 5);
        Click("Bet 250");
        Until(() => Game!.UserChips == 150, "the bet", 5);
    }

    [Fact]
    public void A_player_who_sees_more_chips_than_they_have_is_corrected_when_they_double()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(0, """ "stacks":[1500],"cards":"6d 6s 5s Qd" """);
        Click("Bet 1000");
        Click("DoubleButton");
        Until(() => Game!.UserChips == 500 && Reachable("StandButton") is not null, "the true stack", 10);
        Assert.Null(Reachable("DoubleButton"));
    }

    [Fact]
    public void Chips_that_are_added_before_a_returning_player_sees_the_table_count()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(0, LOST_ROUND);
        var game = Game!;
        // The connection waits with the description of the table, and with everything after it.
        Server.Switch($$"""{"switch":"silent","where":"socket","command":"{{TableCommands.INIT_ROOM}}"}""");
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => game.IsInterrupted, "the lost connection", 10);
        Until(() => Server.Ask(static server =>
        {
            var table = (Server.Blackjack.BlackjackTable)server.Floor.Tables.Single();
            var seat = table.Seats.Humans.Single();
            if (seat.Line is null) return false;
            table.Reception.Buy(seat, 5_000);
            return true;
        }), "the player's return", 15);
        Server.Switch("""{"switch":"reset"}""");
        Until(() => Game is { UserChips: 15_000 }, "all chips", 15);
    }

    [Fact]
    public void A_player_who_loses_the_line_finds_cards_points_stakes_and_buttons_again()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(1, """ "cards":"As 6s Ad Qd 3c Kh" """);
        Until(() => Reachable("Bet 1000") is not null, "the stakes", 10);
        Assert.Equal(" |  | Bet 100 Bet 250 Bet 500 Bet 1000", CutTheLine());
        Click("Bet 500");
        Until(() => Reachable("SplitButton") is not null, "the first question", 10);
        var places = Places();
        Click("SplitButton");
        // The two cards slide apart from where the pair was.
        BlackjackHandView[] halves = [];
        Until(() => (halves = [.. View.Find<BlackjackHandView>().Where(static hand => hand.Count == 1)]).Length == 2, "the split", 10);
        Assert.InRange(Vector2.Distance(halves[0].Position, halves[1].Position), 0, 40);
        Until(() => Reachable("DoubleButton") is not null, "the next question", 10);
        // The buttons stay where they were, so that a second click gives the same answer.
        Assert.Equal(places, Places());
        Assert.Equal("Six hidden 6, Ace Three 14/4, Ace King 21 | 500 500 | StandButton HitButton DoubleButton", CutTheLine());
        Click("StandButton");
        Until(() => Reachable("Bet 500") is not null, "the next round", 20);
    }

    /// <param name="hasStood">Whether the player loses the connection while the dealer draws cards. Otherwise, it is still their turn.</param>
    [Theory]
    [InlineData(true, LONG_ROUND, "Won: 500")]
    [InlineData(false, LOST_ROUND, "Lost: 500")]
    public void A_player_who_returns_after_the_end_of_a_round_is_told_the_result(bool hasStood, string round, string result)
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        Server.Switch("""{"switch":"table","saloonId":4001,"userDecisionTime":3}""");
        SitDown(0, round);
        Click("Bet 500");
        Until(() => Reachable("StandButton") is not null, "the player's turn", 10);
        if (hasStood)
        {
            Click("StandButton");
            Until(IsOver, "the end of the round", 10);
        }
        // The player can't return before the round is over.
        Server.Switch("""{"switch":"hold","path":"blackjack/play-game-qf","times":1}""");
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(IsOver, "the end of the round", 20);
        Server.Switch("""{"switch":"release","path":"blackjack/play-game-qf"}""");
        Until(() => Shows(result), "the result", 20);
    }

    [Fact]
    public void When_a_villager_leaves_in_their_turn_the_round_ends_and_stakes_are_offered()
    {
        SitDown(1, """ "stacks":[0,10000,0,8000,0],"cards":"8d Td 6s 8s Ts Qd","moves":[[3,"bet",100]] """);
        Click("Bet 250");
        Until(() => Reachable("StandButton") is not null, "the player's turn", 10);
        Server.Switch("""{"switch":"bots","perTable":0,"delay":600}""");
        Click("StandButton");
        Until(() => View.Seats.Any(static seat => seat is { Ring.Active: true, Player.IsClientUser: false }), "his turn", 10);
        Server.Switch($$"""{"switch":"leave","gameId":{{Game!.GameId}},"seatIndex":3}""");
        Until(() => Reachable("Bet 250") is not null, "the next round", 20);
        Assert.Equal(User.UserID, View.Seats.Single().Player.UserID);
    }

    [Fact]
    public void Only_the_hand_in_turn_and_the_dealers_are_bright()
    {
        SitDown(1, """ "stacks":[0,10000,0,8000,0],"cards":"8d Td 6s 8s 3s Qd 3c Kh","moves":[[3,"bet",100]] """);
        Click("Bet 250");
        Until(() => Reachable("SplitButton") is not null, "the player's turn", 10);
        Server.Switch("""{"switch":"bots","perTable":0,"delay":600}""");
        foreach (var answer in (string[])["SplitButton", "StandButton", "StandButton"]) Click(answer);
        Until(() => View.Seats.Any(static seat => seat is { Ring.Active: true, Player.IsClientUser: false }), "the villager's turn", 20);
        Wait(1);
        var cards = View.Find<PokerCardView>().ToArray();
        Assert.Equal(8, cards.Length);
        // The other cards are those of the player's two hands.
        Assert.Equal(4, cards.Count(static card => card.Tint == Engine.Drawing.Colour.White));
    }

    /// <summary>
    /// The question whether to leave is still open when the player's time for the turn runs out. The round goes on without them.
    /// </summary>
    [Fact]
    public void The_question_about_leaving_no_longer_mentions_the_bet_after_the_round_has_ended()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        Server.Switch("""{"switch":"table","saloonId":4001,"userDecisionTime":3}""");
        SitDown(0, """ "cards":"8d 6s 9s Qd" """);
        Click("Bet 500");
        Until(() => Reachable("StandButton") is not null, "the player's turn", 10);
        Click("LeaveButton");
        Until(() => Shows("What you have bet stays with the house"), "the question", 5);
        Until(() => Shows("Your chips go back to your purse"), "the end of the round", 30);
        Assert.NotNull(Reachable("YesButton"));
    }

    [Fact]
    public void A_player_with_a_bet_is_asked_before_leaving_and_can_leave_even_if_the_server_is_silent()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(0, """ "cards":"8d 6s 9s Qd" """);
        Click("Bet 500");
        Until(() => Reachable("StandButton") is not null, "the player's turn", 10);
        Click("LeaveButton");
        Click("NoButton");
        Until(() => Reachable("LeaveButton") is not null, "the way out", 5);
        Assert.NotNull(Reachable("StandButton"));
        // It is still the player's turn, and both their ring and the table on the screen show that.
        Assert.Equal((true, true), (View.UserSeat!.Ring.Active, PopupManager.Instance.TableOnScreen!.WaitsForPlayer));

        Server.Switch("""{"switch":"silent","where":"socket","seconds":12}""");
        Click("LeaveButton");
        var asked = Stage.Time.Real;
        Click("YesButton");
        UntilBackInLobby();
        Assert.InRange(Stage.Time.Real - asked, 4, 7);
    }

    /// <param name="isBetSeen">Whether the bet lies on the table when the connection fails. If not, its confirmation is lost, too.</param>
    [Theory]
    [InlineData("""{"switch":"silent","where":"socket","seconds":12}""", true)]
    [InlineData("""{"switch":"silent","where":"socket","seconds":12}""", false)]
    [InlineData("""{"switch":"cut","userId":1001}""", true)]
    public void A_bet_is_never_given_up_without_a_question_because_the_connection_fails(string fault, bool isBetSeen)
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(0, """ "cards":"8d 6s 9s Qd" """);
        var game = Game!;
        if (isBetSeen)
        {
            Click("Bet 500");
            Until(() => Reachable("StandButton") is not null, "the player's turn", 10);
        }
        Server.Switch($$"""{"switch":"hold","command":"{{TableCommands.ON_EXIT_ROOM_REQUEST}}"}""");
        if (isBetSeen) Key(Engine.Input.Key.Escape);
        Server.Switch(fault);
        if (!isBetSeen)
        {
            Click("Bet 500");
            Key(Engine.Input.Key.Escape);
        }
        Until(() => ShowsKey("LEAVE_SURE_STAKE"), "the question", 10);
        Click("NoButton");
        Until(() => !game.IsInterrupted && Reachable("StandButton") is not null, "the running round", 30);
        Assert.Equal((game, 500), (Game, game.Table.UserBets));
    }

    /// <summary>The server has ended the round and let the player go, but neither message arrives.</summary>
    [Fact]
    public void A_player_who_leaves_while_nothing_arrives_is_led_to_the_lobby_after_the_round()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(0, LOST_ROUND);
        Click("Bet 500");
        Until(() => Reachable("StandButton") is not null, "the player's turn", 10);
        Server.Switch("""{"switch":"silent","where":"socket","seconds":20}""");
        Click("StandButton");
        Wait(1);
        var isAsked = false;
        Game!.Events.OnExitQuestion.Add(() => isAsked = true);
        Click("LeaveButton");
        UntilBackInLobby();
        Wait(1);
        Assert.Equal((false, null), (isAsked, PopupManager.Instance.Top?.Name));
        Until(() => User.Chips == 49_500, "all chips but the lost bet", 5);
    }

    [Fact]
    public void Escape_leaves_without_a_question_if_there_is_no_stake()
    {
        SitDown(0, LOST_ROUND);
        Key(Engine.Input.Key.Escape);
        UntilBackInLobby();
        Until(() => User.Chips == 50_000, "all chips", 5);
    }

    [Fact]
    public void A_player_who_leaves_while_the_dealer_draws_sees_first_how_the_round_has_ended()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(0, """ "cards":"Td 6s 9s Qd 2h" """);
        Click("Bet 500");
        Until(() => Reachable("StandButton") is not null, "the player's turn", 10);
        Click("MenuButton");
        Click("door");
        Until(() => Shows("the hand is played to its end"), "what quitting costs", 5);
        PopupManager.Instance.Top!.Dismiss();

        var hasSeen = false;
        Game!.Events.OnEndRound.Add((step, _) => step.WhenOver(() => hasSeen = true));
        Until(() => Reachable("StandButton") is not null, "the player's turn", 10);
        Click("StandButton");
        Click("LeaveButton");
        Assert.Null(Reachable("LeaveButton"));
        Wait(0.3f);
        while (GamesController.Instance.IsPlaying)
        {
            Assert.Contains(Stage.Root.Find<Loader>(), static loader => loader.IsActiveInTree);
            Wait(0.3f);
        }
        UntilBackInLobby();
        Assert.True(hasSeen);
        Until(() => User.Chips == 50_500, "what the round has brought", 5);
    }

    [Fact]
    public void A_player_who_has_gone_bust_leaves_without_waiting_for_the_dealer()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(0, """ "cards":"Td 6s 9s Qd 8h" """);
        Click("Bet 500");
        Until(() => Reachable("HitButton") is not null, "the player's turn", 10);
        Click("HitButton");
        Until(() => Shows("BUST"), "the end of the hand", 10);
        TableEnd? end = null;
        Game!.Ended += (_, how, _) => end = how;
        Click("LeaveButton");
        UntilBackInLobby();
        // Without an answer from the server, the table would have closed after five seconds.
        Assert.Equal(TableEnd.Left, end);
        Until(() => User.Chips == 49_500, "all chips but the stake", 5);
    }

    [Fact]
    public void A_player_who_comes_back_while_the_dealer_draws_can_leave_at_once()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDown(0, LONG_ROUND);
        Click("Bet 500");
        Until(() => Reachable("StandButton") is not null, "the player's turn", 10);
        Click("StandButton");
        Until(IsOver, "the end of the round", 10);
        LoseConnection();
        TableEnd? end = null;
        Game!.Ended += (_, how, _) => end = how;
        Click("LeaveButton");
        UntilBackInLobby();
        // Without an answer from the server, the table would have closed after five seconds.
        Assert.Equal(TableEnd.Left, end);
        Until(() => User.Chips == 50_500, "what the round has brought", 5);
    }

    /// <param name="isHurried">Whether the table shows everything without animation, as it does when messages come late.</param>
    [Theory]
    [InlineData(100, "REFUSED_NO_CHIPS_LEFT", false)]
    [InlineData(200, "BLACKJACK_INACTIVE_MESSAGE", true)]
    public void A_player_who_stops_betting_hears_why_they_have_lost_their_seat(int stack, string reason, bool isHurried)
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        Server.Switch("""{"switch":"table","saloonId":4001,"userDecisionTime":2}""");
        SitDown(0, $""" "stacks":[{stack}],{LOST_ROUND} """);
        Game!.Table.Queue.CatchesUp = isHurried;
        Click("Bet 100");
        Until(() => ShowsKey("TIME_UP_STAND"), "the end of the turn", 20);
        Until(() => ShowsKey("BET_OR_LOSE_SEAT"), "the warning", 60);
        Until(() => ShowsKey(reason), "the reason", 30);
    }

    [Fact]
    public void Buying_chips_in_the_last_round_before_the_seat_is_lost_saves_it()
    {
        Server.Switch("""{"switch":"table","saloonId":4001,"userDecisionTime":2}""");
        SitDown(0, LOST_ROUND);
        Until(() => ShowsKey("SEAT_LOST_AFTER_ROUND"), "the last round", 60);
        Assert.False(ShowsKey("BET_OR_LOSE_SEAT"));
        Game!.Rebuy(5_000);
        Until(() => ShowsKey("WAIT_FOR_NEXT_ROUND"), "the chips", 10);
        Until(() => Game.Table.OpenStakes.Count > 0, "the next round", 30);
        Assert.False(Game.Table.IsLastChance);
    }

    [Fact]
    public void A_private_table_has_to_be_chosen_each_time()
    {
        Open();
        Click("PrivateTableToggle");
        Click("PlayButton");
        Until(() => Game is { Table.IsReady: true }, "the table", 20);
        Assert.True(Game!.Table.IsPrivate);
        Click("LeaveButton");
        UntilBackInLobby();

        Open();
        Click("PlayButton");
        Until(() => Game is { Table.IsReady: true }, "the next table", 20);
        Assert.False(Game!.Table.IsPrivate);

        void Open()
        {
            Click("BlackjackHUDButton");
            Click("Play r3a0l4001");
        }
    }

    [Fact]
    public void Blackjack_and_poker_tables_keep_their_turns_tiles_and_chips_apart()
    {
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":10}""");
        StartGame();
        UntilLobby();
        SitDown(0, """ "stacks":[10000],"cards":"8d 6s 9s Qd" """);
        var blackjack = Game!;
        TableStarter.Instance.StartTournament(new TournamentRequest(TournamentManager.Instance.GetTournamentByUid("r3a0l1001")!, 5_000));
        Until(() => GamesController.Instance.Active is PokerGame { Table.Seats.User: not null }, "the poker table", 20);
        var poker = (PokerGame)GamesController.Instance.Active!;
        Assert.Equal((35_000, 10_000, 5_000), (User.Chips, blackjack.UserChips, poker.UserChips));
        var tile = Stage.Root.Find<MultiTableSelectable>().Single(tile => tile.Name == $"Table {blackjack.GameId}");
        Until(() => tile.IsCalling, "the call for a stake", 20);

        Click(tile.Name);
        Until(() => !tile.IsCalling && Reachable("Bet 100") is not null, "the stakes", 10);
        Assert.Null(Reachable("FoldButton"));
        Click("Bet 100");
        Until(() => Reachable("StandButton") is not null, "the player's turn", 20);
        Click($"Table {poker.GameId}");
        Until(() => tile.IsCalling, "the call for an answer", 10);
        Until(() => Reachable("FoldButton") is not null, "the turn at poker", 20);
        Click("FoldButton");
        Assert.Equal(9_900, blackjack.UserChips);
        Assert.InRange(poker.UserChips, 4_900, 5_000);
        Assert.Equal(35_000, User.Chips);
    }

    /// <summary>
    /// Sits down at a blackjack table with 10,000 chips, unless the test chooses otherwise. The server's answer is held back until the
    /// first round has been prepared.
    /// </summary>
    private void SitDown(int seat, string round, Action? choose = null)
    {
        Server.Switch($$"""{"switch":"seat","userId":{{User.UserID}},"seatIndex":{{seat}}}""");
        Server.Switch("""{"switch":"hold","path":"blackjack/play-game-qf","times":1}""");
        if (choose is null) TableStarter.Instance.StartTournament(new TournamentRequest(TournamentManager.Instance.GetTournamentByUid("r3a0l4001")!, 10_000));
        else choose();
        var id = 0;
        Until(() => (id = Server.Ask(static server => server.Floor.Tables.SingleOrDefault()?.Id ?? 0)) > 0, "the table", 10);
        Server.Switch($$"""{"switch":"round","gameId":{{id}},{{round}}}""");
        Server.Switch("""{"switch":"release","path":"blackjack/play-game-qf"}""");
        Until(() => Game?.Table.OpenStakes.Count > 0, "the first question", 20);
    }

    private static void SitDownWithLeast() =>
        TableStarter.Instance.StartTournament(new TournamentRequest(TournamentManager.Instance.GetTournamentByUid("r3a0l4001")!, 2_000));

    /// <summary>Lets the player lose this round, and prepares the next one to be lost, too.</summary>
    private void LoseTo(long chips, string stake)
    {
        LoseNext();
        Click(stake);
        Until(() =>
        {
            if (Reachable("StandButton") is not null) Click("StandButton");
            return Game!.UserChips == chips && Game.Table.OpenStakes.Count > 0;
        }, "the lost stake", 30);
    }

    /// <summary>Prepares the round after the one that has begun.</summary>
    private void LoseNext() => Server.Switch($$"""{"switch":"round","gameId":{{Game!.GameId}},{{LOST_ROUND}}}""");

    /// <summary>Cuts the connection, waits until the new one has brought the same table back, and describes that table.</summary>
    private string CutTheLine()
    {
        var seen = Seen();
        LoseConnection();
        Until(() => Seen() == seen, seen, 15);
        return seen;
    }

    private Vector2[] Places() => [.. ((string[])["StandButton", "HitButton", "DoubleButton"]).Select(name => Reachable(name)!.WorldPosition)];

    /// <summary>Lists the cards with their points, the bets, and what can be pressed.</summary>
    private string Seen()
    {
        var hands = View.Find<BlackjackHandView>().Where(static hand => hand.Count > 0).Select(static hand => string.Join(' ',
        [
            .. hand.Find<PokerCardView>().Select(static card => card.IsFaceUp ? $"{card.Value!.Value}" : "hidden"),
            .. hand.Find<Label>().Where(static label => label.IsActiveInTree).Select(static label => label.Shown),
        ]));
        var stakes = View.Find<PokerBetView>().Where(static stake => stake.Amount > 0).Select(static stake => stake.Amount);
        string[] all = ["Bet 100", "Bet 250", "Bet 500", "Bet 1000", "StandButton", "HitButton", "DoubleButton", "SplitButton"];
        return string.Join(" | ", [string.Join(", ", hands), string.Join(' ', stakes), string.Join(' ', all.Where(name => Reachable(name) is not null))]);
    }

    /// <summary>Whether the server has paid for the player's round. The player may not have seen its end yet.</summary>
    private bool IsOver() => Server.Ask(static server => server.Floor.Tables.Single().Seats.Humans.Single().Hand is null);

    private void UntilBackInLobby() => Until(() => SceneName == SceneNames.MAIN_SCENE && !GamesController.Instance.IsPlaying, "the lobby", 20);
}
