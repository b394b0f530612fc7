using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Tests.Ui;

public sealed class PointerTests : UiTest
{
    private readonly List<string> m_Seen = [];

    private Node Witness(string name) => new()
    {
        Size = new(100),
        With =
        {
            new PointerEvents
            {
                Entered = _ => m_Seen.Add(name + " entered"),
                Exited = _ => m_Seen.Add(name + " left"),
                Pressed = _ => m_Seen.Add(name + " pressed"),
                Released = _ => m_Seen.Add(name + " released"),
                Clicked = _ => m_Seen.Add(name + " clicked"),
            },
        },
    };

    private void Expect(params string[] seen)
    {
        Stage.Step();
        Assert.Equal(seen, m_Seen);
        m_Seen.Clear();
    }

    [Fact]
    public void A_pressed_control_keeps_the_pointer_until_the_release()
    {
        Show(Witness("low"));
        var high = Show(Witness("high"));
        high.X = 50;

        Move(new(40, 0));
        Expect("high entered");
        Down(new(40, 0));
        Move(new(-40, 0));
        Expect("high pressed", "high left");
        Up(new(-40, 0));
        Expect("high released", "low entered");
        Click(-40, 0);
        Expect("low pressed", "low released", "low clicked");
    }

    /// <summary>Players press the other buttons by habit, for example to go back. Holding one doesn't block the left one.</summary>
    [Fact]
    public void Only_the_left_mouse_button_presses()
    {
        Show(Witness("card"));
        Move(default);
        for (var button = 5; button > 1; button--)
        {
            Down(default, button);
            Up(default, button);
        }
        Down(default, 3);
        Expect("card entered");
        Click(0, 0);
        Up(default, 3);
        Expect("card pressed", "card released", "card clicked");
    }

    [Fact]
    public void A_faulty_listener_stops_neither_the_others_nor_the_next_press()
    {
        var node = Witness("node");
        node.AddComponent(new PointerEvents { Pressed = _ => throw new InvalidOperationException("on purpose") });
        node.AddComponent(new PointerEvents { Pressed = _ => m_Seen.Add("other") });
        Show(node);
        Click(node);
        Expect("node entered", "node pressed", "other", "node released", "node clicked");
        ExpectErrors(1);
    }

    [Fact]
    public void A_disabled_button_blocks_presses_and_an_invisible_one_does_not()
    {
        var under = Witness("under");
        var button = new Button("ui/btn_red", "Fold", () => m_Seen.Add("folded")) { Interactable = false };
        Show(under);
        Show(button);
        Click(button);
        Expect();
        button.Interactable = true;
        button.Alpha = 0;
        Wait(0.5f);
        Click(button);
        Expect("under entered", "under pressed", "under released", "under clicked");
    }

    /// <summary>A balloon that pops up begins without any size, and a card that turns has no width for a moment.</summary>
    [Theory]
    [InlineData(0, 0, false)]
    [InlineData(0, 1, false)]
    [InlineData(1, 0, true)]
    public void What_has_no_size_on_the_screen_yet_catches_no_press(float width, float height, bool isLayered)
    {
        Show(Witness("under"));
        var guard = new HasteGuard();
        var balloon = Show(new Node
        {
            Size = new(400),
            Scale = new(width, height),
            Clips = true,
            MeetsPointer = true,
            Content = { new Node { Layer = isLayered ? new Layer(1) : null, Content = { Witness("button"), guard } } },
        });
        guard.Begin(Haste.LONG);
        Click(30, 30);
        Expect("under entered", "under pressed", "under released", "under clicked");
        balloon.Scale = new(1);
        Wait(1);
        m_Seen.Clear();
        Click(30, 30);
        Expect("button pressed", "button released", "button clicked");
    }

    /// <summary>A window that fades out, for example, answers no more presses.</summary>
    [Fact]
    public void A_button_in_a_disabled_window_answers_no_press()
    {
        var button = new Button("ui/btn_red", "Pay", () => m_Seen.Add("paid"));
        var window = Show(new Node { Interactable = false, Content = { button } });
        Click(button);
        Expect();
        window.Interactable = true;
        Click(button);
        Expect("paid");
    }

