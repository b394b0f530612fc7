using Quillfern.Protocol.Chat;

namespace Quillfern.Protocol.Tests;

public sealed class TalkPaceTests
{
    /// <summary>On a bad connection, chat lines may be held up and then arrive all at once.</summary>
    [Fact]
    public void The_server_accepts_every_chat_line_that_the_client_lets_pass_however_late()
    {
        var (client, server) = (new TalkPace(TalkPace.SPAN), new TalkPace(TalkPace.PATIENT_SPAN));
        var (now, sent, chance) = (1_000.0, 0, new Random(7));
        for (; now < 2_000; now += chance.NextDouble())
        {
            if (!client.Pass(now)) continue;
            sent++;
            Assert.True(server.Pass(Math.Ceiling(now / 9) * 9));
        }
        Assert.InRange(sent, 320, 340);
        Assert.InRange(client.TimeLeft(now), 0, TalkPace.SPAN);
        Assert.False(Enumerable.Range(0, TalkPace.MOST + 1).All(_ => server.Pass(now + 100)));
    }
}
