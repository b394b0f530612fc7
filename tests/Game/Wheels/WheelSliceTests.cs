using Quillfern.Engine.Ui;
using Quillfern.Game.Wheels;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Tests.Wheels;

public sealed class WheelSliceTests : StageTest
{
    [Theory]
    [InlineData(7)]
    [InlineData(10)]
    [InlineData(16)]
    public void Amounts_stay_within_their_slices(int slices)
    {
        var wheel = new SpinningWheelView(new(new()
        {
            Slices = [.. Enumerable.Range(0, slices).Select(static i =>
                new SpinningWheelSliceData { Index = i, Reward = Prize.Chips(i % 2 == 0 ? 7_500 : 1_250_000) })],
        }));
        Stage.Root.Add(wheel);
        Wait(0.1f);
        var amounts = wheel.Find<SpinningWheelSliceView>().SelectMany(static slice => slice.Find<Label>()).ToArray();
        Assert.Equal(slices, amounts.Length);
        Assert.All(amounts, text =>
        {
            Assert.False(text.IsCut);
            Assert.InRange(text.PreferredSize.X / 2, 1, (text.Y - text.PreferredSize.Y / 2) * MathF.Tan(MathF.PI / slices));
        });
    }
}
