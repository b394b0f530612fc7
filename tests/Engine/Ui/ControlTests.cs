using System.Globalization;
using System.Numerics;
using System.Text;
using Quillfern.Engine.Input;
using Quillfern.Engine.Tests.Support;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Tests.Ui;

public sealed class ControlTests : UiTest
{
    private readonly List<object> m_Told = [];

    [Fact]
    public void A_slider_reports_only_changes_in_whole_steps()
    {
        var slider = Show(new Slider(100, 200, 100, value => m_Told.Add(value)) { Step = 50, Size = new Vector2(400, 32) });
        Down(new(-200, 0));
        for (var x = -200; x <= 60; x += 10) Move(new(x, 0));
        Up(new(60, 0));
        Stage.Step();
        Assert.Equal([150.0], m_Told);
        slider.Value = 160;
        Assert.Single(m_Told);
        slider.SetRange(170, 170);
        Assert.Equal([150.0, 170.0], m_Told);
        Assert.Equal(1, slider.Part);
        Click(slider);
        Stage.Step();
        Assert.Equal(2, m_Told.Count);
        Assert.Equal(0.3, new Slider(0, 1, 0.3) { Step = 0 }.Value);
    }

    [Fact]
    public void An_overhanging_track_does_not_move_the_positions_of_a_sliders_values()
    {
        var slider = Show(new Slider(0, 4, 2) { Overhang = 40, Size = new Vector2(480, 32) });
        foreach (var (x, value) in ((float, double)[])[(-155, 0), (-145, 1), (145, 3), (155, 4), (235, 4)])
        {
            Down(new(x, 0));
            Up(new(x, 0));
            Stage.Step();
            Assert.Equal((x, value), (x, slider.Value));
        }
    }

    /// <summary>The track reaches from -200 to 200. Near its end, the knob reaches beyond it.</summary>
    [Theory]
    [InlineData(50, 190, 0, 97.5)]
    [InlineData(50, 210, 0, 50)]
    [InlineData(50, -210, 0, 50)]
    [InlineData(98, 210, 0, 98)]
    [InlineData(98, 210, -100, 73)]
    public void Beyond_the_track_only_the_knob_answers_and_a_press_does_not_move_it(double value, float x, float drag, double expected)
    {
        var slider = Show(new Slider(0, 100, value) { Step = 0, Size = new Vector2(400, 32) });
        Down(new(x, 0));
        for (var i = 1; i <= 10; i++) Move(new(x + drag * i / 10, 0));
        Up(new(x + drag, 0));
        Stage.Step();
        Assert.Equal(expected, slider.Value, 0.01);
    }

    /// <summary>In a pause, the press is ignored, but the drag counts.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_scroll_bar_keeps_its_grip_on_the_pointer(bool isInPause)
    {
        var pause = new Haste();
        var well = Show(new ScrollWell { Size = new Vector2(400, 300), Haste = pause, Content = { new Node { Size = new Vector2(300, 580) } } });
        if (isInPause) pause.Begin();
        var start = well.Bar.ToWorld(new Vector2(0, well.Bar.Box.Top - 100));
        Down(start);
        for (var i = 1; i <= 20; i++) Move(start - new Vector2(0, i));
        Up(start - new Vector2(0, 20));
        Stage.Step();
        Assert.Equal(20, well.View.Offset.Y / well.View.Range.Y * (well.Bar.Extent.Y - ThumbOf(well)), 0.5f);
    }

    private static float ThumbOf(ScrollWell well) => well.Bar.Extent.Y * well.View.Extent.Y / (well.View.Extent.Y + well.View.Range.Y);

    [Fact]
    public void Arrow_keys_move_a_slider()
    {
        var slider = Show(new Slider(0, 10, 5));
        Press(Key.Tab);
        Press(Key.Right);
        Press(Key.Right);
        Press(Key.Left);
        Stage.Step();
        Assert.Equal(6, slider.Value);
    }

    [Fact]
    public void A_toggle_tells_real_changes_and_a_double_click_switches_it_once()
    {
        var toggle = Show(new Toggle(true, isOn => m_Told.Add(isOn)));
        toggle.IsOn = true;
        toggle.Show(false);
        Click(toggle);
        Click(toggle);
        Wait(0.6f);
        Assert.Equal([true], m_Told);
        Click(toggle);
        Stage.Step();
        Assert.Equal([true, false], m_Told);
    }

    [Fact]
    public void A_text_field_edits_with_the_keyboard()
    {
        var field = Show(new TextField("Name"));
        Click(field);
        Type("Ada Lovelace");
        Press(Key.Left, control: true);
        Press(Key.Backspace);
        Type("-");
        Press(Key.Home);
        Press(Key.Delete);
        Type("E");
        Stage.Step();
        Assert.Equal("Eda-Lovelace", field.Value);

        Press(Key.End, shift: true);
        Press(Key.X, control: true);
        Press(Key.V, control: true);
        Press(Key.V, control: true);
        Stage.Step();
        Assert.Equal("da-Lovelace", Host.Clipboard);
        Assert.Equal("Eda-Lovelaceda-Lovelace", field.Value);
    }

    [Theory]
    [InlineData(Key.Home, Key.End, Key.Left, "xfern")]
    [InlineData(Key.End, Key.Home, Key.Right, "fernx")]
    public void An_arrow_key_goes_to_the_end_of_the_selection_on_its_side(Key from, Key to, Key arrow, string written)
    {
        var field = Show(new TextField("Name") { Value = "fern" });
        Click(field);
        Press(from);
        Press(to, shift: true);
        Press(arrow);
        Type("x");
        Stage.Step();
        Assert.Equal(written, field.Value);
    }

