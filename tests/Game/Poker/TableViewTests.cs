using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Profiles;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Poker;

/// <summary>Plays the hands that the gallery shows. They run through the same logic as hands at real tables.</summary>
public sealed class TableViewTests : StageTest
{
    private const int SECONDS_OF_A_HAND = 55;

    private PokerGame? m_Game;

    private PokerView View => m_Game!.Find<PokerView>().Single();

    /// <summary>All chips on the screen, including bets that wait in front of their owner to be returned.</summary>
    private long ChipsOnScreen => View.Seats.Sum(static seat => seat.ChipsShown) + View.Pot.Amount + Uncalled;
    private long Uncalled => View.Find<PokerBetView>().Where(static bet => bet.State == BetState.Back).Sum(static bet => bet.Amount);

    [Theory]
    [InlineData("Table", 3_524_700, "362,300 96,000 1,167,000 287,750 465,500 154,250 640,000 0 351,900")]
    [InlineData("Table with two pots", 16_050, "4,950 2,000 3,500 5,600")]
    public void After_each_message_seats_and_pot_show_the_chips_of_the_table(string exhibit, long total, string stacks)
    {
        Show(exhibit);
        for (var frame = 0; frame < 60 * SECONDS_OF_A_HAND; frame++)
        {
            Stage.Step();
            if (m_Game!.Table.Queue.IsIdle && View.Seats.Any()) Assert.Equal(total, ChipsOnScreen);
        }
        var shown = View.Seats.OrderBy(static seat => seat.Player.ServerSeatIndex)
            .Select(static seat => seat.Find<Label>().ElementAt(1).Shown);
        Assert.Equal(stacks, string.Join(' ', shown));
    }

    /// <summary>A cup's result may still be on its way when its room closes.</summary>
    [Theory]
    [InlineData("Table", true)]
    [InlineData("Table with a cup", false)]
    public void A_closed_room_ends_the_game_unless_it_is_a_running_cup(string exhibit, bool ends)
    {
        Show(exhibit);
        Until(() => View.Seats.Any());
        var hasEnded = false;
        m_Game!.Ended += (_, _, _) => hasEnded = true;
        m_Game.Server.Receive(TableCommands.ON_ROOM_CLOSED, new() { [TableCommands.SOURCE_ROOM] = m_Game.GameId });
        Assert.Equal(ends, hasEnded);
    }

    [Fact]
    public void The_pot_counts_up_from_its_old_amount_and_glides_aside_for_its_chips()
    {
        var pot = new PokerPotView(0);
        Stage.Root.Add(pot);
        pot.Show(100, 0, instant: true);
        Wait(0.1f);
        pot.Show(40_000, 0, instant: false);
        var amount = pot.Find<Label>().Last();
        Assert.Equal("100", amount.Shown);
        // The digits that change don't shake the text: it only moves to the left, to make room for the longer amount.
        var places = Watch(0.15f);
        Assert.NotEqual("40,000", amount.Shown);
        Assert.Equal(places.OrderDescending(), places);
        Until(() => amount.Shown == "40,000");

        var chips = pot.MakeRoom(40_000, instant: false);
        places = Watch(0.5f);
        Assert.Equal(places.Order(), places);
        Assert.InRange(places.Zip(places.Skip(1), static (from, to) => to - from).Max(), 0.1f, (places[^1] - places[0]) / 4);
        pot.Show(40_000, 40_000, instant: false);
        Assert.Equal((chips, places[^1]), (pot.Chips.WorldPosition, Watch(0.5f)[^1]));

        float[] Watch(float seconds)
        {
            var seen = new List<float> { amount.WorldPosition.X };
            for (var left = seconds; left > 0; left -= 1 / 60f)
            {
                Stage.Step();
                seen.Add(amount.WorldPosition.X);
            }
            return [.. seen];
        }
    }

