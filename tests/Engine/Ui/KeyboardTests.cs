using System.Numerics;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Tests.Ui;

public sealed class KeyboardTests : UiTest
{
    private readonly List<string> m_Seen = [];

    [Fact]
    public void Tab_goes_through_the_controls_that_can_be_pressed()
    {
        Show(new Column
        {
            Spacing = 20,
            Content =
            {
                new Seat(() => m_Seen.Add("seat")),
                Named("one"),
                new Button("ui/btn_red", "off", () => { }) { Interactable = false },
                Named("two"),
                new Node { Interactable = false, Content = { Named("also off") }, Size = new(300, 100) },
            },
        });
        for (var i = 0; i < 3; i++)
        {
            Press(Key.Tab);
            Press(Key.Enter);
        }
        Press(Key.Tab, shift: true);
        Press(Key.Space);
        Stage.Step();
        Assert.Equal(["one", "two", "seat", "two"], m_Seen);
    }

    [Fact]
    public void What_is_typed_before_its_field_opens_arrives_in_order()
    {
        TextField? field = null;
        Stage.Keyboard.Unwritten.Add(_ => Stage.Keyboard.AwaitField());
        Type("a");
        Press(Key.Enter);
        Type("b");
        Stage.Step();
        Open();
        Type("c");
        // The Enter has closed the first field, so "b" and "c" are for the next one.
        Wait(0.1f);
        Open();
        Stage.Step();
        Assert.Equal(["a"], m_Seen);
        Assert.Equal("bc", field!.Value);

        // If no field opens, the keys work as usual again.
        field.DestroyNow();
        Type("d");
        Wait(1.1f);
        Show(Named("button"));
        Press(Key.Tab);
        Press(Key.Enter);
        Stage.Step();
        Open();
        Stage.Step();
        Assert.Equal(["a", "button"], m_Seen);
        Assert.Equal("", field.Value);

        void Open()
        {
            field = Show(new TextField("Say something"));
            field.Submitted += text =>
            {
                m_Seen.Add(text);
                field.DestroyNow();
            };
            Stage.Keyboard.Focus(field);
        }
    }

    [Fact]
    public void The_cursor_stays_in_its_field_while_the_player_presses_an_answer()
    {
        var field = Show(new TextField("Say something") { Y = 200 });
        var answer = Show(new Node { LeavesCursor = true, Content = { Named("answer") } });
        var other = Named("other");
        other.Y = -200;
        Show(other);
        Click(field);
        Type("a");
        Click(answer.Children[0]);
        Type("b");
        Click(other);
        Type("c");
        Stage.Step();
        Assert.Equal(["answer", "other"], m_Seen);
        Assert.Equal("ab", field.Value);
    }

    [Fact]
    public void Tab_skips_controls_outside_the_screen()
    {
        Show(new Node { Y = -6000, Content = { Named("other table") } });
        Show(Named("own table"));
        for (var i = 0; i < 2; i++)
        {
            Press(Key.Tab);
            Press(Key.Enter);
        }
        Stage.Step();
        Assert.Equal(["own table", "own table"], m_Seen);
    }

    [Fact]
    public void Tab_scrolls_to_the_rows_of_lists_in_lists()
    {
        var shelves = new Column();
        for (var i = 0; i < 4; i++)
        {
            var shelf = new Row();
            for (var j = 0; j < 5; j++) shelf.Add(Named($"{i}{j}"));
            shelves.Add(new ScrollView(isHorizontal: true, isVertical: false) { Size = new(500, 200), Content = { shelf } });
        }
        var list = Show(new ScrollView { Size = new(500, 300), Content = { shelves } });
        string[] all = [.. Enumerable.Range(0, 20).Select(static i => $"{i / 5}{i % 5}")];
        PressEach(all.Length);
        Assert.Equal(all, m_Seen);

        // The player scrolls away with the wheel, and Tab goes on from where the focus was.
        list.Offset = Vector2.Zero;
        Press(Key.Tab, shift: true);
        Press(Key.Enter);
        Stage.Step();
        Assert.Equal("33", m_Seen[^1]);

        Show(new Blocker());
        Show(Named("popup"));
        var before = list.Offset;
        m_Seen.Clear();
        PressEach(3);
        Assert.Equal(["popup", "popup", "popup"], m_Seen);
        Assert.Equal(before, list.Offset);

        void PressEach(int count)
        {
            for (var i = 0; i < count; i++)
            {
                Press(Key.Tab);
                Press(Key.Enter);
                Wait(0.4f);
            }
        }
    }