    [Fact]
    public void Typed_and_pasted_text_take_the_same_filter_and_limit()
    {
        var field = Show(new TextField("Name")
        {
            Limit = 6,
            TellsRoom = true,
            Takes = static letter => Rune.GetUnicodeCategory(letter) != UnicodeCategory.OtherSymbol,
        });
        Click(field);
        Type("a😀b\n");
        Stage.Step();
        Assert.Contains(field.Find<Label>(), static label => label is { Active: true, Shown: "4" });
        // The accent is a character of its own.
        Host.Clipboard = "c☃de\u0301fgh";
        Press(Key.V, control: true);
        Type("x");
        Stage.Step();
        Assert.Equal("abcd\u00e9f", field.Value);
    }

    [Theory]
    [InlineData("Ole", "\u0301", "x")]
    [InlineData("Ole", "\u0301x")]
    public void A_letter_stays_when_the_field_refuses_its_accent(params string[] texts)
    {
        var field = Show(new TextField("Code") { Takes = static letter => letter.IsAscii });
        Click(field);
        foreach (var typed in texts) Type(typed);
        Stage.Step();
        Assert.Equal("Olex", field.Value);
    }

    [Theory]
    [InlineData("Ole", "\u0301", "Ol\u00e9")]
    [InlineData("Ole", "\u0301x", "Ol\u00e9x")]
    [InlineData("Olx", "\u0301", "Olx")]
    [InlineData("", "\u0301", "")]
    public void An_accent_joins_its_letter_even_when_it_comes_later(string letters, string accent, string written)
    {
        var field = Show(new TextField("Name") { Limit = 4, Takes = static letter => Rune.GetUnicodeCategory(letter) != UnicodeCategory.NonSpacingMark });
        Click(field);
        Type(letters);
        Stage.Step();
        Type(accent);
        Stage.Step();
        Assert.Equal(written, field.Value);
    }

    [Theory]
    [InlineData("secret\r\n", "secret")]
    [InlineData("\t one\ttwo \r\n\r\n three", "one two three")]
    [InlineData(" and more", " and more")]
    public void Pasted_line_breaks_and_tabs_become_one_space_between_words(string copied, string written)
    {
        var field = Show(new TextField("Say something"));
        Click(field);
        Host.Clipboard = copied;
        Press(Key.V, control: true);
        Stage.Step();
        Assert.Equal(written, field.Value);
    }

    [Fact]
    public void A_long_text_that_is_shortened_fills_the_field_again()
    {
        var field = Show(new TextField("Say something"));
        Click(field);
        Type("Good evening, everybody at this table");
        Assert.True(StartOfText() < field.Box.Left);
        for (var i = 0; i < 30; i++) Press(Key.Backspace);
        Assert.Equal(field.Box.Left + 24, StartOfText());

        float StartOfText()
        {
            Stage.Step();
            var painter = new RecordingPainter();
            Stage.Draw(painter);
            return Assert.Single(painter.Written).Start.X;
        }
    }

    [Theory]
    [InlineData(false, "Good day everybody")]
    [InlineData(true, "day")]
    public void A_double_click_selects_the_word_and_in_a_password_everything(bool isSecret, string after)
    {
        var field = Show(new TextField("Say something") { IsSecret = isSecret, Value = "Good evening everybody" });
        // The click is inside the second word.
        for (var i = 0; i < 2; i++) Click(field.Box.Left + 24 + 7 * 18, 0);
        Type("day");
        Stage.Step();
        Assert.Equal(after, field.Value);
    }

    [Fact]
    public void A_password_can_not_be_copied()
    {
        var field = Show(new TextField("Password") { IsSecret = true, Value = "fern" });
        Host.Clipboard = "before";
        Click(field);
        Press(Key.A, control: true);
        Press(Key.C, control: true);
        Press(Key.X, control: true);
        Stage.Step();
        Assert.Equal(("before", "fern"), (Host.Clipboard, field.Value));
    }

    [Fact]
    public void A_change_handler_may_write_the_text_back()
    {
        TextField field = null!;
        var calls = 0;
        field = Show(new TextField("Name", text =>
        {
            calls++;
            field.Value = text.ToLowerInvariant().Replace("<", "");
        }));
        Click(field);
        Type("AC");
        Press(Key.Left);
        Type("<B");
        Type("X");
        Stage.Step();
        Assert.Equal("abxc", field.Value);
        Assert.Equal(3, calls);
    }

    [Fact]
    public void A_failing_change_handler_stops_neither_the_others_nor_later_changes()
    {
        var field = Show(new TextField("Name", static _ => throw new InvalidOperationException("a fault")));
        field.Changed += m_Told.Add;
        Click(field);
        Type("A");
        Type("B");
        Stage.Step();
        Assert.Equal(["A", "AB"], m_Told);
        ExpectErrors(2);
    }

    [Fact]
    public void The_caret_goes_over_letters_made_of_several_characters()
    {
        var field = Show(new TextField("Name"));
        Click(field);
        Type("e\u0301👩‍🚀z");
        Press(Key.Left);
        Press(Key.Backspace);
        Press(Key.Backspace);
        Stage.Step();
        Assert.Equal("z", field.Value);
    }

    [Fact]
    public void A_press_inside_an_emoji_puts_the_caret_before_it()
    {
        var field = Show(new TextField("Name"));
        Click(field);
        Type("👩‍🚀");
        // The test host has no fonts, and gives 18 units to each of the five characters that make up the emoji.
        Click(field.Box.Left + 24 + 3 * 18, 0);
        Type("x");
        Stage.Step();
        Assert.Equal("x👩‍🚀", field.Value);
    }
}
