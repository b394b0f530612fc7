using System.Numerics;
using Quillfern.Engine.Motion;

namespace Quillfern.Engine.Tests.Motion;

public sealed class CurveTests
{
    [Fact]
    public void All_easings_lead_from_0_to_1_without_a_jump()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal((0, 1), (ease.At(-1), ease.At(2)));
            for (var i = 0; i < 1000; i++)
                Assert.True(Math.Abs(ease.At((i + 1) / 1000f) - ease.At(i / 1000f)) < 0.05f, $"{ease} leaps at {i / 1000f}");
        }
    }

    [Theory]
    [InlineData(default(Ease), 0.75f)]
    [InlineData(Ease.InQuad, 0.25f)]
    [InlineData(Ease.InOutCubic, 0.5f)]
    [InlineData(Ease.OutBack, 1.0877f)]
    [InlineData(Ease.InBack, -0.0877f)]
    [InlineData(Ease.OutBounce, 0.765625f)]
    [InlineData(Ease.OutExpo, 0.96875f)]
    public void Easings_have_their_usual_shape(Ease ease, float half) => Assert.Equal(half, ease.At(0.5f), 0.0001f);

    [Theory]
    [InlineData(2, 0, 0.5f, 1, 1)]
    [InlineData(-2, 0, 0.5f, -1, 1)]
    [InlineData(0.5f, 0, 1, 0.25f, 0.25f)]
    [InlineData(0, 3, 1, 0, 1.5f)]
    public void A_flight_curves_upwards_and_less_over_short_distances(float x, float y, float bend, float middleX, float middleY)
    {
        var curve = new BezierCurve(Vector2.Zero, new Vector2(x, y), bend);
        Assert.Equal(new Vector2(middleX, middleY), curve.CalculatePointB(bend));
        Assert.Equal((new Vector2(x, y) / 2 + new Vector2(middleX, middleY)) / 2, curve.GetPoint(0.5f));
    }
}