    [Fact]
    public void Tab_returns_to_its_row_in_a_list_when_popups_have_closed()
    {
        Show(List(Named("one"), Named("two"), Named("three")));
        Press(Key.Tab);
        Press(Key.Tab);
        var popups = new List<Node>();
        foreach (var name in (string[])["popup", "popup over it"])
        {
            Press(Key.Enter);
            Stage.Step();
            popups.Add(Show(new Node { Stretch = 0, Content = { new Blocker(), List(Named(name)) } }));
            Press(Key.Tab);
        }
        Stage.Step();
        for (var i = 1; i >= 0; i--)
        {
            popups[i].DestroyNow();
            Press(Key.Tab);
            Press(Key.Enter);
            Wait(0.4f);
        }
        Press(Key.Tab);
        Press(Key.Enter);
        Stage.Step();
        Assert.Equal(["two", "popup", "popup", "two", "three"], m_Seen);

        static ScrollView List(params Node[] rows)
        {
            var column = new Column();
            column.Add(rows);
            return new ScrollView { Size = new(500, 400), Content = { column } };
        }
    }

    /// <summary>The window may have closed with the press. If it has appeared again since then, it asks something else.</summary>
    [Theory]
    [InlineData(false, "claim 3")]
    [InlineData(true, "help")]
    public void Tab_goes_on_beside_a_control_that_its_press_has_removed_unless_the_window_is_new(bool isNew, string next)
    {
        var rows = new Column();
        for (var i = 1; i <= 4; i++)
        {
            var (name, row) = ($"claim {i}", new Row());
            row.Add(new Button("ui/btn_red", "Claim", () =>
            {
                m_Seen.Add(name);
                row.Destroy();
            })
            { Name = "Claim" });
            rows.Add(row);
        }
        var list = new ScrollView { Size = new(500, 600), Content = { rows } };
        var window = Show(new Node { Stretch = 0, IsWindow = true, Content = { new Column { Content = { Named("help"), list } } } });
        for (var i = 0; i < 3; i++) Press(Key.Tab);
        Press(Key.Enter);
        Wait(0.6f);
        if (isNew) window.Active = false;
        Stage.Step();
        window.Active = true;
        Stage.Step();
        Press(Key.Tab);
        Press(Key.Enter);
        Stage.Step();
        Assert.Equal(["claim 2", next], m_Seen);
    }

    [Fact]
    public void Tab_returns_in_a_window_when_what_covered_it_has_gone()
    {
        Show(new Node { Stretch = 0, IsWindow = true, Content = { new Column { Content = { Named("one"), Named("two"), Named("three") } } } });
        Press(Key.Tab);
        Press(Key.Tab);
        var question = Show(new Blocker());
        Press(Key.Tab);
        question.DestroyNow();
        Press(Key.Tab);
        Press(Key.Enter);
        Stage.Step();
        Assert.Equal(["two"], m_Seen);
    }

    [Fact]
    public void Tab_goes_from_a_choice_to_the_controls_that_act_on_it()
    {
        var (actions, faces) = (new Column { Content = { Named("use"), Named("sell") } }, new Column { Content = { Named("Ada"), Named("Bo"), Named("Cleo") } });
        Show(new Row { Content = { actions, faces } });
        actions.TakesFocusAfter = faces.Children[1];
        for (var i = 0; i < 6; i++)
        {
            Press(Key.Tab, shift: i == 5);
            Press(Key.Enter);
            Wait(0.4f);
        }
        // The first Tab begins at the actions, as it does before anything has been chosen.
        Assert.Equal(["use", "sell", "Cleo", "Ada", "Bo", "Ada"], m_Seen);
    }

    [Fact]
    public void Tab_begins_with_the_parts_of_the_screen_that_take_the_focus_first()
    {
        Show(new Column
        {
            Spacing = 20,
            Content =
            {
                Named("lobby"),
                new Node { TakesFocusFirst = true, Size = new(300, 240), Content = { new Column { Content = { Named("fold"), Named("call") } } } },
                new Node
                {
                    TakesFocusFirst = true,
                    Size = new(300, 240),
                    Content = { new Column { Content = { new Seat(() => m_Seen.Add("close")), Named("dice") } } },
                },
            },
        });
        for (var i = 0; i < 5; i++)
        {
            Press(Key.Tab);
            Press(Key.Enter);
        }
        Stage.Step();
        Assert.Equal(["fold", "call", "dice", "close", "lobby"], m_Seen);
    }

