using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Input;

namespace Quillfern.Engine.Ui;

/// <summary>Exhibits of widgets in several states.</summary>
public static class WidgetExhibits
{
    private const string LONG_TEXT =
        "The village keeps its lamps lit until the last hand is played. Take a seat, look at your cards, and leave whenever you like: " +
        "your chips go back to your purse.";

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("Buttons", Buttons,
            new ExhibitState("Under the pointer", static node => Each<IPress>(node, static press => press.Enter(default))),
            new ExhibitState("Pressed", static node => Each<IPress>(node, static press => press.Down(new PointerEvent(default)))),
            new ExhibitState("Keyboard focus", FocusFirst),
            new ExhibitState("Waiting", static node => Each<Button>(node, static button => button.IsWaiting = true)),
            new ExhibitState("Armed", static node => Each<Button>(node, static button => button.IsArmed = true)),
            new ExhibitState("Off", static node => Each<Button>(node, static button => button.Interactable = false))),
        new("Text looks", Looks),
        new("Text with tags", MarkedTexts),
        new("Text in little room", TextsInLittleRoom),
        new("Switches and sliders", Controls,
            new ExhibitState("Keyboard focus", FocusFirst),
            new ExhibitState("Switched", static node => Each<Toggle>(node, static toggle => toggle.IsOn = !toggle.IsOn)),
            new ExhibitState("Off", static node => Each<IFocus>(node, static control => ((Node)control).Interactable = false))),
        new("Text fields", Fields,
            new ExhibitState("Written", static node => Each<TextField>(node, static field => field.Value = "Thistledown")),
            new ExhibitState("Focused", static node => Each<TextField>(node, static field => Write(field)))),
        new("Scroll view", Scrolling,
            new ExhibitState("In the middle", static node => Each<ScrollView>(node, static view => view.Offset = new Vector2(0, 333)))),
        new("Parts of pictures", Parts),
        new("Rows and columns", Stacks),
    ];

    private static void Each<T>(Node node, Action<T> step) where T : class
    {
        foreach (var found in node.Find<T>()) step(found);
    }

    private static void FocusFirst(Node node) =>
        Stage.Current.Keyboard.Focus(node.Find<Node>().First(static control => control is IFocus), byKey: true);

    private static void Write(TextField field)
    {
        field.Value = "Thistledown";
        field.SelectAll();
        ((IFocus)field).Focus(byKey: false);
    }

    private static Node Paper(Vector2 size, Node content) => new()
    {
        Size = size,
        Content = { new Frame("ui/frame_popup") { Stretch = 0 }, content },
    };

    private static Node Buttons() => Paper(new Vector2(1500, 900), new Column
    {
        Spacing = 40,
        Content =
        {
            new Row
            {
                Spacing = 24,
                Content =
                {
                    new Button("ui/btn_naked", "Stay", Nothing, 42) { Size = new Vector2(372, 116) },
                    new Button("ui/btn_orange", "Take a seat", Nothing, 46) { Size = new Vector2(400, 116) },
                    new Button("ui/btn_blue", "Log in with e-mail", Nothing) { Size = new Vector2(540, 104), Icon = "icons/mail" },
                },
            },
            new Row
            {
                Spacing = 14,
                Content =
                {
                    new Button("ui/btn_red", "Fold", Nothing, 34) { Size = new Vector2(214, 96) },
                    new Button("ui/btn_green", "Call", Nothing, 32) { Size = new Vector2(214, 96), Sub = "25,000" },
                    new Button("ui/btn_orange", "Confirm", Nothing, 32) { Size = new Vector2(214, 96), Sub = "62,500" },
                    new Button("ui/btn_blue_small", "½ pot", Nothing, 26) { Size = new Vector2(130, 64) },
                    new Button("ui/btn_red_small", "All in", Nothing, 26) { Size = new Vector2(130, 64) },
                    new Button("ui/btn_naked_small", "Privacy", Nothing, 24) { Size = new Vector2(200, 64) },
                },
            },
            new Row
            {
                Spacing = 32,
                Content =
                {
                    new RoundButton("ui/btn_round_red", "icons/close", Nothing, 112),
                    new RoundButton("ui/btn_round_blue", "icons/menu", Nothing),
                    new RoundButton("ui/btn_round_green", "icons/plus", Nothing, 94),
                    new RoundButton("ui/btn_round_naked", "icons/copy", Nothing, 84) { IconPart = 0.46f },
                },
            },
        },
    });

    private static Node Looks()
    {
        var (dark, light) = (new Column { Spacing = 24 }, new Column { Spacing = 24 });
        foreach (var look in (TextLook[])[TextLook.Dark, TextLook.DarkBold, TextLook.Read, TextLook.Faint, TextLook.Title, TextLook.Hero])
            dark.Add(new Label(look.Name + " 110,000", look, 44));
        TextLook[] onDark =
            [TextLook.Title, TextLook.Hero, TextLook.Button, TextLook.Gold, TextLook.Light, TextLook.Plain, TextLook.Soft];
        foreach (var look in onDark) light.Add(new Label(look.Name + " 110,000", look, 44));
        return new Row { Spacing = 40, Content = { Paper(new Vector2(760, 720), dark), Panel(new Vector2(760, 720), light) } };
    }

    private static Node Panel(Vector2 size, Node content) => new()
    {
        Size = size,
        Content = { new Frame("ui/frame_panel") { Stretch = 0 }, content },
    };

    private static Node MarkedTexts() => Paper(new Vector2(1200, 800), new Column
    {
        Spacing = 32,
        Content =
        {
            Marked("Bold <b>Halvestra</b>, small capitals 123<smallcaps>k</smallcaps> and <color=#CC3340>a colour</color>"),
            Marked("Size <size=140%>140 %</size>, <size=20>20</size> and <SIZE=60%>60 %</SIZE><br>in a second line"),
            Marked("<sprite name=\"chips\"> 25,000 <s>struck <sprite name=\"ticket\"> through</s> and <u>underlined</u>"),
            Marked("<link=\"rules\"><u><color=#2F6CB0>House rules</color></u></link> can be pressed"),
            new Label("<size=500>A player's name</size>", TextLook.DarkBold, 36),
            Marked(Text.Escape("<size=500>") + " put into <b>marked</b> text"),
        },
    });

    private static Label Marked(string markup) => new(Text.Marked(markup), TextLook.Dark, 36);

    private static Node TextsInLittleRoom() => Paper(new Vector2(1200, 860), new Column
    {
        Spacing = 32,
        Content =
        {
            InFrame(new Label("A name that fits", TextLook.DarkBold, 36), new Vector2(420, 72)),
            InFrame(new Label("A name that has to shrink a bit", TextLook.DarkBold, 36), new Vector2(420, 72)),
            InFrame(new Label("A name that is far too long even at the smallest size", TextLook.DarkBold, 36), new Vector2(420, 72)),
            InFrame(
                new Label(LONG_TEXT, TextLook.Read, 26) { Wraps = true, Align = Anchors.TopLeft, LineHeight = 1.5f },
                new Vector2(960, 160)),
            InFrame(new Label(LONG_TEXT, TextLook.Read, 26) { Wraps = true }, new Vector2(520, 100)),
        },
    });

    private static Node InFrame(Node content, Vector2 size)
    {
        content.Stretch = new Edges(16, 8);
        return new Node { Size = size, Content = { new Frame("ui/frame_sheet") { Stretch = 0 }, content } };
    }

    private static Node Controls() => Paper(new Vector2(1200, 700), new Column
    {
        Spacing = 64,
        Content =
        {
            new Row { Spacing = 40, Content = { new Toggle(true), new Toggle(), Tick(true), Tick(false) } },
            new Row
            {
                Spacing = 34,
                Content =
                {
                    new RoundButton("ui/btn_round_blue", "icons/minus", Nothing),
                    new Slider(0, 10, 5),
                    new RoundButton("ui/btn_round_blue", "icons/plus", Nothing),
                },
            },
            new Slider(0, 10, 0),
            new Slider(7, 7, 7),
        },
    });

    private static Toggle Tick(bool isOn) => new(isOn, picture: "ui/tick", width: 48);

    private static Node Fields() => Paper(new Vector2(800, 600), new Column
    {
        Spacing = 40,
        Content = { new TextField("Your name"), new TextField("Password") { IsSecret = true } },
    });

    private static Node Scrolling()
    {
        var list = new Column { Anchor = Anchors.Top, Sides = (20, 20), Padding = new Edges(0, 20), Spacing = 8 };
        for (var i = 1; i <= 20; i++)
            list.Add(new Frame("ui/frame_sheet")
            {
                Sides = (0, 0),
                Height = 84,
                Content = { new Label($"Row {i}", TextLook.DarkBold, 28) { Anchor = Anchors.Left, X = 32 } },
            });
        return Paper(new Vector2(860, 700), new ScrollWell { Stretch = 64, Content = { list } });
    }

    private static Node Parts()
    {
        var row = new Grid(3, new Vector2(260)) { Spacing = new Vector2(24) };
        foreach (var form in Enum.GetValues<FillForm>())
            row.Add(new Image("ui/turn_ring_fill", 240) { FillForm = form, Fill = 0.4f, Tint = "#8BE08A" });
        return Panel(new Vector2(900, 640), row);
    }

    private static Node Stacks() => Paper(new Vector2(1100, 700), new Column
    {
        Size = new Vector2(960, 560),
        Spacing = 16,
        FillsAcross = true,
        Content =
        {
            new Row { Size = new Vector2(0, 80), Content = { Word("At the start"), new Spring(), Word("at the end") } },
            new Row
            {
                Size = new Vector2(0, 100),
                Spacing = 20,
                Even = true,
                Content = { new Button("ui/btn_naked", "Equally", Nothing), new Button("ui/btn_orange", "wide", Nothing) },
            },
            new Row { Size = new Vector2(0, 80), Gather = 1, Spacing = 16, Content = { Word("One"), Word("two"), Word("three") } },
            new Fit
            {
                Padding = new Edges(40, 16),
                Content = { new Frame("ui/frame_sheet") { Stretch = 0 }, Word("As large as its text") },
            },
        },
    });

    private static Label Word(string text) => new(text, TextLook.DarkBold, 32);

    private static void Nothing() { }
}