    /// <summary>The first click lasts two frames. The second one comes in the next frame, before the player has seen the new words.</summary>
    [Fact]
    public void A_double_click_presses_a_changed_button_only_once_even_if_frames_take_long()
    {
        Button button = null!;
        button = Show(new Button("ui/btn_red", "Raise", () =>
        {
            m_Seen.Add(button.Text.Value);
            button.Text = "All in";
        }));
        Down(default);
        Stage.Step(0.6f);
        Up(default);
        Stage.Step(0.6f);
        Click(button);
        Stage.Step(0.6f);
        Assert.Equal(["Raise"], m_Seen);
    }

    [Fact]
    public void A_press_in_a_scroll_view_becomes_a_drag_after_some_distance()
    {
        var button = new Button("ui/btn_red", "Fold", () => m_Seen.Add("folded"));
        var view = Show(new ScrollView
        {
            Size = new(400, 300),
            HasInertia = false,
            Content = { new Column { Content = { button, new Node { Size = new(300, 900) } } } },
        });

        Down(new(0, 100));
        Move(new(0, 105));
        Up(new(0, 105));
        Expect("folded");
        Assert.Equal(0, view.Offset.Y);

        Down(new(0, 100));
        for (var y = 100; y <= 150; y += 5) Move(new(0, y));
        Up(new(0, 150));
        Expect();
        Assert.Equal(50, view.Offset.Y, 0.5f);

        view.CanDrag = false;
        view.Stop();
        Down(new(0, 100));
        Move(new(0, 140));
        Up(new(0, 140));
        Expect("folded");
    }

    /// <summary>The list follows the pointer from the beginning, and stays where it is after a press.</summary>
    [Theory]
    [InlineData(35, "pressed")]
    [InlineData(45)]
    public void A_press_on_a_button_in_a_list_outlasts_a_short_movement(int distance, params string[] seen)
    {
        var view = Show(new ScrollView
        {
            Size = new(400, 300),
            Content =
            {
                new Column { Content = { new Button("ui/btn_red", "Buy", () => m_Seen.Add("pressed")), new Node { Size = new(300, 2000) } } },
            },
        });
        Down(new(0, 100));
        for (var moved = 5; moved <= distance; moved += 5)
        {
            Move(new(0, 100 + moved));
            Stage.Step();
            Assert.Equal(moved > 12 ? moved : 0, view.Offset.Y, 0.1f);
        }
        Up(new(0, 100 + distance));
        Expect(seen);
        Wait(0.5f);
        Assert.Equal(seen.Length == 0, view.Offset.Y > distance + 1);
    }

    /// <summary>Neither the list nor what lies behind it has been pressed on purpose.</summary>
    [Fact]
    public void A_short_drag_beside_the_buttons_of_a_list_presses_nothing()
    {
        var behind = Witness("behind");
        behind.Size = new(600);
        behind.Add(new ScrollView { Size = new(400, 300), Content = { new Node { Size = new(300, 900) } } });
        Show(behind);
        Down(default);
        for (var y = 0; y <= 30; y += 5) Move(new(0, y));
        Up(new(0, 30));
        Expect("behind entered", "behind pressed", "behind released");
    }

    /// <summary>The first drag ends quickly, the second one slowly.</summary>
    [Fact]
    public void A_list_glides_on_only_as_fast_as_its_last_drag()
    {
        var view = Show(new ScrollView { Size = new(400, 300), Content = { new Node { Size = new(300, 3000) } } });
        Down(default);
        for (var y = 0; y <= 100; y += 20) Move(new(0, y));
        Up(new(0, 100));
        Wait(2);
        Down(default);
        Move(new(0, 13));
        Stage.Step();
        Up(new(0, 13));
        Stage.Step();
        Assert.InRange(view.Velocity.Y, 0, 13 * 60 / 2);
    }

