using Quillfern.Players;
using Quillfern.Protocol.News;
using Quillfern.Protocol.Promotions;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Promotions;

public sealed class OneADayTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Nothing_opens_by_itself_on_the_first_evening_and_later_one_poster_or_one_deal()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        List<(int Posters, int Deals)> told = [];
        for (var day = 0; day < 6; day++)
        {
            told.Add((await Posters(player), (await player.Ask(new GetCurrentPromotions())).MostByThemselves));
            await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        }
        Assert.Equal([(0, 0), (1, 0), (1, 0), (0, 1), (0, 1), (0, 1)], told);
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(3, 0)]
    public async Task Only_a_beginner_is_welcomed(int level, int welcomes)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":{{level}}}""");
        Assert.Equal(welcomes, (await News(player)).Count(static news => news.Headline == "NEWS_WELCOME"));
    }

    private static async Task<int> Posters(HttpPlayer player) => (await News(player)).Count(static news => news.HasPriority);

    private static async Task<IReadOnlyList<Announcement>> News(HttpPlayer player) =>
        (await player.Ask(new GetAnnouncements())).Announcements;
}
