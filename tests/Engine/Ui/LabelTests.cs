using Quillfern.Engine.Drawing;
using Quillfern.Engine.Tests.Support;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Tests.Ui;

public sealed class LabelTests : UiTest
{
    private readonly RecordingPainter m_Painter = new();

    [Theory]
    [InlineData("one<br>two", "one\ntwo")]
    [InlineData("<COLOR=#FF0000><SIZE=140%>big</SIZE></COLOR>", "big")]
    [InlineData("<color=nonsense>x", "<color=nonsense>x")]
    [InlineData("1 < 2 and 3 > 2", "1 < 2 and 3 > 2")]
    [InlineData("</s>closed<s>", "closed")]
    [InlineData("<b", "<b")]
    public void Tags_are_taken_out_and_all_else_stays(string markup, string shown) =>
        Assert.Equal(shown, new Label(Text.Marked(markup), TextLook.Dark, 30).Shown);

    [Fact]
    public void A_line_through_text_is_visible_in_a_small_window()
    {
        Stage.Resize(800, 1200);
        Draw(new Label(Text.Marked("<s>10</s> 27"), TextLook.Dark, 24));
        Assert.InRange(Assert.Single(m_Painter.Filled).Height * Stage.Screen.Scale, 1, 2);
    }

    [Fact]
    public void Tags_change_the_letters_between_them()
    {
        Draw(new Label(Text.Marked("a<color=#FF0000>b<size=50%>c</size></color><b>d</b><smallcaps>E5f</smallcaps>"), TextLook.Dark, 30));
        Assert.Equal(["a", "b", "c", "d", "E5", "F"], m_Painter.Written.Select(run => run.Text));
        Assert.Equal([30, 30, 15, 30, 30, 24], m_Painter.Written.Select(run => run.Size));
        Assert.Equal("#FF0000", m_Painter.Written[2].Look.Top);
        Assert.Equal(TextLook.Dark.Top, m_Painter.Written[3].Look.Top);
        Assert.Equal(FontFace.ExtraBold, m_Painter.Written[3].Look.Face);
    }

    [Theory]
    [InlineData("<size=500>x")]
    [InlineData("{[OTHER]}")]
    [InlineData("</b><link=\"x\">")]
    [InlineData("{0}")]
    public void Tags_and_placeholders_in_a_players_name_are_shown_as_text(string name)
    {
        Texts.Find = static _ => "<b>{[NAME]}</b> beats {[OTHER]}";
        Assert.Equal(name, new Label(name, TextLook.Dark, 30).Shown);
        Assert.Equal($"{name} beats Ada", new Label(Text.Key("BEATS", ("NAME", name), ("OTHER", "Ada")), TextLook.Dark, 30).Shown);
        Assert.Equal(name, new Label(Text.Marked("<b>" + Text.Escape(name) + "</b>"), TextLook.Dark, 30).Shown);
        Assert.Equal(name.ToUpperInvariant(), new Label(Text.Marked(Text.Escape(name).ToUpperInvariant()), TextLook.Dark, 30).Shown);
    }

    [Fact]
    public void A_key_follows_the_language()
    {
        Texts.Find = static _ => "Play";
        var label = Show(new Label(Text.Key("PLAY"), TextLook.Dark, 30));
        var width = label.Width;
        Texts.Find = static _ => "Mitspielen";
        Texts.LanguageChanged();
        Stage.Step();
        Assert.True(label.Width > width * 2);
        Texts.Find = static _ => null;
        Texts.LanguageChanged();
        Draw(label);
        Assert.Equal("PLAY", m_Painter.Written[0].Text);
    }