    /// <summary>
    /// Nobody can aim at a row that rushes past, not even with a double click. In a list that has almost come to rest, each press counts.
    /// </summary>
    [Theory]
    [InlineData(1500)]
    [InlineData(60, "pressed")]
    public void A_press_stops_a_list_that_glides_on_after_a_drag(float speed, params string[] seen)
    {
        var row = new Node { Size = new(300, 3000), With = { new PointerEvents { Clicked = _ => m_Seen.Add("pressed") } } };
        var view = Show(new ScrollView { Size = new(400, 300), Content = { row } });
        // The pointer may have moved sideways at the end of the drag, but the list can't.
        view.Velocity = new(1500, speed);
        Wait(0.1f);
        Click(0, 0);
        Expect(seen);
        var offset = view.Offset;
        Wait(0.3f);
        Assert.Equal(offset, view.Offset);
        Click(0, 0);
        Expect(seen);
        Wait(0.3f);
        Click(0, 0);
        Expect("pressed");
    }

    /// <summary>The player wanted to stop the list, and hasn't seen yet that it has stopped by itself.</summary>
    [Fact]
    public void A_press_just_after_a_gliding_list_has_reached_its_end_reaches_nothing_in_it()
    {
        var row = new Node { Size = new(300, 400), With = { new PointerEvents { Clicked = _ => m_Seen.Add("pressed") } } };
        var view = Show(new ScrollView { Size = new(400, 300), Content = { row } });
        view.Velocity = new(0, 1500);
        Wait(0.2f);
        Click(0, 0);
        Expect();
        Wait(0.6f);
        Click(0, 0);
        Expect("pressed");
    }

    [Fact]
    public void The_wheel_scrolls_a_list_whose_rows_answer_presses()
    {
        var view = Show(new ScrollView { Size = new(400, 300), Content = { new Column { Content = { Witness("row"), new Node { Size = new(300, 900) } } } } });
        Move(new(0, 100));
        Post(new InputEvent(InputKind.Wheel, new(0, -1)));
        Wait(0.5f);
        Assert.True(view.Offset.Y > 0);
    }

    /// <summary>Letting go there wouldn't press it.</summary>
    [Fact]
    public void A_control_under_a_drag_lights_up_only_after_it()
    {
        Show(new Slider(0, 10, 5));
        Show(Witness("answer")).Y = -200;
        Down(default);
        for (var y = 0; y >= -200; y -= 20) Move(new(0, y));
        Wait(0.2f);
        Expect();
        Up(new(0, -200));
        Expect("answer entered");
    }

    /// <summary>The player's turn, for example, may end while they choose how much to raise.</summary>
    [Fact]
    public void A_slider_that_disappears_during_a_drag_keeps_its_value()
    {
        var slider = Show(new Slider(0, 100, 50));
        Down(default);
        for (var x = 0; x <= 100; x += 20) Move(new(x, 0));
        Stage.Step();
        var before = slider.Value;
        Assert.NotEqual(50, before);
        slider.Active = false;
        Move(new(200, 0));
        Stage.Step();
        Assert.Equal(before, slider.Value);
        Up(new(200, 0));
        Stage.Step();
        Assert.False(slider.IsHeld);
    }

    [Fact]
    public void A_blocker_lets_nothing_through()
    {
        var button = Show(new Button("ui/btn_red", "Fold", () => m_Seen.Add("folded")));
        Stage.Root.Add(new Blocker(0, () => m_Seen.Add("blocked")));
        Click(button);
        Expect("blocked");
        Press(Key.Tab);
        Press(Key.Enter);
        Expect();
    }

    [Fact]
    public void A_control_loses_its_highlight_when_something_covers_it_under_a_resting_pointer()
    {
        Show(Witness("low"));
        Move(default);
        Expect("low entered");
        Stage.Root.Add(new Blocker());
        Wait(0.2f);
        Expect("low left");
    }

    [Fact]
    public void A_control_loses_its_highlight_when_the_pointer_leaves_the_window_but_a_press_still_counts()
    {
        Show(Witness("node"));
        Move(default);
        Post(new InputEvent(InputKind.Leave));
        Expect("node entered", "node left");
        Down(default);
        Post(new InputEvent(InputKind.Leave));
        Up(default);
        Expect("node entered", "node pressed", "node released", "node clicked");
    }

