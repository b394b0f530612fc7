using Quillfern.Game.Blackjack.View;

namespace Quillfern.Game.Tests.Blackjack;

public class HandTotalsTests
{
    [Theory]
    [InlineData("7 17", false, "17/7")]
    [InlineData("7 17", true, "17")]
    [InlineData("11 21", false, "21")]
    [InlineData("12 22", false, "12")]
    [InlineData("25", true, "25")]
    [InlineData("", false, "")]
    public void Only_possible_totals_of_a_hand_are_shown(string values, bool onlyHighest, string written) =>
        Assert.Equal(written, HandTotals.Write([.. values.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)], onlyHighest));
}
