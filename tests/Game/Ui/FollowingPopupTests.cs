using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Ui;

/// <summary>Tests that open windows show changes without disturbing the player who is using them.</summary>
public sealed class FollowingPopupTests : StageTest
{
    private static readonly Event<int> m_Changed = new();
    private static readonly List<int> m_Numbers = [];
    private static TaskCompletionSource m_Answer = new();
    private static bool m_HidesList;

    private readonly PopupManager m_Popups;

    public FollowingPopupTests()
    {
        m_Popups = PopupManager.Instance;
        Stage.Scenes.Register(new Scene(SceneNames.MAIN_SCENE, static () => new Node()));
        _ = SceneLoadManager.Instance;
        LoadEvents.OnMainFadeOutCompleted.Raise();
        (m_Answer, m_HidesList) = (new(), false);
        Show(Enumerable.Range(1, 30));
        m_Popups.Show<Numbers>();
        Wait(0.6f);
    }

    private static ListWell List => Stage.Current.Root.Find<ListWell>().Single(static list => list.IsActiveInTree);
    private static ScrollView View => List.Find<ScrollView>().Single();
    private static TextField Line => Stage.Current.Root.Find<TextField>().Single(static line => line.IsActiveInTree);

    [Fact]
    public void Text_choices_and_scrolling_survive_when_a_window_changes()
    {
        Stage.Keyboard.Focus(Line, byKey: true);
        Stage.Pointer.Post(new InputEvent(InputKind.Text) { Text = "fern" });
        Stage.Pointer.Post(new InputEvent(InputKind.KeyDown) { Key = Quillfern.Engine.Input.Key.Left });
        Stage.Step();
        Stage.Root.Find<Toggle>().Single().IsOn = true;
        Stage.Root.Find<OptionsSlider>().Single().SetAsSelected(1);
        Stage.Root.Find<InfoBalloon>().Single().Show("Numbers", new Label("They count.", TextLook.Dark, 30));
        View.Offset = new Vector2(0, 500);
        var kept = Row(9);
        var place = kept.WorldPosition.Y;
        Show([100, 101, .. m_Numbers]);
        Assert.Equal("32 numbers", Shown("Count"));
        Assert.Same(kept, Row(9));
        Assert.Equal(place, kept.WorldPosition.Y, 0.5f);
        Assert.True(Stage.Root.Find<Toggle>().Single(static toggle => toggle.IsActiveInTree).IsOn);
        Assert.Equal(1, Stage.Root.Find<OptionsSlider>().Single(static slider => slider.IsActiveInTree).SelectedIndex);
        Assert.Contains(Stage.Root.Find<Label>(), static label => label is { IsActiveInTree: true, Shown: "They count." });
        Stage.Root.Find<InfoBalloon>().Single(static balloon => balloon.IsActiveInTree).Hide();
        // The caret is before the last letter.
        Stage.Pointer.Post(new InputEvent(InputKind.Text) { Text = "e" });
        Stage.Step();
        Assert.Equal("feren", Line.Value);
    }

    [Fact]
    public void A_button_keeps_its_focus_ring_when_its_window_changes()
    {
        var before = Stage.Root.Find("AskButton");
        Stage.Keyboard.Focus(before, byKey: true);
        Show([1]);
        Assert.NotSame(before, Stage.Keyboard.Focused);
        Assert.Equal(("AskButton", true), (Stage.Keyboard.Focused?.Name, Stage.Keyboard.IsFocusedByKey));
    }

    /// <summary>If the pointer rests below the list, rows that are scrolled out of sight are under it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_list_scrolled_to_the_top_shows_new_rows_and_keeps_unchanged_ones(bool isPointerBelow)
    {
        if (isPointerBelow) Stage.Pointer.Post(new InputEvent(InputKind.Move, Stage.Screen.ToPixels(Stage.Root.Find("AskButton")!.WorldPosition)));
        Stage.Step();
        var (first, second) = (Row(1), Row(2));
        m_Numbers.Remove(2);
        Show([50, 51, .. m_Numbers]);
        Assert.Equal(0, View.Offset.Y);
        Assert.Same(first, Row(1));
        Assert.True(second.IsDestroyed);
        Assert.Equal([50, 51, 1, 3], List.Find<Label>().Select(static label => int.Parse(label.Shown)).Take(4));
    }

    /// <summary>The window is as high as its content, like the settings.</summary>
    [Fact]
    public void A_rebuilt_list_keeps_its_scroll_position_and_the_row_to_which_Tab_returns()
    {
        m_Popups.Hide<Numbers>();
        m_Popups.Show<Tiles>();
        Wait(0.6f);
        View.Offset = new Vector2(0, 500);
        Wait(0.1f);
        Stage.Keyboard.Focus(List.Find("Tile8"), byKey: true);
        // Another popup takes the focus for a while.
        Stage.Keyboard.Focus(null);
        Show([1]);
        Show([2]);
        Assert.Equal(500, View.Offset.Y, 0.5f);
        Key(Engine.Input.Key.Tab);
        Assert.Equal("Tile8", Stage.Keyboard.Focused?.Name);
    }

    [Fact]
    public void Up_and_Down_scroll_the_list_even_while_the_player_writes()
    {
        Stage.Keyboard.Focus(Line);
        for (var i = 0; i < 3; i++) Key(Engine.Input.Key.Down);
        Key(Engine.Input.Key.Up);
        Wait(1);
        Assert.Equal(240, View.Offset.Y, 0.5f);
        Assert.Same(Line, Stage.Keyboard.Focused);
    }

    /// <summary>The list is on a page that the player has left.</summary>
    [Fact]
    public void A_list_that_changed_while_it_was_hidden_is_complete_when_it_is_shown()
    {
        m_HidesList = true;
        Show([1, 2, 3]);
        Stage.Root.Find<ListWell>().Single().Active = true;
        Wait(0.1f);
        Assert.Equal(["1", "2", "3"], List.Find<Label>().Select(static label => label.Shown));
    }