    [Fact]
    public void A_press_sees_what_an_earlier_one_of_the_same_frame_has_changed()
    {
        var row = new Row();
        row.Add(new Button("ui/btn_red", "First", () =>
        {
            m_Seen.Add("first");
            row.Children[0].DestroyNow();
        }));
        row.Add(new Button("ui/btn_red", "Second", () => m_Seen.Add("second")));
        Show(row);
        var place = row.Children[0].WorldPosition;
        Click(place.X, place.Y);
        Click(0, 0);
        Expect("first", "second");
    }

    /// <summary>
    /// When a player clicks twice, they have read only what was there at the first click. The third click comes late enough to count.
    /// </summary>
    [Theory]
    [InlineData("stays", "Pay", "Pay", "Pay")]
    [InlineData("says something else", "Pay", "Bet again")]
    [InlineData("lets the next one move up", "Pay", "Next")]
    [InlineData("is covered", "Pay", "Over it")]
    [InlineData("goes and comes back", "Pay", "Pay")]
    [InlineData("is made anew, and lasts", "Pay", "Pay", "Pay")]
    [InlineData("shows the next choice", "Pay", "Next choice", "Next choice")]
    public void A_double_click_reaches_only_what_was_there_at_its_first_press(string then, params string[] reached)
    {
        var list = new Column { Anchor = Anchors.Top };
        var first = Add(list, "Pay");
        Add(list, "Next");
        Show(list);
        var place = first.WorldPosition;
        foreach (var pause in (float[])[0.25f, 0.3f, 0])
        {
            Click(place.X, place.Y);
            Stage.Step();
            if (m_Seen.Count == 1 && pause == 0.25f) Change();
            Wait(pause);
        }
        Assert.Equal(reached, m_Seen);

        Button Add(Node to, string words)
        {
            Button button = null!;
            button = new Button("ui/btn_red", words, () => m_Seen.Add(button.Text.Value))
            {
                Lasts = then.EndsWith("lasts", StringComparison.Ordinal) ? words : null,
                Cycles = then == "shows the next choice",
            };
            to.Add(button);
            return button;
        }

        void Change()
        {
            if (then == "says something else") first.Text = "Bet again";
            else if (then == "shows the next choice") first.Text = "Next choice";
            else if (then == "is covered") Add(Stage.Root, "Over it").Position = place;
            else if (then != "stays") first.Active = false;
            if (then == "is made anew, and lasts") Add(list, "Pay").ChildIndex = 0;
            if (then == "goes and comes back") first.Active = true;
        }
    }

    /// <summary>A window may be redrawn between two clicks.</summary>
    [Theory]
    [InlineData("More", 2)]
    [InlineData("Pay", 1)]
    public void A_button_that_is_drawn_again_takes_each_press_as_long_as_it_says_the_same(string words, int presses)
    {
        var before = Show(new Node { new Button("ui/btn_red", "More", () => m_Seen.Add("pressed")) });
        Click(0, 0);
        Stage.Step();
        var after = new Node { new Button("ui/btn_red", words, () => m_Seen.Add("pressed")) };
        StateTransfer.Pass(before, after);
        Stage.Root.Add(after);
        before.DestroyNow();
        Stage.Step();
        Click(0, 0);
        Stage.Step();
        Assert.Equal(presses, m_Seen.Count);
    }

    /// <summary>A press doesn't count if the button's text changes while the mouse button is down.</summary>
    [Fact]
    public void Quick_clicks_reach_two_neighbouring_controls_but_no_button_that_changes_during_the_press()
    {
        var (left, right) = (Show(Witness("left")), Show(Witness("right")));
        (left.X, right.X) = (-50, 50);
        Click(-2, 0);
        Click(2, 0);
        Expect("left entered", "left pressed", "left released", "left clicked", "left left", "right entered", "right pressed", "right released",
            "right clicked");

        var button = Show(new Button("ui/btn_red", "Call", () => m_Seen.Add("called")) { Y = 300 });
        Click(button);
        Down(button.WorldPosition);
        Stage.Step();
        button.Text = "All in";
        Up(button.WorldPosition);
        Expect("right left", "called");
    }
}
