using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Poker;

/// <summary>Presses that were meant for what was there before.</summary>
public sealed class LatePressTests : StageTest
{
    private readonly List<string> m_Pressed = [];

    public LatePressTests() => Pressable.AnyPressed.Add(Record);

    private static IEnumerable<Node> Answers => Engine.Stage.Current.Root.Find<AnswerStrip>().Where(static strip => strip.IsActiveInTree)
        .SelectMany(static strip => strip.Children).Where(static answer => answer.IsActiveInTree);

    /// <param name="table">The exhibit whose hand is played.</param>
    /// <param name="wanted">The answer that the player wants to press.</param>
    /// <param name="became">The answers that are there instead.</param>
    /// <param name="late">The seconds from that change to the first press, and from there to the second one.</param>
    /// <param name="byKey">Whether the player presses Tab and Enter.</param>
    [Theory]
    [InlineData("Table", "Call 2,500", "Check or fold, Call 10,000, Always call", 0.15f)]
    [InlineData("Table", "Call 2,500", "Check or fold, Call 10,000, Always call", 0.6f)]
    [InlineData("Table", "Call 12,500", "Check or fold, Call 25,000, Always call", 0.6f)]
    [InlineData("Table", "Check or fold", "Fold, Check, Bet", 0.35f)]
    [InlineData("Table", "Check or fold", "Fold, Check, Bet", 0.6f)]
    [InlineData("Table", "Raise", "Check or fold, Check, Always call", 0.5f)]
    [InlineData("Table, the other one broke", "Check", "Fold, Call 4,900, All in 7,900", 0.35f)]
    [InlineData("Table, the other one broke", "Always call", "Fold, Call 4,900, All in 7,900", 0.6f)]
    [InlineData("Table", "Check or fold", "Fold, Call 10,000, Raise", 0.1f, true)]
    [InlineData("Table", "Check or fold", "Fold, Call 10,000, Raise", 0.4f, true)]
    public void A_press_for_an_answer_that_has_just_changed_does_nothing(string table, string wanted, string became, float late, bool byKey = false)
    {
        ShowExhibit(table);
        Node? answer = null;
        Until(() => (answer = Answers.FirstOrDefault(answer => WordsOf(answer) == wanted)) is not null, 30);
        Wait(0.1f);
        var place = PlaceOf(answer!);
        Until(() => string.Join(", ", Answers.Select(WordsOf)) == became, 30);
        for (var press = 0; press < 2; press++)
        {
            Wait(late);
            if (!byKey) ClickAt(place);
            else
            {
                Key(Engine.Input.Key.Tab);
                Key(Engine.Input.Key.Enter);
            }
        }
        Assert.Empty(m_Pressed);
    }

    /// <param name="before">What the exhibit shows first, or null.</param>
    /// <param name="name">The answer that the player presses.</param>
    /// <param name="counts">The seconds after which the press counts.</param>
    [Theory]
    [InlineData("PokerDecisionView", null, "Check or bet", "FoldButton", 0.7)]
    [InlineData("PokerDecisionView", null, "Check or bet", "CallButton", 0.25)]
    [InlineData("PokerDecisionView", null, "All in or fold", "RaiseButton", 0.7)]
    [InlineData("PokerDecisionView", null, "Call or raise", "FoldButton", 0.25)]
    [InlineData("PokerDecisionView", null, "Call or raise", "RaiseButton", 0.25)]
    [InlineData("PreDecisions", null, "Check", "CallAny", 0.7)]
    [InlineData("PreDecisions", "Check", "Call", "CallCurrent", 0.7)]
    [InlineData("PreDecisions", "Check", "Call", "CheckFold", 0)]
    public void Answers_that_may_cost_more_than_before_count_later(string exhibit, string? before, string now, string name, double counts)
    {
        foreach (var late in (float[])[0.1f, 0.3f, 0.6f, 1.2f])
        {
            var shown = ShowExhibit(exhibit, before);
            Wait(1);
            ShowState(shown, exhibit, now);
            Wait(late);
            ClickAt(PlaceOf(shown.Find(name)!));
            Assert.Equal(late > counts ? [name] : [], m_Pressed);
            m_Pressed.Clear();
            shown.DestroyNow();
            Wait(1);
        }
    }

    [Theory]
    [InlineData("bets")]
    [InlineData("decision")]
    public void Keys_meant_for_a_game_beside_the_table_neither_bet_nor_answer_at_blackjack(string state)
    {
        ShowExhibit("Blackjack", state);
        Until(static () => Answers.Any(), 30);
        Wait(0.5f);
        Key(Engine.Input.Key.Tab);
        Key(Engine.Input.Key.Enter);
        Assert.Empty(m_Pressed);
        Wait(0.6f);
        Key(Engine.Input.Key.Enter);
        Assert.Single(m_Pressed);
    }

