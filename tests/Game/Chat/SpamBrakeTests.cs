using Quillfern.Game.Chat;

namespace Quillfern.Game.Tests.Chat;

public sealed class SpamBrakeTests
{
    [Theory]
    [InlineData(0, 4)]
    [InlineData(1.5, 4)]
    [InlineData(1.6, -1)]
    [InlineData(5, -1)]
    public void Four_quick_lines_after_the_first_make_a_pause(double gap, int refused)
    {
        var brake = new SpamBrake();
        Assert.Equal(refused, Enumerable.Range(0, 12).Select(i => (i, brake.Pass(100 + i * gap))).FirstOrDefault(static line => !line.Item2, (-1, true)).Item1);
        if (refused < 0) return;
        var at = 100 + refused * gap;
        Assert.Equal(SpamBrake.CHAT_COOLDOWN_SEC, brake.TimeLeft(at), 0.001f);
        Assert.False(brake.Pass(at + 3.9));
        Assert.True(brake.Pass(at + 4));
    }
}