    /// <summary>A key that no control uses, such as an arrow that scrolls the list, takes the focus from a row out of sight.</summary>
    [Fact]
    public void Tab_returns_to_a_row_that_was_scrolled_out_of_sight_by_keys()
    {
        var rows = new Column();
        for (var i = 0; i < 9; i++) rows.Add(Named($"{i}"));
        var list = Show(new ScrollView { Size = new(500, 300), Content = { rows } });
        Press(Key.Tab);
        Press(Key.Tab);
        Stage.Step();
        for (var i = 0; i < 2; i++)
        {
            list.Offset = list.Range;
            Press(Key.Down);
            Stage.Step();
        }
        Press(Key.Tab);
        Press(Key.Enter);
        Stage.Step();
        Assert.Equal(["1"], m_Seen);
    }

    /// <summary>Holds a key on a system whose keys begin to repeat themselves only after a second.</summary>
    private void Hold(Key key)
    {
        Post(new InputEvent(InputKind.KeyDown) { Key = key });
        Wait(1);
        for (var i = 0; i < 3; i++)
        {
            Post(new InputEvent(InputKind.KeyDown) { Key = key, IsRepeated = true });
            Wait(0.1f);
        }
    }

    private Button Named(string name) => new("ui/btn_red", name, () => m_Seen.Add(name));

    private sealed class Seat(Action press) : Button("ui/btn_red", "seat", press), IFocus
    {
        bool IFocus.ComesLast => true;
    }

    [Fact]
    public void A_key_that_is_held_presses_a_button_once()
    {
        Show(new Button("ui/btn_red", "Raise", () => m_Seen.Add("raised")));
        Press(Key.Tab);
        Hold(Key.Enter);
        Assert.Single(m_Seen);
    }

    [Fact]
    public void A_quick_second_Enter_does_not_press_a_button_that_has_changed_its_words()
    {
        Button button = null!;
        button = Show(new Button("ui/btn_red", "Raise", () =>
        {
            m_Seen.Add(button.Text.Value);
            button.Text = "All in";
        }));
        Press(Key.Tab);
        foreach (var pause in (float[])[0.1f, 0.6f, 0])
        {
            Press(Key.Enter);
            Wait(pause);
        }
        Stage.Step();
        Assert.Equal(["Raise", "All in"], m_Seen);
    }

    /// <summary>The server refuses the text, and the window puts the cursor back into the field. Each further try could be counted.</summary>
    [Fact]
    public void Enter_that_is_held_submits_a_text_once()
    {
        var field = Show(new TextField("Password"));
        field.Submitted += text =>
        {
            m_Seen.Add(text);
            Stage.Keyboard.Focus(null);
            Stage.Keyboard.Focus(field);
        };
        Click(field);
        Type("wrong");
        Hold(Key.Enter);
        Assert.Equal(["wrong"], m_Seen);
        Post(new InputEvent(InputKind.KeyUp) { Key = Key.Enter });
        Press(Key.Enter);
        Stage.Step();
        Assert.Equal(["wrong", "wrong"], m_Seen);
    }

    [Fact]
    public void A_quick_second_press_of_a_busy_button_does_not_go_on()
    {
        var (answer, wentOn) = (new TaskCompletionSource(), 0);
        Stage.Keyboard.ContinuePressed.Add(() => wentOn++);
        Show(new Button("ui/btn_orange", "Buy", () => answer.Task));
        Press(Key.Tab);
        for (var i = 0; i < 2; i++)
        {
            Press(Key.Enter);
            Wait(0.1f);
        }
        Assert.Equal(0, wentOn);
        Wait(1);
        Press(Key.Enter);
        Stage.Step();
        Assert.Equal(1, wentOn);
    }

    [Fact]
    public void A_key_reaches_no_button_under_a_popup()
    {
        Show(new Button("ui/btn_red", "Leave", () =>
        {
            m_Seen.Add("asked");
            Stage.Root.Add(new Blocker());
        }));
        Press(Key.Tab);
        Press(Key.Enter);
        Press(Key.Enter);
        Stage.Step();
        Press(Key.Enter);
        Stage.Step();
        Assert.Single(m_Seen);
    }

    [Fact]
    public void Escape_is_answered_by_the_topmost_listener_alone()
    {
        using var low = Stage.Keyboard.OnEscape(() => m_Seen.Add("low"));
        var high = Stage.Keyboard.OnEscape(() => m_Seen.Add("high"));
        Press(Key.Escape);
        Stage.Step();
        high.Dispose();
        Press(Key.Escape);
        Stage.Step();
        Assert.Equal(["high", "low"], m_Seen);
    }

    [Fact]
    public void Escape_that_is_held_answers_once()
    {
        Stage.Keyboard.Unanswered.Add(key => m_Seen.Add($"{key.Key} unanswered"));
        var popup = Stage.Keyboard.OnEscape(() => m_Seen.Add("closed"));
        Hold(Key.Escape);
        Assert.Equal(["closed"], m_Seen);
        popup.Dispose();
    }
}
