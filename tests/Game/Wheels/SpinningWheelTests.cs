using Quillfern.Game.Wheels;

namespace Quillfern.Game.Tests.Wheels;

public sealed class SpinningWheelTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(7)]
    [InlineData(10)]
    [InlineData(16)]
    public void The_wheel_stops_on_the_chosen_slice_and_never_jumps(int slices)
    {
        const float FRAME = 1 / 240f;
        var width = 360f / slices;
        var start = 0f;
        for (var slice = 0; slice < slices; slice++)
            foreach (var (chance, creep) in (ReadOnlySpan<(float, int)>)[(0, 3), (0.5f, 4), (0.99f, 5)])
            {
                var wheel = new SpinningWheel(start, slice, slices, chance, creep);
                Assert.InRange(FromMiddle(wheel.At(SpinningWheel.LANDS_AFTER)), -0.49f * width, 0.49f * width);
                Assert.InRange(FromMiddle(wheel.At(wheel.Seconds)), -0.05f, 0.05f);
                for (var seconds = 0f; seconds < SpinningWheel.LANDS_AFTER; seconds += FRAME)
                    Assert.InRange(wheel.At(seconds + FRAME) - wheel.At(seconds), -width * 0.05f, 2000 * FRAME);
                start = wheel.At(wheel.Seconds) % 360;

                float FromMiddle(float turn) => MathF.IEEERemainder(turn + slice * width, 360);
            }
    }
}