    [Fact]
    public void Answers_are_pale_while_a_popup_that_has_closed_keeps_presses_from_them()
    {
        var (strip, popup) = (new AnswerStrip { new Button("ui/btn_green", "Yes", static () => { }) { Name = "Yes" } }, new HasteGuard());
        Stage.Root.Add(strip, popup);
        strip.Show();
        Wait(1);
        // The pointer rests near the end of the answer.
        var answer = strip.Children[0];
        var place = Stage.Screen.ToPixels(answer.ToWorld(answer.Box.Corner + new System.Numerics.Vector2(20)));
        Stage.Pointer.Post(new InputEvent(InputKind.Move, place));
        Stage.Step();
        popup.Begin(Haste.LONG);
        Wait(0.6f);
        ClickAt(place);
        Assert.Equal((0, true), (m_Pressed.Count, answer.Alpha < 1));
        Wait(1);
        ClickAt(place);
        Assert.Equal((1, false), (m_Pressed.Count, answer.Alpha < 1));
    }

    [Fact]
    public void Coming_back_in_the_own_turn_does_not_open_the_raise_bar_by_further_presses()
    {
        var game = (PokerGame)ShowExhibit("Table", "my turn");
        Until(() => Answers.Any(static answer => answer.Name == "RaiseButton"), 30);
        var user = game.Table.Seats.User!;
        user.IsAway = true;
        game.Events.OnPlayerIsBack.Raise(game.Table.Seats.Players.First(static player => !player.IsClientUser));
        Wait(1);
        var place = PlaceOf(Answers.Single());
        ClickAt(place);
        user.IsAway = false;
        game.Events.OnPlayerIsBack.Raise(user);
        for (var press = 0; press < 3; press++)
        {
            Wait(0.5f);
            ClickAt(place);
        }
        Assert.Equal(["BackButton"], m_Pressed);
    }

    /// <summary>A button that stood there for a moment would draw a press, and the press would meet what replaces it.</summary>
    [Fact]
    public void A_player_who_opens_a_table_by_its_tile_is_back_without_another_press()
    {
        var game = (PokerGame)ShowExhibit("Table", "my turn");
        Until(() => Answers.Any(static answer => answer.Name == "RaiseButton"), 30);
        game.Table.Seats.User!.IsAway = true;
        game.Events.OnPlayerIsBack.Raise(game.Table.Seats.Players.First(static player => !player.IsClientUser));
        Assert.Equal("BackButton", Answers.Single().Name);
        var tile = new MultiTablePoker(game);
        Stage.Root.Add(tile);
        tile.Press();
        Assert.Equal(["FoldButton", "CallButton", "RaiseButton"], Answers.Select(static answer => answer.Name));
    }

    [Fact]
    public void The_last_hand_is_only_offered_when_no_press_for_an_answer_can_be_on_its_way()
    {
        ShowExhibit("Table");
        var latest = 0.0;
        Until(() =>
        {
            var now = Answers.FirstOrDefault()?.Name;
            if (now is not (null or "LastHandButton")) latest = Stage.Time.Real;
            return now == "LastHandButton";
        }, 40);
        Assert.InRange(Stage.Time.Real - latest, 2, 4);
    }

    [Theory]
    [InlineData("BillPopup", "Asking", "PayButton")]
    [InlineData("StartCashGamePopup", "New", "PlayButton")]
    [InlineData("SitNGoPopup", "Open", "PlayButton")]
    [InlineData("SpinAndPlayPopup", "Open", "PlayButton")]
    [InlineData("CashGameFriendInvitationPopup", "Join", "JoinTableButton")]
    public void Whoever_goes_on_pressing_spends_nothing_in_a_window_that_opens_there(string exhibit, string state, string name)
    {
        var popup = Open();
        Wait(1);
        // The pointer rests where the button will be when the window opens again.
        var place = PlaceOf(Stage.Root.Find(name)!);
        Stage.Pointer.Post(new InputEvent(InputKind.Move, place));
        PopupManager.Instance.HideAllPopups(closeAll: true);
        popup.DestroyNow();
        Wait(1);
        Open();
        var button = Stage.Root.Find(name)!;
        for (var press = 0; press < 3; press++)
        {
            Wait(0.5f);
            ClickAt(place);
        }
        Assert.Empty(m_Pressed);
        Wait(0.8f);
        Assert.Equal(button, Stage.At(button.ToWorld(button.Box.Centre)));

        Node Open()
        {
            var shown = ShowExhibit(exhibit, state);
            Until(() => Stage.Root.Find(name) is { IsActiveInTree: true });
            return shown;
        }
    }

    public override void Dispose()
    {
        Pressable.AnyPressed.Remove(Record);
        base.Dispose();
    }

    private static string WordsOf(Node answer) =>
        string.Join(' ', answer.Find<Label>().Select(static label => label.Shown.Replace('\n', ' ')).Where(static words => words.Length > 0));

    private System.Numerics.Vector2 PlaceOf(Node control) => Stage.Screen.ToPixels(control.ToWorld(control.Box.Centre));

    private void Record(Pressable control) => m_Pressed.Add(control.Name);
}