    /// <summary>700 needs more piles than 800.</summary>
    [Fact]
    public void The_pots_name_never_lies_on_its_chips()
    {
        var pot = new PokerPotView(0);
        Stage.Root.Add(pot);
        pot.Show(700, 700, instant: true);
        Wait(0.1f);
        pot.MakeRoom(800, instant: false);
        Watch();
        pot.Show(800, 800, instant: false);
        Watch();

        void Watch()
        {
            for (var frame = 0; frame < 30; frame++)
            {
                Stage.Step();
                Assert.True(pot.Chips.WorldPosition.X + pot.Chips.PilesWidth / 2 < pot.Find<Label>().First().WorldPosition.X);
            }
        }
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    public void An_uncalled_bet_stays_in_front_of_its_owner_and_is_not_covered_by_their_open_cards(int width, int height)
    {
        Stage.Resize(width, height);
        Show("Table with two pots");
        Until(() => View.Cards.Count == 5, 60);
        Assert.Equal((5_500, 1_250), (View.Pot.Amount, Uncalled));
        var amount = PlaceOf(View.Find<PokerBetView>().Single(static bet => bet.State == BetState.Back).Find<Frame>().Single());
        Assert.DoesNotContain(View.Find<HoleCards>().Where(static cards => cards.IsShown).SelectMany(static cards => cards.Children), part =>
            part.Active && PlaceOf(part) is var place
                && place.Left < amount.Right && amount.Left < place.Right && place.Bottom < amount.Top && amount.Bottom < place.Top);
    }

    [Fact]
    public void Bets_that_move_aside_for_open_cards_follow_a_new_size_of_the_window()
    {
        Stage.Resize(1280, 720);
        Show("Table with two pots");
        Until(() => View.Find<HoleCards>().Count(static cards => cards.IsShown) > 1, 60);
        Stage.Resize(1024, 768);
        Until(() => View.Cards.Count == 5, 60);
        var places = PlacesOfBets();
        Stage.Resize(1280, 720);
        Wait(0.1f);
        Stage.Resize(1024, 768);
        Wait(0.1f);
        Assert.Equal(PlacesOfBets(), places);

        string PlacesOfBets() => string.Join(' ', View.Find<PokerBetView>().Select(static bet => bet.Position));
    }

    /// <summary>One player wins the main pot, another one the side pot.</summary>
    [Fact]
    public void All_winners_are_paid_at_once_below_the_name_of_the_strongest_hand()
    {
        Show("Table with two pots", "showdown");
        Until(() => View.Ribbon.Active, 20);
        Assert.Equal(("Three of a kind", 2, 0), (View.Ribbon.Find<Label>().Single().Shown, View.Find<WinnerLight>().Count(), View.Pot.Amount));
        Wait(1);
        Assert.Equal([2_000, 3_500, 4_950, 5_600], View.Seats.Select(static seat => seat.ChipsShown).Order());
    }

    [Fact]
    public void Players_who_share_a_pot_and_win_no_chips_have_no_cards_lit()
    {
        Show("Table with a shared pot", "showdown");
        Until(() => View.Ribbon.Active, 10);
        Assert.Equal(2, View.Find<WinnerLight>().Count());
        Assert.DoesNotContain(View.Find<PokerCardView>(), static card => card.IsLit);
    }

    [Fact]
    public void Cards_that_a_winner_shows_after_all_others_have_folded_stay_bright()
    {
        Show("Table, a shown bluff", "showdown");
        Until(() => View.Find<WinnerLight>().Any(), 20);
        Wait(0.5f);
        PokerCardView[] cards =
        [
            .. View.Find<HoleCards>().Single(static cards => cards.IsShown).Find<PokerCardView>(),
            .. View.Cards.Find<PokerCardView>().Take(View.Cards.Count),
        ];
        Assert.Equal(5, cards.Length);
        Assert.All(cards, static card => Assert.Equal((Colour.White, 1, false), (card.Tint, card.Alpha, card.IsLit)));
        Assert.False(View.Ribbon.Active);
    }

    [Fact]
    public void A_fault_in_a_celebration_does_not_keep_the_pot_from_the_winner()
    {
        Show("Table", "showdown");
        View.HandWon += static () => throw new InvalidOperationException();
        Until(() => View.Find<WinnerLight>().Any(), 20);
        Until(() => View.Pot.Amount == 0, 10);
        Expect(errors: 1);
    }

    [Fact]
    public void At_an_event_table_the_players_win_throws_emblems_and_a_neighbours_does_not()
    {
        Show("Table in its own colours", "showdown");
        var (emblem, lights) = (Stage.Host.Pictures["lobby/feature_sitngo"], new Dictionary<WinnerLight, bool>());
        Until(() =>
        {
            foreach (var light in View.Find<WinnerLight>()) lights[light] = light.Find<ParticleView>().Any(view => view.Picture == emblem);
            return lights.Count == 2;
        }, 20);
        // The local player sits nearest to the lower edge.
        Assert.Equal([true, false], lights.OrderBy(static light => light.Key.Position.Y).Select(static light => light.Value));
    }

    [Fact]
    public void A_player_who_has_taken_all_chips_of_the_only_other_player_reads_that_they_buy_more()
    {
        Show("Table, the other one broke", "showdown");
        Until(() => View.Find<Label>().Any(static label => label is { IsActiveInTree: true, Shown: "Zoë is buying more chips" }), 20);
    }

    /// <summary>The last card makes a pair of jacks.</summary>
    [Fact]
    public void The_names_of_open_hands_ignore_cards_that_are_still_face_down()
    {
        Show("Table with two pots");
        HashSet<string> named = [];
        for (var frame = 0; frame < 60 * SECONDS_OF_A_HAND; frame++)
        {
            Stage.Step();
            var open = CardsOf(View.Cards);
            foreach (var hand in View.Find<HoleCards>().Where(static cards => cards.IsShown))
            {
                if (hand.Find<Label>().SingleOrDefault(static label => label.IsActiveInTree)?.Shown is not { } name) continue;
                named.Add(name);
                Assert.Contains(name, ((int[])[0, 3, 4, 5]).Where(seen => seen <= open.Length)
                    .Select(seen => BestHand.ShownNameOf(CardsOf(hand), open[..seen]).Value));
            }
        }
        Assert.Contains("Pair of jacks", named);

        static PokerCardData[] CardsOf(Node cards) =>
            [.. cards.Find<PokerCardView>().Where(static card => card is { Active: true, IsFaceUp: true }).Select(static card => card.Value!)];
    }

    [Fact]
    public void An_answer_can_be_chosen_while_the_cards_are_dealt()
    {
        Show("Table", "deal");
        var hasBegun = false;
        m_Game!.Events.OnTurnStart.Add((_, _, _) => hasBegun = true);
        Until(() => m_Game.Find($"{PreDecision.CallCurrent}") is { IsActiveInTree: true }, 5);
        Wait(0.8f);
        ((Pressable)m_Game.Find($"{PreDecision.CallCurrent}")!).Press();
        Assert.Equal((false, PreDecision.CallCurrent, 2_500), (hasBegun, m_Game.Find<PreDecisions>().Single().Chosen, m_Game.Find<PreDecisions>().Single().Price));
    }

    /// <summary>The player chooses an answer after the first raise. When the turn card has come, there are two more raises.</summary>
    [Theory]
    [InlineData(PreDecision.CallAny, false)]
    [InlineData(PreDecision.CallCurrent, true)]
    public void An_answer_chosen_ahead_is_given_in_every_turn_unless_it_would_cost_more_than_was_said(PreDecision chosen, bool isAsked)
    {
        Show("Table");
        var (turns, isRaised) = (0, false);
        m_Game!.Events.OnTurnStart.Add((_, _, player) => turns += player.IsClientUser ? 1 : 0);
        m_Game.Events.OnMove.Add((_, move, _) => isRaised |= move.type == PokerPlayer.Action.RAISE);
        var answers = m_Game.Find<PokerDecisionView>().Single().Find<AnswerStrip>().Single();
        Until(() => isRaised && m_Game.Find($"{chosen}") is { IsActiveInTree: true }, 30);
        Wait(0.8f);
        ((Pressable)m_Game.Find($"{chosen}")!).Press();
        for (var own = 1; own <= 4; own++)
        {
            Until(() => turns == own, 40);
            Wait(0.1f);
            Assert.Equal(isAsked && own == 4, answers.Active);
        }
    }

    [Theory]
    [InlineData("Table, the other one broke", PreDecision.CallAny, true)]
    [InlineData("Table, one folded", PreDecision.CallAny, true)]
    [InlineData("Table, one folded", PreDecision.CheckFold, false)]
    public void A_player_is_asked_before_paying_to_call_when_everybody_else_is_all_in(string exhibit, PreDecision chosen, bool isAsked)
    {
        Show(exhibit);
        var isTurn = false;
        m_Game!.Events.OnTurnStart.Add((_, _, player) => isTurn |= player.IsClientUser);
        Until(() => m_Game.Find($"{chosen}") is { IsActiveInTree: true }, 30);
        ((Pressable)m_Game.Find($"{chosen}")!).Press();
        Until(() => isTurn, 20);
        Wait(0.1f);
        Assert.Equal(isAsked, m_Game.Find<PokerDecisionView>().Single().Find<AnswerStrip>().Single().Active);
    }

    [Fact]
    public void A_call_chosen_in_advance_costs_the_largest_bet_even_if_its_player_has_left()
    {
        const int RAISER = 0;
        Show("Table");
        var choices = m_Game!.Find<PreDecisions>().Single();
        Until(() => choices.Price == 10_000, 30);
        var isNextTurn = false;
        m_Game.Events.OnTurnStart.Add((_, _, _) => isNextTurn = true);
        m_Game.Table.Seats.Remove(m_Game.Table.Seats.At(RAISER)!);
        Until(() => isNextTurn);
        Assert.Equal(10_000, choices.Price);
    }

    [Fact]
    public void The_dealer_laughs_or_giggles_after_each_hand_and_claps_half_of_the_time()
    {
        const int HANDS = 200;
        var heard = new List<string>();
        var dealer = new GamesDealerView([], heard.Add);
        for (var i = 0; i < HANDS; i++) dealer.React();
        var (laughs, giggles) = (heard.Count(static sound => sound == SoundNames.DEALER_LAUGH), heard.Count(static sound => sound == SoundNames.DEALER_GIGGLE));
        Assert.Equal(HANDS, laughs + giggles);
        Assert.All((int[])[laughs, giggles, heard.Count - HANDS], static count => Assert.InRange(count, HANDS / 4, 3 * HANDS / 4));
    }

    [Fact]
    public void The_dealers_shuffle_is_heard_when_the_cards_spring()
    {
        var heard = new List<string>();
        var dealer = new GamesDealerView([], heard.Add);
        Stage.Root.Add(dealer.View);
        Wait(0.1f);
        dealer.Shuffle();
        Wait(0.2f);
        Assert.Empty(heard);
        Wait(0.1f);
        Assert.Equal([SoundNames.DEALER_SPRING_SHUFFLE], heard);
    }

    [Fact]
    public void The_own_turn_shows_the_time_that_is_left_and_what_the_own_cards_are_worth()
    {
        Show("Table", "my turn");
        Wait(1.5f);
        var user = View.UserSeat!;
        Assert.Equal([user], View.Seats.Where(static seat => seat.Ring.Active));
        Assert.Contains("Straight", user.Find<Label>().Where(static label => label.IsActiveInTree).Select(static label => label.Shown));
        Assert.InRange(user.Find<TurnRing>().Single().Left, 13, 15);
        Assert.Equal((4, 112_500), (View.Cards.Count, View.Pot.Amount));
    }

    [Fact]
    public void The_warning_that_time_runs_out_ends_when_the_player_acts()
    {
        var ring = new TurnRing();
        Stage.Root.Add(ring);
        var told = new List<bool>();
        ring.RunsOut += told.Add;
        ring.Start(2);
        Wait(0.5f);
        ring.Stop(instant: false);
        Wait(0.5f);
        Assert.Equal([true, false], told);
    }

    /// <summary>Both messages arrive together, for example after the game has stood still for a moment.</summary>
    [Fact]
    public void A_neighbour_who_is_already_back_is_not_marked_as_away()
    {
        Show("Table");
        Until(() => m_Game!.Table.Seats.Players.Count > 1);
        var neighbour = m_Game!.Table.Seats.Players.First(static player => !player.IsClientUser);
        var payload = new PokerPlayerAwayData { ServerSeatIndex = neighbour.ServerSeatIndex }.ToSocketObject();
        payload[TableCommands.SOURCE_ROOM] = m_Game.GameId;
        m_Game.Table.Server.Receive(TableCommands.ON_PLAYER_AWAY, payload);
        m_Game.Table.Server.Receive(TableCommands.ON_PLAYER_IS_BACK, payload);
        Wait(3);
        Assert.False(neighbour.IsAway);
        m_Game.Table.Server.Receive(TableCommands.ON_PLAYER_AWAY, payload);
        Until(() => neighbour.IsAway);
    }

    /// <summary>The player won't be asked again in this hand, so there is no answer to pre-select.</summary>
    [Fact]
    public void Answers_can_not_be_chosen_in_advance_after_the_cards_are_shown()
    {
        Show("Table");
        var (wasOffered, isShown) = (false, false);
        m_Game!.Events.OnPlayerCardsRevealed.Add((_, _, _) => isShown = true);
        var choices = m_Game.Find<PreDecisions>().Single().Find<AnswerStrip>().Single();
        for (var frame = 0; frame < 60 * SECONDS_OF_A_HAND; frame++)
        {
            Stage.Step();
            wasOffered |= choices.Active;
            Assert.False(isShown && choices.Active);
        }
        Assert.True(wasOffered && isShown);
    }

    [Fact]
    public void The_experience_bar_fills_up_and_disappears()
    {
        Show("Table", "experience");
        var bar = WhenSeen(() => View.UserSeat?.Find<PokerUserExperienceView>().Single().Find<ProgressBar>().Single());
        var before = bar.Find<Frame>().Last().Size.X;
        Wait(2.5f);
        Assert.Equal((1, true), (bar.Parent!.Alpha, bar.Find<Frame>().Last().Size.X > 1.4f * before));
        Wait(2);
        Assert.Equal(0, bar.Parent.Alpha);
    }

    [Fact]
    public void After_a_new_level_the_experience_bar_begins_anew()
    {
        Show("Table", "my turn");
        var view = WhenSeen(() => View.UserSeat?.Experience);
        view.Show(new ExperienceData(50, 80, 30, 100, 1) { NeededNow = 300 });
        var fill = view.Find<ProgressBar>().Single().Find<Frame>().Last();
        Wait(2.8f);
        var full = fill.Size.X;
        Wait(1.8f);
        Assert.InRange(fill.Size.X, 1, full / 4);
        Until(() => !view.IsShowing, 2);
    }

    [Fact]
    public void The_player_is_crowned_after_the_experience_of_the_hand()
    {
        Show("Table", "my turn");
        var seat = WhenSeen(() => View.UserSeat);
        seat.Experience.Show(new ExperienceData(50, 80, 30, 100, 0));
        m_Game!.Table.Events.OnPlayerStatus.Raise(new PokerPlayerStatusData { type = PokerPlayerStatusData.CHIP_LEADER, mode = true }, seat.Player);
        Until(() => seat.Status.Find("ChipLeader") is { Active: true } || !seat.Experience.IsShowing, 10);
        Assert.False(seat.Experience.IsShowing);
        Until(() => seat.Status.Find("ChipLeader") is { Active: true }, 1);
    }

    /// <summary>Both are written over the player's seat, often at the same moment.</summary>
    [Fact]
    public void The_chip_leader_is_announced_when_the_player_had_time_to_read_what_has_come_from_the_purse()
    {
        Show("Table", "topped off");
        var words = WhenSeen(() => View.Find<Label>().FirstOrDefault(static label => label.Shown.Contains("from your purse")));
        Assert.InRange(View.UserSeat!.Status.Set(PokerPlayerStatusData.CHIP_LEADER, true, instant: false) ?? 0, 2, 3);
        Wait(3);
        Assert.Equal(1, words.Parent!.Alpha);
        Wait(0.5f);
        Assert.True(words.IsDestroyed);
    }

    [Fact]
    public void A_tip_leaves_the_stack_as_soon_as_it_is_given()
    {
        Show("Tip for the dealer", "Thanks");
        WhenSeen(() => View.Find<Label>().FirstOrDefault(static label => label.Shown == "-2,500"));
        Assert.Equal(460_000, View.UserSeat!.ChipsShown);
    }

    [Fact]
    public void A_player_who_tips_in_their_own_turn_is_offered_smaller_raises()
    {
        Show("Table", "my turn");
        Until(() => m_Game!.Find("RaiseButton") is Pressable { IsReady: true, IsActiveInTree: true }, 20);
        var user = m_Game!.Table.Seats.User!;
        user.UserChips -= 2_500;
        m_Game.Events.OnChipsUpdated.Raise(user);
        ((Pressable)m_Game.Find("RaiseButton")!).Press();
        var bar = m_Game.Find<PokerRaiseBarView>().Single();
        ((Pressable)bar.Find("ALL_IN")!).Press();
        Assert.Equal(user.UserChips, bar.Amount);
    }

    /// <summary>The answer to the tip overtakes the bet, which the table hasn't shown yet.</summary>
    [Fact]
    public void A_bet_that_costs_as_much_as_a_tip_just_before_it_reaches_the_pot()
    {
        Show("Table", "my turn");
        Until(() => m_Game!.Table.IsUserToAct, 20);
        var (user, pot) = (m_Game!.Table.Seats.User!, m_Game.Table.Pot);
        var bet = new PokerMoveData { index = user.ServerSeatIndex, type = PokerPlayer.Action.CALL, money = 2_500, chipsLeft = user.UserChips - 2_500 };
        var message = bet.ToSocketObject();
        message[TableCommands.SOURCE_ROOM] = m_Game.GameId;
        // A message that comes twice counts once.
        for (var time = 0; time < 2; time++) m_Game.Table.Server.Receive(TableCommands.ON_MOVE, message);
        user.UserChips -= 2_500;
        Until(() => m_Game.Table.Queue.IsIdle, 5);
        Assert.Equal(pot + 2_500, m_Game.Table.Pot);
    }

    /// <summary>The server leaves these pauses between its messages. Without a pause, the clock of the next turn would begin too late.</summary>
    [Theory]
    [InlineData("Table, come in during a hand", 1)]
    [InlineData("Table", 40)]
    [InlineData("Table with two pots", 20)]
    [InlineData("Table, a quick hand", 5)]
    public void Each_message_is_shown_before_the_next_one_comes(string exhibit, int fewest)
    {
        Show(exhibit);
        var events = m_Game!.Events;
        var late = new List<string>();
        var shown = 0;
        events.OnInitRoom.Add((step, _) => Time(step, 0));
        events.OnTurnStart.Add((step, _, _) => Time(step, 0));
        events.OnMove.Add((step, _, _) => Time(step, 0.25));
        events.OnDealCards.Add((step, deal) => Time(step, 0.65 + 0.11 * deal.dealSequence.Count));
        events.OnNewRound.Add((step, round) => Time(step, round.round == 1 ? 1.5 : 0.7));
        events.OnDevideWin.Add((step, _) => Time(step, 4));
        Wait(SECONDS_OF_A_HAND);
        Assert.Empty(late);
        Assert.True(shown >= fewest, $"{shown} messages");

        void Time(TableStep step, double pause)
        {
            var begun = Stage.Time.Scaled;
            step.WhenOver(() =>
            {
                shown++;
                // A tenth of a second doesn't matter, since the server gives players half a second more than their clock shows.
                if (Stage.Time.Scaled - begun is var seconds && seconds > pause + 0.1) late.Add($"{step} {seconds:0.00} s");
            });
        }
    }

    /// <summary>The hand ends while the player who has just come still sees the dealer lay the flop.</summary>
    [Fact]
    public void Cards_that_are_being_dealt_to_a_newcomer_are_cleared_away_with_the_hand()
    {
        Show("Table, come in during a hand");
        Until(() => View.Seats.Any());
        var message = new PokerDealerIndexData { dealerIndex = 3 }.ToSocketObject();
        message[TableCommands.SOURCE_ROOM] = m_Game!.GameId;
        m_Game.Table.Server.Receive(TableCommands.ON_DEALER_INDEX, message);
        Wait(4);
        Assert.DoesNotContain(View.Cards.Find<PokerCardView>(), static card => card.Active);
    }

    [Fact]
    public void The_next_tip_can_be_given_when_the_answer_to_the_last_one_has_been_shown()
    {
        SaveAndLoadProxy.Instance.SaveBool("TipTheDealerAccepted", true);
        Show("Tip for the dealer");
        var button = (Pressable)m_Game!.Find("TipButton")!;
        Until(() => button.IsReady, 20);
        button.Press();
        Wait(4);
        Assert.False(button.Interactable);
        ShowState(m_Game, "Tip for the dealer", "Thanks");
        Until(() => button.Interactable, 4);
    }

    /// <summary>In a lesson, the next explanation would appear behind the profile.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_press_on_a_face_opens_the_profile_except_in_lessons(bool isLesson)
    {
        Show("Table");
        _ = ProfileOpener.Instance;
        Until(() => View.Seats.Count() == 9, 5);
        PopupManager.Instance.TableOnScreen = new TableInSight { IsTutorial = isLesson };
        foreach (var seat in View.Seats) ClickAt(Stage.Screen.ToPixels(seat.WorldPosition));
        Assert.Equal(!isLesson, PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void Marks_stay_at_the_seats_that_have_them()
    {
        Show("Table with marks");
        Wait(6);
        var marks = View.Seats.SelectMany(static seat =>
            seat.Status.Children.Where(static mark => mark.Active).Select(mark => $"{seat.Player.ServerSeatIndex} {mark.Name}"));
        Assert.Equal(["2 ChipLeader", "2 OnFire", "4 OnFire"], marks.Order());
    }

    /// <summary>Banners cross the table while other players make their moves, and must not hide them.</summary>
    [Theory]
    [InlineData("Banner over a hand", "Level", 1920, 1080)]
    [InlineData("Banner over a hand", "Level", 1280, 800)]
    [InlineData("Banner over a hand", "Level", 1024, 768)]
    [InlineData("LeagueChangedOverlayPopup", "First rank", 1920, 1080)]
    public void A_banner_over_a_running_hand_covers_no_player(string exhibit, string state, int width, int height)
    {
        Stage.Resize(width, height);
        var node = ShowExhibit(exhibit, state);
        Wait(1.2f);
        var banner = PlaceOf(node.Find<PopupLayer>().Single(static layer => layer.IsAPopupOpen).Find<Frame>().First());
        var plates = node.Find<PokerPlayerView>().Select(static seat => seat.Find<Frame>().First()).ToArray();
        Assert.NotEmpty(plates);
        Assert.DoesNotContain(plates, plate =>
            PlaceOf(plate) is var place && place.Left < banner.Right && banner.Left < place.Right && place.Top > banner.Bottom);
    }

    /// <summary>The player has left a cup during somebody's turn, and looks at their result.</summary>
    [Fact]
    public void A_finished_table_does_not_wait_for_the_server()
    {
        Show("Table", "my turn");
        Wait(1);
        m_Game!.Finish();
        Wait(20);
        Assert.False(m_Game.Events.IsServerLate);
    }

    [Fact]
    public void A_table_out_of_sight_plays_on_without_its_dealer()
    {
        Show("Table", "deal");
        m_Game!.Y = -6000;
        Wait(4);
        Assert.False(View.IsInSight);
        Assert.False(View.Dealer.View.IsActiveInTree);
        Assert.True(View.Pot.Amount > 0);
        m_Game.Y = 0;
        Wait(0.1f);
        Assert.True(View.Dealer.View.IsActiveInTree);
    }

    [Fact]
    public void A_table_at_rest_allocates_nothing()
    {
        Show("Table", "my turn");
        Wait(9);
        // The test's clock would allocate something with each frame.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 60; frame++) Stage.Step();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void A_card_that_is_laid_down_while_it_turns_can_be_read()
    {
        var cards = new HoleCards(isOwn: true, Stage.Host.Pictures["cards/back_blue"]);
        Stage.Root.Add(cards);
        cards.Throw(0, default);
        Wait(0.4f);
        var card = cards.Find<PokerCardView>().First();
        Assert.InRange(card.Breadth, 0, 0.9f);
        cards.Lay();
        Wait(0.5f);
        Assert.Equal((1, true), (card.Breadth, card.IsFaceUp));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Cards_that_nobody_paid_to_see_end_open_or_face_down_as_the_player_chose(bool shown)
    {
        var cards = new HoleCards(isOwn: true, Stage.Host.Pictures["cards/back_blue"]);
        Stage.Root.Add(cards);
        cards.Lay();
        cards.Choose(shown, instant: false);
        Wait(0.27f);
        Assert.All(cards.Find<PokerCardView>(), static card => Assert.False(card.IsFaceUp));
        Wait(0.5f);
        Assert.All(cards.Find<PokerCardView>(), card => Assert.Equal((shown, 1), (card.IsFaceUp, card.Breadth)));
    }

    [Fact]
    public void The_plate_with_the_name_of_the_hand_fits_it_when_the_language_changes()
    {
        Show("Table", "my turn");
        // Until it is the player's turn, the table writes on the plate itself.
        Until(() => m_Game!.Find("CallButton") is Pressable { IsReady: true, IsActiveInTree: true }, 20);
        var plate = (Frame)View.Find("HandRanking")!;
        View.UserSeat!.SetHandRanking(Text.Key("HANDRANKS_HIGH_CARD"));
        foreach (var language in LanguageManager.Instance.OfferedLanguages)
        {
            LanguageManager.Instance.UpdateLanguage(language);
            Wait(0.1f);
            Assert.True(plate.Width >= plate.Find<Label>().Single().PreferredSize.X + 40, language);
        }
    }

    private static Box PlaceOf(Node node) => node.Box.In(node.World);

    private T WhenSeen<T>(Func<T?> look) where T : class
    {
        Until(() => look() is not null);
        return look()!;
    }

    private void Show(string exhibit, string? moment = null) => m_Game = (PokerGame)ShowExhibit(exhibit, moment);
}
