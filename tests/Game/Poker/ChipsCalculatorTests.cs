using Quillfern.GameBase.Tables.View;

namespace Quillfern.Game.Tests.Poker;

public sealed class ChipsCalculatorTests
{
    [Theory]
    [InlineData(25, 25)]
    [InlineData(100, 50)]
    [InlineData(200, 200)]
    [InlineData(25_000, 20_000)]
    [InlineData(10_000_000_000, 50_000_000)]
    public void The_small_blind_chooses_the_lowest_chip(long smallBlind, long lowest) =>
        Assert.Equal(lowest, ChipsCalculator.ChipValues[ChipsCalculator.LowestKind(smallBlind)]);

    [Theory]
    [InlineData(1_000, 12_345, "5000 5000 | 1000 1000 | 200 50 50 50")]
    [InlineData(200, 880, "200 200 200 200 | 50 50")]
    [InlineData(20_000, 150, "1000")]
    [InlineData(50, 75, "50 50")]
    [InlineData(25, 75, "50 | 25")]
    [InlineData(50, 0, "")]
    public void An_amount_becomes_piles_from_high_to_low(long lowest, long amount, string piles) =>
        Assert.Equal(piles, Piles(lowest, amount));

    /// <summary>Amounts come from the server, so any number is possible.</summary>
    [Theory]
    [InlineData(700_250)]
    [InlineData(long.MaxValue)]
    public void No_amount_makes_more_than_three_piles_of_ten(long amount)
    {
        var piles = ChipsCalculator.GetChipsStack(amount, 0, 3);
        Assert.InRange(piles.Count, 1, 3);
        Assert.All(piles, static pile => Assert.InRange(pile.Count, 1, 10));
    }

    private static string Piles(long lowest, long amount) => string.Join(" | ",
        ChipsCalculator.GetChipsStack(amount, ChipsCalculator.LowestKind(lowest), 3)
            .Select(static pile => string.Join(' ', pile.Select(static kind => ChipsCalculator.ChipValues[kind]))));
}
