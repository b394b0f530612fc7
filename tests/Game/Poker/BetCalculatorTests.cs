using Quillfern.Game.Poker.Hud;

namespace Quillfern.Game.Tests.Poker;

public sealed class BetCalculatorTests
{
    [Fact]
    public void Steps_are_small_near_the_smallest_raise_and_grow_towards_the_stack()
    {
        var steps = new BetCalculator(100, 200, 100_000);
        Assert.Equal(79, steps.SliderValues.Count);
        foreach (var amount in (long[])[200, 300, 3_200, 3_400, 6_200, 6_700, 11_200, 12_200, 19_200, 21_200, 31_200, 36_200, 56_200, 66_200, 96_200])
            Assert.Contains(amount, steps.SliderValues);
        Assert.Equal((200, 5_000, 100_000), (steps.GetRaiseBarStep(0), steps.GetRaiseBarStep(0.5f), steps.GetRaiseBarStep(1)));
        Assert.Equal((1 / 78f, 0.5f / 78, 0, 1), (steps.GetPercentage(300), steps.GetPercentage(250), steps.GetPercentage(100), steps.GetPercentage(100_000)));
        Assert.Equal((300, 200, 100_000, 96_200), (steps.Above(250), steps.Below(250), steps.Above(96_200), steps.Below(100_000)));
    }

    [Theory]
    [InlineData(20, 40, 3_000)]
    [InlineData(100, 200, 250)]
    [InlineData(0, 100, 5_000)]
    [InlineData(2_000_000, 4_000_000, 20_000_000_000)]
    [InlineData(5_000, 10_000, 5_000_000_000)]
    [InlineData(1, 2, long.MaxValue / 4)]
    public void At_any_stakes_the_list_is_short_and_rises_within_the_range(long unit, long least, long most)
    {
        var steps = new BetCalculator(unit, least, most).SliderValues;
        Assert.InRange(steps.Count, 1, 2_000);
        Assert.Equal(steps.Distinct().Order(), steps);
        Assert.InRange(steps[^1], least, most);
        Assert.Equal(least, steps[0]);
    }
}