    [Fact]
    public void A_window_changes_only_after_a_press_and_the_buttons_task_have_ended()
    {
        var button = (Button)Stage.Root.Find("AskButton")!;
        Stage.Pointer.Post(new InputEvent(InputKind.Down, Stage.Screen.ToPixels(button.WorldPosition)) { Button = 1 });
        Stage.Step();
        Show([1]);
        Assert.Equal("30 numbers", Shown("Count"));
        Stage.Pointer.Post(new InputEvent(InputKind.Up, Stage.Screen.ToPixels(button.WorldPosition)) { Button = 1 });
        Wait(0.2f);
        Assert.True(button is { IsLocked: true, IsDestroyed: false });
        Assert.Equal("30 numbers", Shown("Count"));
        m_Answer.SetResult();
        Wait(0.2f);
        Assert.Equal("1 numbers", Shown("Count"));
    }

    /// <summary>The settings, for example, make room for the window for feedback.</summary>
    [Fact]
    public void A_window_that_has_made_room_for_another_stays_hidden_until_that_one_closes()
    {
        m_Popups.Show<Cover>();
        Wait(0.6f);
        m_Popups.Show<SecondCover>();
        Show([1]);
        Wait(0.6f);
        Assert.Equal(("1 numbers", 0), (Shown("Count"), Panel.Alpha));
        m_Popups.Hide<Cover>();
        Wait(0.6f);
        Assert.Equal(0, Panel.Alpha);
        m_Popups.Hide<SecondCover>();
        Wait(0.6f);
        Assert.Equal(1, Panel.Alpha);
    }

    /// <summary>The popup layer is hidden, as the popups of a table are while another table is on the screen.</summary>
    [Fact]
    public void Popup_that_changed_out_of_sight_follows_later_changes()
    {
        m_Popups.Hide<Numbers>();
        var unseen = new PopupLayer { IsOnScreen = false };
        Stage.Root.Add(unseen);
        unseen.Show<Numbers>();
        Show([1]);
        unseen.IsOnScreen = true;
        Wait(0.7f);
        Show([1, 2]);
        Assert.Equal("2 numbers", Shown("Count"));
    }

    private static PopupPanel Panel => Stage.Current.Root.Find<Numbers>().Single().Find<PopupPanel>().Single();

    /// <summary>All popups close, including those that wait behind others, so that the next player sees nothing of the last one.</summary>
    [Fact]
    public void Windows_close_when_another_player_logs_in()
    {
        m_Popups.Show(new Letter("one"));
        m_Popups.Show(new Letter("two"));
        for (var i = 0; i < 2; i++) m_Popups.Show(new Reward(RewardType.Chips, "Gift", 100));
        m_Popups.Hide<Numbers>();
        var before = Stage.Root.Find<Numbers>().Single();
        GameEvents.OnRestart.Raise();
        Wait(1);
        Assert.True(before.IsDestroyed);
        Assert.False(m_Popups.IsAPopupOpen);
    }

    private void Show(IEnumerable<int> numbers)
    {
        int[] now = [.. numbers];
        m_Numbers.Clear();
        m_Numbers.AddRange(now);
        m_Changed.Raise(now.Length);
        Wait(0.1f);
    }

    private static Node Row(int number) => List.Find($"Row{number}")!;

    private string Shown(string name) => Stage.Root.Find<Label>().Single(label => label.Name == name && label.IsActiveInTree).Shown;

    private sealed record Letter(string Words) : IPopupArguments<Letters>;

    private sealed class Letters : BasePopup<Letter>
    {
        protected override bool ShowsOneByOne => true;
        protected override Node Build() => new Label(Arguments.Words, TextLook.Dark, 30);
    }

    private class Cover : BasePopup
    {
        public override bool FullScreenPopup => true;
        protected override Node Build() => new();
    }

    private sealed class SecondCover : Cover;

    private sealed class Tiles : BasePopup
    {
        protected override IEnumerable<IEvent> Follows => [m_Changed];

        protected override Node Build()
        {
            var list = new ListWell(600, 400);
            for (var i = 0; i < 30; i++) list.Content.Add(new Sheet(static () => { }) { Name = $"Tile{i}", Size = new Vector2(500, 80) });
            return new PopupPanel("Tiles", Hide)
            {
                Size = new Vector2(900, 0),
                Content = { new Column { Padding = new Edges(0, 76, 0, 24), Content = { list, new Node { Size = new Vector2(500, 84) } } } },
            };
        }
    }

    private sealed class Numbers : BasePopup
    {
        protected override IEnumerable<IEvent> Follows => [m_Changed];

        protected override Node Build() => new PopupPanel("Numbers", Hide)
        {
            Size = new Vector2(900, 900),
            With = { new GivesWay() },
            Content =
            {
                new Label($"{m_Numbers.Count} numbers", TextLook.Dark, 30) { Name = "Count", Y = 320 },
                new TextField("") { Y = 250 },
                new Toggle { Position = new Vector2(300, 250) },
                new OptionsSlider(300, "All", "Some") { Y = 180 },
                new InfoBalloon(),
                new ListWell(600, 400) { Active = !m_HidesList, Rows = m_Numbers.Select(static number => new ListRow(number, number, () => Row(number))) },
                new Button("ui/btn_orange", "Ask", static () => m_Answer.Task) { Name = "AskButton", Y = -350 },
            },
        };

        private static Node Row(int number) =>
            new() { Name = $"Row{number}", Size = new Vector2(500, 80), Content = { new Label($"{number}", TextLook.Dark, 30) } };
    }
}
