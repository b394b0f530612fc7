using Quillfern.GameBase.Tables;

namespace Quillfern.Game.Tests.Poker;

public sealed class HeadwayTests
{
    [Theory]
    [InlineData(6, 100, true, "one hand more")]
    [InlineData(4, 100, false, "the slower table")]
    [InlineData(5, 100, false, "nothing new")]
    [InlineData(0, 200, true, "the next one, which has just begun")]
    [InlineData(9, 50, false, "the last one, told late")]
    public void Only_progress_beyond_the_shown_value_is_reported(long value, long end, bool isNews, string told) =>
        Assert.True(isNews == new Headway(value, end).IsAheadOf(new(5, 100)), told);
}