    // The test host has no fonts, and counts 0.6 of the type size for each letter.
    [Theory]
    [InlineData(10, 30, "0123456789")]
    [InlineData(15, 20, "012345678901234")]
    [InlineData(20, 20, "01234567890123…")]
    public void Too_long_a_text_shrinks_to_20_and_then_ends_in_an_ellipsis(int letters, float size, string shown)
    {
        var text = string.Concat(Enumerable.Range(0, letters).Select(i => i % 10));
        Draw(new Label(text, TextLook.Dark, 30) { Size = new(180, 40) });
        Assert.Equal(shown, string.Concat(m_Painter.Written.Select(run => run.Text)));
        Assert.Equal(size, m_Painter.Written[0].Size, 0.01f);
    }

    [Theory]
    [InlineData("0123456789<sprite=\"star\">", "0123456789", 1)]
    [InlineData("0123456789012<sprite=\"star\">", "0123456789012…", 0)]
    public void A_picture_that_does_not_fit_is_left_out(string markup, string shown, int pictures)
    {
        var label = new Label(Text.Marked(markup), TextLook.Dark, 30) { Size = new(180, 40) };
        Draw(label);
        Assert.Equal((shown, pictures), (string.Concat(m_Painter.Written.Select(static run => run.Text)), m_Painter.Drawn.Count));
        Assert.InRange(label.PreferredSize.X, 0, 180.01f);
    }

    [Fact]
    public void Long_text_goes_on_in_lines_that_fit()
    {
        var label = new Label("one two three four", TextLook.Dark, 30) { Size = new(18 * 8, 0), Wraps = true };
        Draw(label);
        Assert.Equal(["one two", "three", "four"], m_Painter.Written.Select(run => run.Text));
        Assert.True(label.Height > 100);
        label.Text = "one";
        Stage.Step();
        Assert.True(label.Height < 50);
    }

    [Theory]
    [InlineData("a 01234567890123456789 b", "a|01234567|89012345|6789 b")]
    [InlineData("0123456789", "01234567|89")]
    [InlineData("01234567 ab", "01234567|ab")]
    public void Words_wider_than_a_text_field_are_broken_into_lines(string text, string lines)
    {
        Draw(new Label(text, TextLook.Dark, 30) { MaxWidth = 18 * 8, Wraps = true, BreaksWords = true, Align = new(0, 0.5f) });
        Assert.Equal(lines.Split('|'), m_Painter.Written.Select(static run => run.Text));
        Assert.All(m_Painter.Written, static run => Assert.Equal(30, run.Size));
    }

    [Theory]
    [InlineData(0.5f, "the last of them|takes the cup")]
    [InlineData(0, "the last of them takes|the cup")]
    public void Centred_lines_are_about_equally_long(float align, string lines)
    {
        Draw(new Label("the last of them takes the cup", TextLook.Dark, 30) { Size = new(18 * 24, 0), Wraps = true, Align = new(align, 0.5f) });
        Assert.Equal(lines.Split('|'), m_Painter.Written.Select(run => run.Text));
    }

    [Fact]
    public void Capitals_stand_in_the_middle_of_the_box()
    {
        Draw(new Label("Halvestra", TextLook.Dark, 100) { Size = new(900, 200) });
        var (_, _, size, start) = m_Painter.Written[0];
        Assert.Equal(-Host.CapHeight(FontFace.Bold) * size / 2, start.Y, 0.01f);
        Assert.Equal(-270, start.X, 0.01f);
    }

    [Fact]
    public void A_link_is_pressed_and_the_text_around_it_is_not()
    {
        var pressed = new List<string>();
        var label = new Label(Text.Marked("aaaaaaaaaa<link=\"rules\">bbbbbbbbbb</link>"), TextLook.Dark, 30);
        label.LinkPressed += pressed.Add;
        Show(label);
        Click(-90, 0);
        Click(90, 0);
        Stage.Step();
        Assert.Equal(["rules"], pressed);
    }

    private void Draw(Label label)
    {
        if (label.Parent is null) Show(label);
        Stage.Step();
        m_Painter.Written.Clear();
        Stage.Draw(m_Painter);
    }
}
