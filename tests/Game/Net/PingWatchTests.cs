/*
 * Checks the measuring of delay and silence on a connection by telling a PingWatch what was sent
 * and received and passing time to it through Step, without a real clock.
 */
using Quillfern.GameBase.Net.Socket;

namespace Quillfern.Game.Tests.Net;

public class PingWatchTests
{
    [Theory]
    [InlineData(0, new float[0])]
    [InlineData(0, new[] { 0.9f })]
    [InlineData(1 / 7f, new[] { 0.5f, 1.2f, 0.3f, 2.9f, 1 })]
    [InlineData(2 / 7f, new[] { 90, 2, 2, 2, 2, 2.5f })] // only the last five count
    [InlineData(1, new[] { 7.5f })]
    public void The_measured_delay_is_the_mean_of_the_last_five_pings(float lag, float[] gaps)
    {
        // The cases fit a mean cut to whole seconds and divided by 7: 5.9 / 5 = 1.18 gives 1/7,
        // and 10.5 / 5 = 2.1 gives 2/7.
        var watch = new PingWatch();
        foreach (var gap in gaps)
        {
            watch.PingSent();
            // Time is passed in small steps because a single long one isn't counted in full, as
            // the test below shows. A gap of 1.2 becomes 0.5, 0.5 and 0.2.
            for (var left = gap; left > 0; left -= 0.5f) watch.Step(Math.Min(left, 0.5f));
            watch.MessageReceived();
        }
        Assert.Equal(lag, watch.Lag, 0.001);
    }

    [Fact]
    public void Silence_counts_only_while_a_ping_is_open_and_not_while_the_program_sleeps()
    {
        var watch = new PingWatch();
        Assert.False(watch.Step(60));
        watch.PingSent();
        // The 60 seconds add only 1 to the silence, as a program that slept couldn't have heard an
        // answer.
        watch.Step(60);
        Assert.Equal(1, watch.Silence);
        watch.MessageReceived();
        watch.PingAnswered();
        // After the answer, 2 + 1.9 = 3.9 seconds aren't enough for Step to return true, but 4.1
        // are.
        Assert.Equal((false, false, true), (watch.Step(2), watch.Step(1.9f), watch.Step(0.2f)));
        Assert.Equal(0, watch.Silence);
    }
}
