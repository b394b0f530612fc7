using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Ui;

public sealed class WidgetTests : StageTest
{
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(3440, 1440)]
    [InlineData(5120, 1440)]
    public void A_scenery_reaches_both_edges_of_the_window(int width, int height)
    {
        Stage.Resize(width, height);
        var scenery = new Scenery("calendar/lane", Colour.Black);
        Stage.Root.Add(scenery);
        Stage.Step();
        var reach = scenery.Find<Image>().Where(static picture => picture.IsActiveInTree)
            .Max(static picture => Math.Abs(picture.WorldPosition.X) + picture.Extent.X / 2);
        Assert.True(reach >= Stage.Screen.Canvas.X / 2, $"{reach} of {Stage.Screen.Canvas.X / 2}");
    }

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(800, 1400)]
    public void An_opened_padlock_falls_out_of_the_window(int width, int height)
    {
        Stage.Resize(width, height);
        var padlock = new Padlock();
        Stage.Root.Add(padlock);
        padlock.Fall(0);
        Wait(1);
        Assert.True(padlock.WorldPosition.Y < -Stage.Screen.Canvas.Y / 2 - 100, $"{padlock.WorldPosition.Y}");
    }

    [Theory]
    [InlineData(-60, 0.1f, 0)]
    [InlineData(-150, 0.1f, 1)]
    [InlineData(-150, 0.5f, 0)]
    [InlineData(-520, 0.5f, 1)]
    [InlineData(300, 0.1f, 0)]
    public void A_quick_swipe_turns_the_page_and_a_slow_drag_goes_to_the_nearest(float by, float seconds, int page)
    {
        var pages = new SnappingScrollRect(new Vector2(900, 400), 20);
        for (var i = 0; i < 3; i++) pages.Content.Add(new Node { Name = $"Page {i}" });
        Stage.Root.Add(pages);
        Wait(0.1f);
        Post(InputKind.Down, Vector2.Zero);
        for (var i = 1; i <= 6; i++)
        {
            Post(InputKind.Move, new Vector2(by * i / 6, 0));
            Wait(seconds / 6);
        }
        Post(InputKind.Up, new Vector2(by, 0));
        Wait(1.5f);
        Assert.Equal(page, pages.CurrentPage);
        Assert.Equal(0, Stage.Root.Find($"Page {page}")!.WorldPosition.X, 1f);
    }

    [Fact]
    public void The_arrows_belong_to_the_nearest_page_while_the_player_drags()
    {
        var pages = new SnappingScrollRect(new Vector2(900, 400));
        for (var i = 0; i < 2; i++) pages.Content.Add(new Node());
        Stage.Root.Add(pages);
        Stage.Root.Add(new PageNavigator(pages, 900) { Y = -400 });
        Wait(0.1f);
        Post(InputKind.Down, Vector2.Zero);
        foreach (var (by, arrow) in ((float, string)[])[(-300, "NextPage"), (-600, "PreviousPage"), (-200, "NextPage")])
        {
            Post(InputKind.Move, new Vector2(by, 0));
            Wait(0.2f);
            Assert.Equal(arrow, Stage.Root.Find<RoundButton>().Single(static one => one.Active).Name);
        }
        Post(InputKind.Up, new Vector2(-200, 0));
    }

    [Fact]
    public void Each_flick_of_the_wheel_turns_one_page()
    {
        var pages = new SnappingScrollRect(new Vector2(900, 400));
        for (var i = 0; i < 5; i++) pages.Content.Add(new Node());
        Stage.Root.Add(pages);
        Wait(0.1f);
        Post(InputKind.Move, Vector2.Zero);
        // One notch of a mouse, then a movement on a trackpad, which ends with slow steps and a tiny one back.
        Flick(-1, 1);
        Wait(0.3f);
        Flick(-0.1f, 30);
        for (var i = 0; i < 3; i++)
        {
            Flick(-0.05f, 1);
            Wait(0.25f);
        }
        Flick(0.05f, 1);
        Assert.Equal(2, pages.CurrentPage);
        // The player turns back at once.
        Flick(0.4f, 6);
        Assert.Equal(1, pages.CurrentPage);
        Wait(1);
        Assert.Equal(0, pages.Content.Children[1].WorldPosition.X, 1f);
        // Both steps are a whole notch, although the sum of these numbers is a little less than 1.
        Flick(-0.9f, 1);
        Flick(-0.1f, 1);
        Assert.Equal(2, pages.CurrentPage);

        void Flick(float step, int steps)
        {
            for (var i = 0; i < steps; i++)
            {
                Stage.Pointer.Post(new InputEvent(InputKind.Wheel, new Vector2(0, step)));
                Wait(0.02f);
            }
        }
    }

    [Fact]
    public void Left_and_Right_turn_the_pages_of_a_popup()
    {
        ShowExhibit("LeaguePopup");
        PopupManager.Instance.Show<LeaguePopup>();
        Wait(1);
        var pages = Stage.Root.Find<SnappingScrollRect>().Single();
        foreach (var (key, page) in ((Key, int)[])[(Engine.Input.Key.Right, 1), (Engine.Input.Key.Right, 2), (Engine.Input.Key.Left, 1)])
        {
            Key(key);
            Assert.Equal(page, pages.CurrentPage);
        }
    }

    [Theory]
    [InlineData("MissionCollectionPopup", "Today", "HelpButton")]
    [InlineData("DiceShopPopup", "Jade", "DeluxeHelpButton")]
    public void An_explanation_leaves_the_button_in_sight_that_has_brought_it(string exhibit, string state, string name)
    {
        var node = ShowExhibit(exhibit, state);
        Wait(1);
        var help = node.Find<RoundButton>().Single(button => button.Name == name);
        help.Press();
        Wait(1);
        var balloon = node.Find<InfoBalloon>().Single(static one => one.Active).Find<BalloonPaper>().Single().Body;
        Assert.All([new(0, 0), new(0, -40), new(40, 0)], (Vector2 spot) => Assert.False(balloon.Covers(balloon.ToLocal(help.ToWorld(spot)))));
    }

    [Theory]
    [InlineData("SettingsPopup", "Developer", "MUSICSwitch")]
    [InlineData("LocalNotificationsSettingsPopup", "Open", "RECEIVE_MISSIONS_LOCAL_NOTIFICATIONS")]
    public void A_double_click_on_the_row_around_a_switch_switches_once(string exhibit, string state, string name)
    {
        var node = ShowExhibit(exhibit, state);
        Wait(1);
        var toggle = node.Find<Toggle>().Single(one => one.Name == name);
        var (row, before) = ((Sheet)toggle.Parent!, toggle.IsOn);
        var left = Stage.Screen.ToPixels(row.ToWorld(new Vector2(row.Box.Left + 40, row.Box.Centre.Y)));
        ClickAt(left);
        ClickAt(left);
        Assert.NotEqual(before, toggle.IsOn);
        Wait(1);
        ClickAt(left);
        Assert.Equal(before, toggle.IsOn);
    }

    [Fact]
    public void A_tip_appears_stays_and_goes_and_a_new_one_takes_its_place()
    {
        var tip = new TipBalloon();
        Stage.Root.Add(tip);
        tip.Show("first", delay: 0.5f, displayTime: 1);
        Wait(0.4f);
        Assert.False(tip.IsAnimating);
        Wait(1);
        Assert.True(tip.IsAnimating);
        tip.Show("second", displayTime: 1);
        Wait(1);
        Assert.Equal(("second", 1f), (tip.Find<Label>().Single().Shown, tip.Alpha));
        Wait(0.6f);
        Assert.False(tip.Active);
    }

    [Theory]
    [InlineData(0.5, 3, 1)]
    [InlineData(1, 3, 2)]
    [InlineData(30, 3, 4)]
    [InlineData(2, 2, 1)]
    [InlineData(-1, 3, 0)]
    public void Stars_grade_a_multiplier_against_the_best_table(double multiplier, double best, int stars) =>
        Assert.Equal(stars, MultiplierStars.CountOf(multiplier, best));

    [Fact]
    public void An_option_slider_reports_only_changes()
    {
        var told = new List<int>();
        var strip = new OptionsSlider(900, "a", "b", "c");
        strip.OnSelectedSliderOptionIndexChanged += told.Add;
        strip.SetAsSelected(7);
        strip.SetAsSelected(2);
        strip.SetAsSelected(1, invokeOptionChangedEvents: false);
        strip.SetAsSelected(-1);
        Assert.Equal([2, 0], told);
    }

    [Theory]
    [InlineData(0.6f, "pressed")]
    [InlineData(1.3f, "held")]
    public void A_button_can_be_held_instead_of_pressed(float seconds, string done)
    {
        var told = new List<string>();
        Stage.Root.Add(new HoldButton("ui/btn_orange", "Roll", () => told.Add("pressed"), () => told.Add("held")));
        Post(InputKind.Down, Vector2.Zero);
        Wait(seconds);
        Post(InputKind.Up, Vector2.Zero);
        Wait(0.1f);
        Assert.Equal([done], told);
    }

    [Fact]
    public void Enter_presses_a_button_that_was_locked_when_the_player_let_go_of_it()
    {
        var (pressed, opened) = (0, new TaskCompletionSource());
        HoldButton? button = null;
        Stage.Root.Add(button = new HoldButton("ui/btn_orange", "Open", () => pressed++, () => _ = button!.Locked(() => opened.Task)));
        Post(InputKind.Down, Vector2.Zero);
        Wait(1.3f);
        Post(InputKind.Up, Vector2.Zero);
        Wait(0.1f);
        opened.SetResult();
        Wait(0.1f);
        Key(Engine.Input.Key.Tab);
        Key(Engine.Input.Key.Enter);
        Assert.Equal(1, pressed);
    }

    [Fact]
    public void A_new_count_takes_the_place_of_the_one_that_runs()
    {
        var done = new List<string>();
        var label = new Label("", TextLook.Gold, 32);
        Stage.Root.Add(label);
        label.CurrencyCountTo(0, 1_000, 1).OnComplete(() => done.Add("first"));
        Wait(0.5f);
        label.CurrencyCountTo(1_000, 9_007_199_254_740_993, 1, prefix: "+").OnComplete(() => done.Add("second"));
        Wait(1.1f);
        Assert.Equal("+9,007,199,254,740,993", label.Shown);
        Assert.Equal(["second"], done);
    }

    [Fact]
    public void A_loader_gives_up_once()
    {
        var failed = 0;
        var loader = new HUDLoader();
        Stage.Root.Add(loader);
        loader.Show(() => failed++);
        Wait(6);
        loader.Show(() => failed++);
        Wait(6);
        Assert.Equal(0, failed);
        Wait(5);
        Assert.Equal(1, failed);
        Assert.True(PopupManager.Instance.IsPopupOpen<MessagePopup>());
    }

    private void Post(InputKind kind, Vector2 place) =>
        Stage.Pointer.Post(new InputEvent(kind, Stage.Screen.ToPixels(place)) { Button = kind == InputKind.Move ? 0 : 1 });
}
