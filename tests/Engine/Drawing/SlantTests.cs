using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;

namespace Quillfern.Engine.Tests.Drawing;

public sealed class SlantTests
{
    [Theory]
    [InlineData(-100, 50, 100, 50, 160, -50, -160, -50)] // a tile that lies before the viewer
    [InlineData(-90, 70, 110, 40, 170, -60, -140, -30)] // one farther along the street
    [InlineData(-100, 50, 100, 50, 100, -50, -100, -50)] // flat
    public void A_slant_maps_the_corners_and_can_be_reversed(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy)
    {
        var box = new Box(-30, 10, 300, 420);
        var slant = Slant.Between(box, new(ax, ay), new(bx, by), new(cx, cy), new(dx, dy));

        Near(new(ax, ay), slant.Seen(new(box.Left, box.Top)));
        Near(new(bx, by), slant.Seen(new(box.Right, box.Top)));
        Near(new(cx, cy), slant.Seen(new(box.Right, box.Bottom)));
        Near(new(dx, dy), slant.Seen(new(box.Left, box.Bottom)));
        Near(new(77, 123), slant.Back(slant.Seen(new(77, 123))));
    }

    [Fact]
    public void A_press_on_a_slanted_node_reaches_the_child_that_is_visible_there()
    {
        var stage = new Stage(new HeadlessHost(Path.GetTempPath()));
        var upper = new Node { Size = new(300, 210), Anchor = Anchors.Top, MeetsPointer = true };
        var lower = new Node { Size = new(300, 210), Anchor = Anchors.Bottom, MeetsPointer = true };
        stage.Root.Add(new Leaning
        {
            Size = new(300, 420),
            UpperLeft = new(-50, 100),
            UpperRight = new(50, 100),
            LowerRight = new(200, -100),
            LowerLeft = new(-200, -100),
            Content = { upper, lower },
        });
        stage.Step();

        // The tile looks four times as near at its lower edge, so its middle appears high up.
        Assert.Same(upper, stage.At(new(0, 70)));
        Assert.Same(lower, stage.At(new(0, 50)));
        Assert.Same(lower, stage.At(new(-180, -95)));
        Assert.Null(stage.At(new(-180, 90)));
    }

    private static void Near(Vector2 expected, Vector2 actual) => Assert.True(Vector2.Distance(expected, actual) < 0.02f, $"{expected} was {actual}");
}
