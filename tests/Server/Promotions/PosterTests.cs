using Quillfern.Protocol.Coupons;
using Quillfern.Protocol.News;
using Quillfern.Protocol.Wheels;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Promotions;

public sealed class PosterTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Nothing_opens_by_itself_on_the_first_three_days_and_the_golden_wheel_only_on_some_without_a_poster()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        List<(int Posters, bool Golden)> told = [];
        for (var day = 0; day < 10; day++)
        {
            var golden = (await player.Ask(new GetBonusSpinInfo())).ConversionWheel is not null;
            told.Add((await Posters(player), golden));
            await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        }
        Assert.Equal([(0, false), (0, false), (0, false), (1, false), (0, false), (0, false), (0, true), (0, false), (0, false), (0, true)], told);
    }

    [Fact]
    public async Task The_first_event_of_a_kind_has_a_poster_unless_it_begins_after_the_days_first_paper()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await Begin("boardwalkRollingParty", 0);
        Assert.True((await player.Ask(new RedeemCoupon { Code = ServerSettings.FIRST_COUPON })).Result);
        Assert.Equal(0, await Posters(player));
        await Forward(4);
        // Nothing takes place in the morning. The party that begins later is only an article.
        Assert.Equal(0, await Posters(player));
        await Begin("boardwalkRollingParty", 4 * 86_400);
        Assert.Equal(0, await Posters(player));
        await Begin("allInOrFold", 4 * 86_400);
        // Each has its poster on a day of its own, until the end of the day. On the day between them, the golden wheel has its turn.
        List<(int, int)> told = [];
        for (var day = 0; day < 4; day++)
        {
            await Forward(1);
            told.Add((await Posters(player), await Posters(player)));
        }
        Assert.Equal([(1, 1), (0, 0), (1, 1), (0, 0)], told);
        foreach (var kind in (string[])["boardwalkRollingParty", "allInOrFold"]) await Begin(kind, -60);

        Task Forward(int days) => server.Switch($$"""{"switch":"clock","forwardSeconds":{{days * 86_400}}}""");
        Task Begin(string kind, int seconds) => server.Switch($$"""{"switch":"event","kind":"{{kind}}","startsIn":0,"seconds":{{seconds + 60}}}""");
    }

    [Fact]
    public async Task Players_of_the_first_version_get_no_posters_about_events_that_they_know()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await server.Ask(world =>
        {
            world.Database.Execute($"UPDATE account SET created_at = created_at - {1000 * 86_400} WHERE id = {player.Id}");
            return world.Database.Execute($"UPDATE feature SET steps = 0 WHERE name = 'news'");
        });
        await server.Restart();
        await server.Switch("""{"switch":"event","kind":"allInOrFold","startsIn":0,"seconds":600}""");
        Assert.Equal(0, await Posters(player));
        await server.Switch("""{"switch":"event","kind":"allInOrFold","startsIn":0,"seconds":0}""");
    }

    [Fact]
    public async Task The_poster_of_a_coupon_goes_when_the_coupon_is_used()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{3 * 86_400}}}""");
        Assert.Equal((1, 1), (await Posters(player), await Posters(player)));
        Assert.True((await player.Ask(new RedeemCoupon { Code = ServerSettings.FIRST_COUPON })).Result);
        Assert.Equal(0, await Posters(player));
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(3, 0)]
    public async Task Only_beginners_get_the_article_that_welcomes_them(int level, int welcomes)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":{{level}}}""");
        Assert.Equal(welcomes, (await News(player)).Count(static news => news.Headline == "NEWS_WELCOME"));
    }

    private static async Task<int> Posters(HttpPlayer player) => (await News(player)).Count(static news => news.HasPriority);

    private static async Task<IReadOnlyList<Announcement>> News(HttpPlayer player) =>
        (await player.Ask(new GetAnnouncements())).Announcements;
}
