using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Tests.Support;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Tests.Ui;

public sealed class LayoutTests : UiTest
{
    private static Node Piece(float width, float height = 50) => new() { Size = new Vector2(width, height) };

    [Fact]
    public void A_row_is_as_large_as_its_children_and_follows_them()
    {
        var (a, b, hidden) = (Piece(100), Piece(60, 80), Piece(500));
        hidden.Active = false;
        var row = Show(new Row { Spacing = 10, Padding = new Edges(20, 5), Content = { a, hidden, b } });
        Assert.Equal(new Vector2(210, 90), row.Extent);
        Assert.Equal(new Vector2(-35, 0), a.WorldPosition);
        Assert.Equal(new Vector2(55, 0), b.WorldPosition);
        a.Width = 200;
        b.Destroy();
        Stage.Step();
        Stage.Step();
        Assert.Equal(new Vector2(240, 60), row.Extent);
        Assert.Equal(Vector2.Zero, a.WorldPosition);
    }

    [Fact]
    public void A_spring_takes_the_room_that_is_left_also_after_a_resize()
    {
        var (left, right) = (Piece(100), Piece(100));
        Show(new Row { Sides = (0, 0), Height = 50, Content = { left, new Spring(), right } });
        Assert.Equal((-910, 910), (left.WorldPosition.X, right.WorldPosition.X));
        Stage.Resize(2560, 1080);
        Stage.Step();
        Assert.Equal((-1230, 1230), (left.WorldPosition.X, right.WorldPosition.X));
    }

    [Fact]
    public void A_new_size_of_the_window_also_arranges_nodes_that_keep_their_own()
    {
        var sign = Show(new Node { Size = new(100), Content = { new Sign { Size = new(50) } } }).Children[0];
        Stage.Resize(900, 1200);
        Stage.Step();
        Assert.Equal(Stage.Screen.Canvas.Y, sign.Y);
    }

    private sealed class Sign : Node
    {
        protected override bool Arranges => true;
        protected override void Arrange() => Y = Stage.Current.Screen.Canvas.Y;
    }

    [Fact]
    public void New_content_is_never_drawn_beside_what_it_replaces()
    {
        var column = Show(new Column { Content = { new Label("old", TextLook.Dark, 30) } });
        var label = new Label("new", TextLook.Dark, 30);
        column.Clear();
        column.Add(label);
        Stage.Advance(1 / 60f);
        var painter = new RecordingPainter();
        Stage.Draw(painter);
        Assert.Equal("new", Assert.Single(painter.Written).Text);
        Assert.Equal(Vector2.Zero, label.WorldPosition);
    }

    private sealed class Measured(Node content) : Node
    {
        public float AtStart { get; private set; }
        protected override void OnStart() => AtStart = content.Width;
    }

    [Fact]
    public void A_node_that_a_press_creates_knows_its_size_when_it_starts()
    {
        var label = new Label("Ada", TextLook.Dark, 30);
        var made = new Measured(label) { Content = { label } };
        Show(new Button("ui/btn_orange", "Open", () => Stage.Root.Add(made)));
        Click(0, 0);
        Stage.Step();
        Assert.True(made.AtStart > 0);
    }

    [Fact]
    public void Nested_arrangements_settle_in_one_frame()
    {
        var label = new Label("Ada", TextLook.Dark, 30);
        var fit = Show(new Fit
        {
            Padding = 20,
            Content =
            {
                new Frame("ui/frame_sheet") { Stretch = 0 },
                new Column { Content = { new Row { Content = { label, Piece(30) } }, Piece(10) } },
            },
        });
        var width = fit.Width;
        label.Text = "Ada Ada";
        Stage.Step();
        Assert.Equal(width + 4 * 18, fit.Width, 0.01f);
        label.Text = "Ada";
        fit.ArrangeNow();
        Assert.Equal(width, fit.Width, 0.01f);
    }

    [Fact]
    public void An_image_keeps_the_proportions_of_its_picture()
    {
        var image = Show(new Image("ui/toggle_groove_on", 74));
        Assert.Equal(46, image.Height);
        image.Show("ui/loader");
        Stage.Step();
        Assert.Equal(74, image.Height);
    }

    [Fact]
    public void A_scroll_view_comes_to_rest_at_its_edge_and_tells_real_changes()
    {
        var told = new List<Vector2>();
        var last = Piece(100, 100);
        var view = Show(new ScrollView { Size = new Vector2(200, 300), Content = { new Column { Content = { Piece(100, 600), last } } } });
        view.Moved += told.Add;
        Assert.Equal(1, view.Normalised.Y);

        view.Velocity = new Vector2(0, 5000);
        Wait(3);
        Assert.Equal(0, view.Normalised.Y, 0.001f);
        Assert.Equal(Vector2.Zero, view.Velocity);
        Assert.True(view.Shows(last));
        var count = told.Count;
        view.Normalised = new Vector2(0, 0);
        Wait(0.5f);
        Assert.Equal(count, told.Count);

        view.Normalised = Vector2.One;
        Assert.False(view.Shows(last));
        view.JumpTo(last);
        Assert.Equal(400, view.Offset.Y);
    }

    [Fact]
    public void The_wheel_glides_by_whole_notches_and_a_flick_runs_on()
    {
        var view = Show(new ScrollView { Size = new Vector2(200, 300), Content = { Piece(100, 5000) } });
        // The list has only just appeared, so presses in it are ignored. The wheel and drags work.
        var guard = Show(new HasteGuard());
        guard.Begin(Haste.LONG, Haste.LONG);
        Move(default);
        for (var i = 0; i < 3; i++) Post(new InputEvent(InputKind.Wheel, new Vector2(0, -1)));
        Wait(0.05f);
        Assert.InRange(view.Offset.Y, 50, 359);
        Wait(1);
        Assert.Equal(360, view.Offset.Y, 0.01f);

        guard.Begin(Haste.LONG, Haste.LONG);
        Down(new Vector2(0, -100));
        for (var y = -100; y < 100; y += 5)
        {
            Move(new Vector2(0, y));
            Move(new Vector2(0, y + 2));
            Stage.Step();
        }
        Up(new Vector2(0, 100));
        Stage.Step();
        Assert.InRange(view.Velocity.Y, 200, 400);
        var released = view.Offset.Y;
        Wait(3);
        Assert.InRange(view.Offset.Y, released + 50, released + 300);
    }

    [Fact]
    public void Nothing_is_allocated_while_nothing_happens()
    {
        foreach (var exhibit in WidgetExhibits.All) Stage.Root.Add(exhibit.Build());
        var painter = new RecordingPainter { IsForgetful = true };
        for (var i = 0; i < 200; i++) Frame();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) Frame();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Frame()
        {
            Stage.Advance(1 / 60f);
            Stage.Draw(painter);
            Stage.EndFrame();
        }
    }
}
