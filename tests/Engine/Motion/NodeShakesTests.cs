using System.Numerics;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Tests.Ui;

namespace Quillfern.Engine.Tests.Motion;

public sealed class NodeShakesTests : UiTest
{
    [Fact]
    public void A_shake_swings_to_both_sides_and_ends_at_its_target()
    {
        var node = Show(new Node { X = 3 });
        node.TweenShake(0.1f, 20, 100, 0.4f);
        var (least, most) = (100f, 0f);
        for (var i = 0; i < 60; i++)
        {
            Stage.Step(0.01f);
            if (i > 18) (least, most) = (Math.Min(least, node.X), Math.Max(most, node.X));
        }
        Assert.Equal((80, 120, 100), (MathF.Round(least), MathF.Round(most), node.X));
    }

    [Fact]
    public void Repeated_shakes_share_the_time_and_report_once()
    {
        var (node, ends) = (Show(new Node()), 0);
        node.TweenShake(5, 55, 0.6f, 2).OnComplete(() => ends++);
        node.TweenShake(5, 55, 0.6f, 0).OnComplete(() => ends += 10);
        Stage.Step(0.1f);
        Assert.Equal((60, 10), (node.X, ends));
        Wait(0.45f);
        Assert.Equal(10, ends);
        Wait(0.1f);
        Assert.Equal((55, 11), (node.X, ends));
    }

    [Fact]
    public void Popping_in_twice_ends_at_the_same_place()
    {
        var node = Show(new Node { Y = 50 });
        node.AnimateTransform();
        Stage.Step(0.1f);
        node.AnimateTransform(0.1f);
        Assert.Equal((30, 0), (node.Y, node.Alpha));
        Wait(0.5f);
        Assert.Equal((50, 1), (node.Y, node.Alpha));
    }

    [Fact]
    public void A_reward_stays_where_it_was_when_its_flight_is_cancelled()
    {
        using var cancellation = new CancellationTokenSource();
        var node = Show(new Node());
        var flight = node.AnimateItemRewardAsync(new Vector2(500, 300), 0.5f, cancellation.Token);
        Stage.Step(0.3f);
        Stage.Step(0.3f);
        Stage.Step(0.3f);
        Assert.NotEqual(Vector2.Zero, node.Position);
        var place = node.Position;
        cancellation.Cancel();
        Wait(2);
        Assert.Equal(place, node.Position);
        Assert.True(flight is { IsCompletedSuccessfully: true, Result: false });
    }
}
