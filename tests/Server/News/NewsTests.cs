using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.News;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.News;

public sealed class NewsTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>Games ask for the article when the event begins, and some of their clocks are a little ahead.</summary>
    [Theory]
    [InlineData(2, 1)]
    [InlineData(600, 0)]
    public async Task An_event_has_its_article_as_soon_as_a_game_may_ask_for_it(int startsIn, int articles)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"event","kind":"{{GameEventKinds.ROLLING_PARTY}}","startsIn":{{startsIn}},"seconds":6000}""");
        Assert.Equal(articles, (await player.Ask(new GetAnnouncements())).Announcements.Count(static news => news.Headline == "NEWS_PARTY"));
    }
}
